#pragma once
#include "engine/object/Owned.h"
#include "events/fashion/FashionFactors.h"
#include "events/fashion/FashionFeverDailyQuestsMilestonesModel.h"
#include "events/fashion/FashionFeverModel.h"
#include "meta/rewards/OwedRewards.h"
#include <map>

namespace velmora {

class AdsController;
class AnalyticsController;
class EventTrigger;
class EventTriggerProvider;
class HotelLocationInfosFacade;
class TimeController;
class WalletController;
namespace state::fashion_fever {
struct FashionFeverDailyQuestsModelData;
}
namespace state::quests {
struct QuestSlotProfileData;
}

/// One of a hotel's three places for a task.
struct FashionTaskSlot {
    const FashionTask* task = nullptr;   // none: there is none that fits
    int count = 0;
    int atStake = 0;      // more, if the level that is played is won
    bool isDue = false;   // done, and its reward waits
    TimeSpan rest;        // until it counts; zero: it does
    EffectModifier factor;

    bool IsOpen() const { return task && !isDue && rest <= TimeSpan(); }
};

/// Three tasks a day in each open hotel of the Fashion Weeks, for wechsels. A task that is done rests until midnight (UTC), when all
/// others make room for new ones. The first few of a day fill chests.
class FashionFeverDailyQuestsModel : public Object {
public:
    FashionFeverDailyQuestsModel();

    int SlotsCount() const { return int(event.Data().questSlotConfigs.size()); }
    FashionTaskSlot At(int hotel, int slot) const;
    /// A task is done, or a chest of the day has been reached.
    bool HasPresents() const;
    /// With its factor.
    CashData RewardOf(int hotel, int slot) const;
    /// Pays, and begins the rest. Empty when it isn't due.
    CashData Take(int hotel, int slot);

    // For crystals. False: he can't pay, or there is nothing to be changed.
    bool CanExchange(int hotel, int slot) const;
    bool Exchange(int hotel, int slot);
    const CashData& PriceToWake(int slot) const { return event.Data().questSlotConfigs.at(slot).resetTimerPriceHard; }
    bool CanWake(int hotel, int slot) const;
    bool Wake(int hotel, int slot);
    /// Once a day for each.
    bool CanWakeByAd(int hotel, int slot) const;
    Task<> WakeByAd(int hotel, int slot);

    /// The next time at which tasks and chests change.
    TimeSpan TimeToMidnight() const;

    FashionFactors factors{*this};

    CallbackList<int, int> OnChange;   // hotel, slot
    CallbackList<int, int> OnCompleted;

    /// What tasks and chests since midnight, and an event that is over, still owe the player.
    std::optional<OwedReward> FindOwed(bool isOver = false);

    // For testers
    void DebugCount(int hotel, int slot, int amount) { Add(hotel, slot, amount); }
    void DebugTick() { Tick(); }
    void DebugNewDay() { BeginDay(); }

private:
    using Slot = state::quests::QuestSlotProfileData;
    struct Counter;
    friend class FashionFactors;

    state::fashion_fever::FashionFeverDailyQuestsModelData& Saved() const;
    Slot* FindSlot(int hotel, int slot) const;
    Slot& SavedSlot(int hotel, int slot) const;
    const FashionTask* FindTask(int hotel, const std::string& configId) const;
    /// Of all hotels that have ever been open.
    void ForEachSlot(const std::function<void(int hotel, int slot)>& what) const;

    bool IsTimeForOneMore() const;
    void Tick();
    void BeginEvent();
    void ListenToTriggers();
    void BeginDay();
    void FillSlots();
    const FashionTask* Draw(int hotel, int slot, const std::string& avoided) const;
    void Replace(int hotel, int slot, std::string_view reason);
    bool IsCounted(const FashionTask& task) const;
    bool IsTutorDone(const FashionTask& task) const;
    void Count(const std::string& trigger, int amount);
    void Clear(const std::string& trigger);
    void OnPending(const std::string& trigger);
    CashData Owed(bool isOver) const;
    void Pay(bool isOver);
    void Add(int hotel, int slot, int amount);
    void Report(int hotel, int slot, std::string_view action) const;

    std::map<std::string, Owned<Counter>> counters;   // by trigger
    FashionFeverModel& event = Inject();
    FashionFeverDailyQuestsMilestonesModel& chests = Inject();
    ProgressControllerFacade& progress = Inject();
    AnalyticsController& analytics = Inject();
    EventTriggerProvider& triggers = Inject();
    Lazy<AdsController> ads = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
    TimeController& time = Inject();
    WalletController& wallet = Inject();
};

}
