#pragma once
#include "events/dodoz/DodozDataSet.h"
#include "meta/levels/LevelInPlay.h"
#include "meta/schedule/LiveEvent.h"

namespace velmora {

class DodozAnalyticsController;
class ISceneLoader;
class Pets;
class SuperHardLevelController;
class TimeController;
class WalletController;
template <class T> class ApplicationConfig;
namespace state::dodoz {
struct DodozState;
struct Info;
}

// What the staff remarks on
struct DodozCurrencyChange {
    int Currency = 0;
};                               // all biscuits that there are now
struct DodozLastNodeReady {};    // the last bowl on the way is the next
struct DodozDontOpenMapYet {};   // for ten minutes

/// A bowl on Otto's way, as it is saved. The room of a running occurrence has it under this id, "bell_0".
struct DodozNode {
    const DodozTileNodeData* data;
    int tileIndex = 0;
    bool isPurchased = false;
    int parent = -1;   // in the map; none: the way begins there

    std::string Id() const { return data->NodeID + "_" + std::to_string(tileIndex); }
};

/// Those on the way, and then those beside it.
struct DodozMap : std::vector<DodozNode> {
    int pathLength = 0;

    // What these give is part of the map: keep that first
    const DodozNode* Find(std::string_view id) const&;
    const DodozNode* Find(std::string_view id) const&& = delete;
    const DodozNode* Parent(const DodozNode& node) const { return node.parent < 0 ? nullptr : &(*this)[node.parent]; }
    /// It has not been filled, and the one before it has.
    bool IsNext(const DodozNode& node) const { return !node.isPurchased && (node.parent < 0 || Parent(node)->isPurchased); }
    const DodozNode* NextOnPath() const&;   // none: he has arrived
    const DodozNode* NextOnPath() const&& = delete;
    int PurchasedOnPath() const;
    bool IsPathCompleted() const { return PurchasedOnPath() == pathLength; }
    bool IsCompleted() const;
};

/// What the level that is played, or was played last, means to Otto.
struct DodozCurrencyChangeInfo {
    bool IsOnLastLocation = false;   // there a row of wins counts more and more, and a loss ends it
    int Mult = 0;                    // with which it counts; 0: it doesn't
    int Worth = 0;                   // biscuits for winning it
    int From = 0, To = 0;            // before and after it
    bool IsConsumed = true;          // the lobby has nothing to show of it
};

/// Otto's way to the larder. Won levels bring biscuits, and for biscuits he walks on from bowl to bowl, each with a present beside it.
/// A bowl is paid for and its present credited at once, whatever is shown later. Biscuits that are left at the end become coins.
class DodozController : public LiveEvent {
public:
    static constexpr std::string_view Yummies = "DodozYummies";   // the biscuits, an item like all others
    static constexpr std::string_view JoeSkin = "joeui";

    explicit DodozController(ApplicationConfig<DodozDataSet>& maps = Inject());

    /// The occurrence that runs or ran last. Ask for it anew each time.
    state::dodoz::Info& Current() const;
    bool IsRunning() const { return IsActive() && !IsTimeOver(); }
    bool IsFeatureActive() const override { return IsRunning() && SkinId() != JoeSkin; }

    // The way
    DodozMap Map() const;
    bool IsCanPurchase(const DodozNode& node) const;
    bool IsCanPurchaseAny() const;   // on the way
    /// A pet comes only to who hasn't got it.
    CashData RewardOf(const DodozNode& node) const;
    /// False, and nothing has happened, for one that is not for sale now.
    bool PurchaseNode(const std::string& id);
    void SetCustomPosition(const std::string& id);   // where Otto waits
    CallbackList<> OnMapChanged;

    // Levels
    int ActualMultiplier() const;   // with which the next win counts, or the one that is played for
    int MultiplierMax() const { return Settings().MultiplierMax; }
    const DodozCurrencyChangeInfo& Income() const { return income; }
    /// As it would be for the level that comes.
    DodozCurrencyChangeInfo NextIncome() const;
    void HandleIncomeShown() { income.IsConsumed = true; }

    // His room
    Task<> LoadScene();
    void HandleRoomEntered();
    void HandleMapTaught();
    void HandleMultiplierTaught();
    /// He can be led on, and the player has not looked since he could.
    bool HasNews() const { return IsRunning() && !hasLooked && IsCanPurchaseAny(); }
    bool isPlayTutorialDue = false;   // the room has sent the player to win a level

    // The end
    struct Exchange {
        int currency = 0, coins = 0;
        bool isPathCompleted = false;
        std::string skinId;
    };
    bool IsNeedConsume() const;
    /// Credits what biscuits of an occurrence that is over are worth, and tells it.
    std::optional<Exchange> Consume();

    // For testers
    void ForcedMoveToLast();
    void ForcedComplete();
    void ForcedSetMult(int mult);
    void ResetTutorTime();

private:
    using Info = state::dodoz::Info;
    state::dodoz::DodozState& Saved() const;
    EventSchedulerProfile SavedScheduler(state::PlayerState& state) const override;
    bool MayStart(const LiveopsConfigData& event) const override;
    bool IsFinished(const std::string& eventId) const override;
    std::string ContentGroup(const LiveopsConfigData& event) const override;
    void Refreshed() override;
    void StateReplaced() override;
    void TimeOver() override { End(); }
    void ForgetEvents() override;
    void SwitchedOff() override;

    const DodozData& Settings() const;
    const DodozData& SettingsOf(const Info& info) const;
    DodozMap MapOf(const Info& info) const;
    bool IsOver(const Info& info) const;
    void PutAside();
    void Begin(const LiveopsConfigData& event, const DodozData& setting);
    std::optional<Exchange> Consume(Info& info);
    void End();
    void Mark(const DodozNode& node);

    bool DoLevelsCount() const;
    DodozCurrencyChangeInfo IncomeOf(bool isOnLastLocation, bool isSuperHard) const;
    void OnLevelStarted();
    void OnLevelEnded(bool isWon);
    void OnSkipped();
    void ResetMultiplier();
    void OnOneSecondTick();

    const DodozDataSet& maps;
    DodozCurrencyChangeInfo income;
    std::string playedEvent;
    bool hasLooked = false;
    std::optional<double> waitingSince;   // for him to look into the room; none: he has, since the game was started

    TimeController& time = Inject();
    LevelInPlay& played = Inject();
    SuperHardLevelController& superHard = Inject();
    WalletController& wallet = Inject();
    Pets& pets = Inject();
    Lazy<ISceneLoader> scenes = Inject();
    DodozAnalyticsController& reports = Inject();
};

}
