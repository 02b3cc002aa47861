#pragma once
#include "engine/time/DateTime.h"
#include "expedition/ExpeditionEventData.h"
#include "expedition/IslandMap.h"
#include "expedition/IslandPresents.h"
#include "expedition/IslandStory.h"
#include "messages/MapObjects.h"
#include "messages/SaveDataObject.h"

namespace velmora {

class Expedition;
class TimeController;
class WalletController;
struct Window_Show;

/// Clouds over a zone: thick ones, thin ones through which one sees shapes, none.
ENUM(MapObjectStatusEnum, Locked, Unlocked, Open);

/// What a tap on a thing does.
ENUM(Deed, Nothing, UnderClouds, NoWay,
     Work,      // pays, and the thing gets on
     Upgrade,   // a window shows the price first
     Collect,
     Wait,   // it grows
     Craft, Read,
     Film);   // is seen first

/// Something that a station makes. One after another of each recipe.
struct Production {
    const CraftData* recipe = nullptr;
    TimeSpan left;   // none: it can be taken
    int index = 0;   // among all of the station
};

/// An island with its rules. It is its files and the save, keeps nothing beside them, and knows no scene.
///
/// Work is paid before she sets out and done when she has come:
///
///     if (!island.Pay(bush)) co_return;
///     AtEnd back([&] { island.CallOff(bush); });   // gives back what was paid for work that was not done
///     if (co_await character.GoTo(bush)) island.Change(bush);
class Island : public Object {
public:
    Island(Expedition& expedition, const ExpeditionEventData& data);
    const ExpeditionEventData& data;
    const IslandMap map;

    CallbackList<> OnChanged;              // anything; when all that follows from it has happened
    CallbackList<const Thing*> OnWorked;   // it has its next look, or is gone
    CallbackList<const Thing*, const CashData*> OnUpgradePaid;
    CallbackList<char> OnZoneOpened;

    // The ground
    MapObjectStatusEnum Status(char zone) const;
    bool IsRegionOpen(std::string_view name) const;
    bool IsFree(Cell cell) const;   // one can walk there
    Cell Stands() const;
    void StandAt(Cell cell);
    const velmora::Ways& Ways() const;   // from where she stands

    // Things
    std::string Look(const Thing& thing) const;       // empty: it is gone
    std::string NextLook(const Thing& thing) const;   // the last one stays
    int Step(const Thing& thing) const;               // so many of its steps are done
    bool IsFinished(const Thing& thing) const;
    bool IsWorkLeft() const;   // something to clear or to build, also under clouds
    Deed DeedFor(const Thing& thing) const;
    CashData PriceOf(const Thing& thing) const;    // of its next look. Empty: it is paid, or free
    int TimesFor(const Thing& thing) const;        // at the multiplier that counts for it
    CashData RewardOf(const Thing& thing) const;   // what comes out of that, or of collecting, as it was paid
    bool Pay(const Thing& thing);
    bool Change(const Thing& thing);   // false, and nothing has happened: it isn't paid
    void CallOff(const Thing& thing);
    bool Read(const Thing& thing);
    void SetLook(const Thing& thing, int index);   // whatever it costs
    /// Which one offers itself after that one; none near it: null.
    const Thing* NextBush(const Thing& cleared) const;

    /// Bushes can be cleared for several times the energy, and bring as much more.
    static constexpr int Multipliers[] = {1, 2, 3, 5};
    int Multiplier() const { return multiplier; }
    void NextMultiplier();
    void ResetMultiplier();

    /// The nearest thing that brings it, or that a counter means; one in reach if there is any. Null: there is none now.
    const Thing* WhereIs(const std::string& resource) const;
    const Thing* WhereIs(const StoryTrigger& wanted) const;
    /// What to clear first to get there, on the way with the least work. Null: nothing would help.
    const Thing* InTheWay(const Thing& thing) const;

    // What grows again
    TimeSpan UntilReady(const Thing& generator) const;
    bool Collect(const Thing& generator);

    // What is made
    static constexpr int MostOfOneRecipe = 3;                            // in a row
    std::vector<const CraftData*> Recipes(const Thing& station) const;   // that can be made there now
    bool IsUnlocked(const CraftData& recipe) const;
    CashData PriceOf(const CraftData& recipe) const;
    CashData RewardOf(const CraftData& recipe) const;
    TimeSpan TimeFor(const Thing& station, const CraftData& recipe) const;   // the first one may come at once
    std::vector<Production> Productions(const Thing& station) const;
    bool Start(const Thing& station, const CraftData& recipe);
    bool Take(const Thing& station, int production);
    bool CancelProduction(const Thing& station, int production);   // gives back the price

    /// Energy; crystals, where energy comes out of it. Nothing: it can't be hurried.
    std::optional<CashData> HurryPrice(const Thing& station, int production) const;
    bool Hurry(const Thing& station, int production);
    bool isHurryFree = false;   // while a lesson shows it
    std::optional<CashData> HurryPrice(const Thing& generator) const;
    bool Hurry(const Thing& generator);
    /// A lesson shows how it is done: what stations make is hurried for nothing.
    void SetSpeedUpState(bool isFree);

    IslandStory story{*this};
    IslandPresents presents{*this};

    // For its own classes
    SaveDataObject& Saved() const;
    /// Zones open, quests end, others begin, until nothing follows any more.
    void Follow();
    bool CanStillCome(const std::string& resource) const;

private:
    bool Gives(const Thing& thing, const std::string& resource) const;
    template <class Fits> const Thing* Nearest(Fits fits) const;
    int TimesPaid(const Thing& thing) const;   // 0: not yet
    bool IsInReach(const Thing& thing) const;
    void OnWindowShown(const Window_Show& shown);
    bool OpenZones();
    void Grow();
    void KeepPace();
    bool IsReady(const Thing& generator) const;
    TimeSpan UntilDone(const state::expedition::ProductionSaveData& row, double seconds) const;
    const state::expedition::StateObjectSaveData* FindSaved(const Thing& thing) const;
    std::optional<CashData> PriceOfTime(TimeSpan left, const std::string& pool) const;
    bool WasMade(const Thing& station, const CraftData& recipe) const;
    void Shift(const Thing& station, int production);   // what stands behind it comes earlier

    Expedition& expedition;
    std::set<char> open;
    int multiplier = 1;
    bool isFollowing = false, mustFollow = false;
    mutable std::optional<velmora::Ways> ways;
    TimeController& time = Inject();
    WalletController& wallet = Inject();
};

}
