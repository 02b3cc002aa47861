/*
 * Runs the daily tasks, a few slots for each open hotel, on top of the event's saved data. A
 * trigger reaches its Counter, which passes it through Count or Clear to Add; Add saves the
 * progress and, when a task gets done, feeds the day's chests. Take pays a finished task, and
 * Replace draws the next one. Tick, each second in the lobby, notices a new day, fills empty slots
 * and lets the factors work. What nobody took by midnight or by the end is found by FindOwed and
 * paid by Pay. At computes a slot's state anew on each call, so it is out of date after any
 * change.
 */
#include "events/fashion/FashionFeverDailyQuestsModel.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeLeft.h"
#include "core/utils/EnumerableExtensions.h"
#include "core/utils/ItemDeck.h"
#include "engine/Format.h"
#include "messages/AchievementProfileData.h"
#include "messages/FashionFeverProfileData.h"
#include "messages/QuestsModelProfileData.h"
#include "shop/ads/AdsController.h"
#include "state/conditions/EventTriggers.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/SavedRewards.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

using state::quests::QuestsModelProfileData;

static const std::string Wechsel = ItemIds::CurrencyItemIds().Get(CurrencyName::FashionFeverWechsel);
static const TimeSpan timeForATask = TimeSpan::FromMinutes(15);

/// Hears one kind of happening for all tasks that count it.
struct FashionFeverDailyQuestsModel::Counter : Object {
    // Stands for one trigger name, however many tasks count it. The tasks are looked up when
    // something happens, so exchanging one needs no new listener.
    Counter(FashionFeverDailyQuestsModel& tasks, std::string name, EventTrigger& counted)
        : tasks(tasks), name(std::move(name)), trigger(counted) {
        Listen<&Counter::Count>(trigger.OnTrigger);
        Listen<&Counter::Clear>(trigger.OnReset);
        Listen<&Counter::OnPending>(trigger.OnPendingCountChanged);
    }
    void Count(int amount) { tasks.Count(name, amount); }
    void Clear() { tasks.Clear(name); }
    void OnPending() { tasks.OnPending(name); }

    FashionFeverDailyQuestsModel& tasks;
    const std::string name;
    EventTrigger& trigger;
};

FashionFeverDailyQuestsModel::FashionFeverDailyQuestsModel() {
    Ticker& ticker = Inject();
    Listen<&FashionFeverDailyQuestsModel::Tick>(ticker.OnOneSecondTickOnlyLobby);
    Listen<&FashionFeverDailyQuestsModel::BeginEvent>(event.OnEventStarted);
    // A model that is just ready gets its first tasks now and not a second later.
    Listen<&FashionFeverDailyQuestsModel::Tick>(event.OnModelInitialized);
}

// What is saved

FashionFeverDailyQuestsModelData& FashionFeverDailyQuestsModel::Saved() const { return event.Saved().dailyQuests.OrNew(); }

// Only looks, and gives null for a slot that isn't saved, also for hotel -1.
state::quests::QuestSlotProfileData* FashionFeverDailyQuestsModel::FindSlot(int hotel, int slot) const {
    auto& hotels = Saved().questsModelsData;
    if (hotel < 0 || slot < 0 || hotel >= int(hotels.size()) || slot >= int(hotels[hotel].slots.size())) return nullptr;
    return &hotels[hotel].slots[slot];
}

// Makes the missing hotels and slots up to the one that is asked for. The indexes must not be
// negative: the loops would add nothing, and the access would go wrong.
state::quests::QuestSlotProfileData& FashionFeverDailyQuestsModel::SavedSlot(int hotel, int slot) const {
    auto& hotels = Saved().questsModelsData;
    while (int(hotels.size()) <= hotel) hotels.Add();
    auto& slots = hotels[hotel].slots;
    while (int(slots.size()) <= slot) slots.Add();
    return slots[slot];
}

// Walks the saved hotels but the configured number of slots, so a slot that isn't saved yet can
// come up. Callbacks have to cope with At finding no task there.
void FashionFeverDailyQuestsModel::ForEachSlot(const std::function<void(int hotel, int slot)>& what) const {
    for (int hotel = 0; hotel < int(Saved().questsModelsData.size()); ++hotel)
        for (int slot = 0; slot < SlotsCount(); ++slot) what(hotel, slot);
}

// A task that the present config no longer has gives null, and FillSlots then treats its slot as
// empty.
const FashionTask* FashionFeverDailyQuestsModel::FindTask(int hotel, const std::string& configId) const {
    const FashionFeverEventConfig* config = event.Config();
    if (!config || hotel >= int(config->milestones.size())) return nullptr;
    const auto& tasks = config->milestones[hotel].quests;
    return FindBy(tasks, configId, &FashionTask::configId);
}

// One task

FashionTaskSlot FashionFeverDailyQuestsModel::At(int hotel, int slot) const {
    const Slot* saved = FindSlot(hotel, slot);
    FashionTaskSlot now{.task = saved ? FindTask(hotel, saved->questName) : nullptr};
    // An empty slot keeps the default values, so isDue is only ever true together with a task.
    // Take relies on that.
    if (!now.task) return now;
    const auto* progress = Saved().questsProgress.Find(now.task->configId);
    // Without progress it is 0, and more than the target counts as the target: a saved 12 of 10 is
    // 10.
    now.count = std::min(progress ? progress->counter : 0, now.task->triggerCountTarget);
    now.isDue = now.count >= now.task->triggerCountTarget;
    now.rest = LeftUntil(DateTime(saved->unlockTimeTicks), LeftOfToday(time), time);
    now.factor = factors.Of(*saved);
    const auto counter = counters.find(now.task->triggerName);
    // Something is at stake only if a success would really count: the slot is open, the trigger is
    // heard, and the level lies within the task's limits.
    if (now.IsOpen() && counter != counters.end() && IsCounted(*now.task)) now.atStake = counter->second->trigger.PendingCount();
    return now;
}

bool FashionFeverDailyQuestsModel::HasPresents() const {
    bool isAnyDue = chests.HasAvailableRewards();
    ForEachSlot([&](int hotel, int slot) { isAnyDue = isAnyDue || At(hotel, slot).isDue; });
    return isAnyDue;
}

CashData FashionFeverDailyQuestsModel::RewardOf(int hotel, int slot) const {
    const FashionTaskSlot now = At(hotel, slot);
    if (!now.task) return {};
    CashData reward = now.task->reward;
    // A factor can't make the reward smaller. No factor has the value of nothing, and the larger
    // number then keeps the plain amount. Fractions are cut off, so 7.5 becomes 7.
    if (const int wechsels = reward.GetItemAmount(Wechsel))
        reward.SetItemAmount(Wechsel, std::max(wechsels, int(now.factor.GetModifiedCount(float(wechsels)))));
    return reward;
}

CashData FashionFeverDailyQuestsModel::Take(int hotel, int slot) {
    // State and reward are read first, because Replace wipes the progress and the factor they come
    // from.
    const FashionTaskSlot now = At(hotel, slot);
    const CashData reward = RewardOf(hotel, slot);
    // If the wallet refuses, the task stays done and can be taken again.
    if (!now.isDue || !wallet.Payroll(reward, {"fashion_fever_mission", now.task->configId})) return {};
    // The slot rests until midnight: taken at 18:30, the next task opens after five and a half
    // hours. Set before Replace, whose listeners already look at the new task.
    SavedSlot(hotel, slot).unlockTimeTicks = (time.DateTimeNowUtc() + TimeToMidnight()).Ticks();
    Replace(hotel, slot, "end");
    return reward;
}

bool FashionFeverDailyQuestsModel::CanExchange(int hotel, int slot) const {
    const FashionTaskSlot now = At(hotel, slot);
    // Neither a finished task, whose reward would be lost, nor one of the tutorial can be
    // exchanged.
    return event.IsRunning() && now.task && !now.isDue && !now.task->isTutorQuest && IsTimeForOneMore();
}

/// At midnight, and with the event, it would make room again: nobody pays for one that he can hardly finish.
bool FashionFeverDailyQuestsModel::IsTimeForOneMore() const { return std::min(TimeToMidnight(), event.EventEndTimeSpan()) >= timeForATask; }

bool FashionFeverDailyQuestsModel::Exchange(int hotel, int slot) {
    const CashData& price = event.Data().changeQuestPriceHard;
    if (!CanExchange(hotel, slot) || !wallet.CanAfford(price) || !wallet.Debit(price, {"fashion_fever_reroll", price.CashId})) return false;
    // Comes after the payment. The reason "reroll" leaves a bought factor in the slot for the new
    // task.
    Replace(hotel, slot, "reroll");
    return true;
}

bool FashionFeverDailyQuestsModel::CanWake(int hotel, int slot) const { return At(hotel, slot).rest > TimeSpan() && IsTimeForOneMore(); }

bool FashionFeverDailyQuestsModel::Wake(int hotel, int slot) {
    const CashData& price = PriceToWake(slot);
    if (!CanWake(hotel, slot) || !wallet.CanAfford(price) || !wallet.Debit(price, {"fashion_fever_timer", price.CashId})) return false;
    // A time long past, so nothing is left to wait for.
    SavedSlot(hotel, slot).unlockTimeTicks = 0;
    StateChangedEvent::Fire();
    OnChange(hotel, slot);
    return true;
}

bool FashionFeverDailyQuestsModel::CanWakeByAd(int hotel, int slot) const {
    const Slot* saved = FindSlot(hotel, slot);
    // Once a day for each slot, by the calendar date and not by 24 hours.
    return saved && CanWake(hotel, slot) && DateTime(saved->resetByAdTicks).Date() != time.DateTimeNowUtc().Date() &&
           ads->IsAdAvailableAndLoaded(AdTypes::ResetFashionFeverQuestSlot);
}

Task<> FashionFeverDailyQuestsModel::WakeByAd(int hotel, int slot) {
    if (!CanWakeByAd(hotel, slot) || !co_await ads->Watch(AdTypes::ResetFashionFeverQuestSlot)) co_return;
    // The slot is looked at again, as the day can change during the ad. A slot that is awake by
    // then keeps its ad for the new day.
    if (At(hotel, slot).rest <= TimeSpan()) co_return;   // midnight came first
    // Taken after the wait: an event that began meanwhile would have cleared the saved slots.
    Slot& saved = SavedSlot(hotel, slot);
    saved.resetByAdTicks = time.DateTimeNowUtc().Ticks();
    saved.unlockTimeTicks = 0;
    StateChangedEvent::Fire();
    OnChange(hotel, slot);
}

// Which one comes

bool FashionFeverDailyQuestsModel::IsTutorDone(const FashionTask& task) const {
    // Kept by questId, while progress is kept by configId: tasks of several hotels with the same
    // questId are learnt together.
    const bool* isDone = Saved().completedTutorQuestsMap.Find(task.questId);
    return isDone && *isDone;
}

/// Neither the last one again nor what another slot counts already, if there is anything else.
const FashionTask* FashionFeverDailyQuestsModel::Draw(int hotel, int slot, const std::string& avoided) const {
    const auto& tasks = event.Config()->milestones.at(hotel).quests;
    const FashionTaskDifficulty difficulty = event.Data().questSlotConfigs.at(slot).targetDifficulty;
    std::vector<std::string> options;
    for (const FashionTask& task : tasks) {
        if (task.difficulty != difficulty) continue;
        // An unfinished tutorial task of this difficulty goes before everything else and doesn't
        // touch the deck.
        if (!task.isTutorQuest) options.push_back(task.configId);
        else if (!IsTutorDone(task)) return &task;
    }
    // Looks at the same hotel only. A finished task doesn't block its trigger, since it counts no
    // more.
    const auto isBusy = [&](const FashionTask& task) {
        for (int other = 0; other < SlotsCount(); ++other) {
            const FashionTaskSlot beside = At(hotel, other);
            if (other != slot && beside.task && !beside.isDue && beside.task->triggerName == task.triggerName) return true;
        }
        return false;
    };
    const FashionTask *last = nullptr, *busy = nullptr;
    // Draws at most as often as there are options. With a as the last task and b busy elsewhere,
    // it passes over a and b and returns c. Without c it settles for b rather than repeat a. The
    // deck is saved with the slot, so the passed ones are spent too.
    for (std::size_t i = 0; i < options.size(); ++i) {
        const FashionTask* drawn = FindTask(hotel, DrawNext(options, SavedSlot(hotel, slot).questsDeckData));
        if (drawn->configId == avoided) last = drawn;
        else if (isBusy(*drawn)) busy = drawn;
        else return drawn;
    }
    // Null if there was nothing to draw.
    return busy ? busy : last;
}

void FashionFeverDailyQuestsModel::Replace(int hotel, int slot, std::string_view reason) {
    Slot& saved = SavedSlot(hotel, slot);
    // A copy, because the name in the slot is overwritten below and is needed until then.
    const std::string before = saved.questName;
    // While the slot still holds the old task, whose data goes into the report. No reason means
    // that there was none.
    if (!reason.empty()) Report(hotel, slot, reason);
    Saved().questsProgress.Remove(before);
    // Only a reward uses the factor up. After an exchange or a missed day it stays for the next
    // task.
    if (reason == "end") saved.modifiersContainer = nullptr;
    const FashionTask* next = Draw(hotel, slot, before);
    // An empty slot that stays empty is no change. Otherwise FillSlots would report and save it
    // every second.
    if (!next && before.empty()) return;
    saved.questName = next ? next->configId : "";
    // The same task can come again, or one with old progress, and it has to begin at 0.
    if (next) Saved().questsProgress.Remove(next->configId);
    Report(hotel, slot, "start");
    // The slot may have lost its factor just now, so a hard buff that waits for it finds its place
    // here.
    factors.UseHardBuffs();
    StateChangedEvent::Fire();
    OnChange(hotel, slot);
}

void FashionFeverDailyQuestsModel::FillSlots() {
    for (int hotel = 0; hotel < event.OpenHotelsCount(); ++hotel)
        for (int slot = 0; slot < SlotsCount(); ++slot)
            if (!FindTask(hotel, SavedSlot(hotel, slot).questName)) Replace(hotel, slot, "");
}

void FashionFeverDailyQuestsModel::Report(int hotel, int slot, std::string_view action) const {
    const FashionTaskSlot now = At(hotel, slot);
    const LocationInfoRef house = (*hotels)[FashionFeverModel::Name]->GetLocationInfo(event.Data().minLevel.region, hotel, true);
    analytics.SendEvent("mission", {{"id", now.task ? now.task->questId : ""},
                                    {"action", std::string(action)},
                                    {"status", factors.StatusOf(SavedSlot(hotel, slot))},
                                    {"type", ToLower(ToText(event.Data().questSlotConfigs.at(slot).targetDifficulty))},
                                    {"hotel", house ? house->Name : ""}});
}

// Counting

void FashionFeverDailyQuestsModel::ListenToTriggers() {
    for (const FashionFeverMilestoneConfig& hotel : event.Config()->milestones)
        for (const FashionTask& task : hotel.quests) {
            // The access creates an empty entry for a name that is new.
            Owned<Counter>& counter = counters[task.triggerName];
            if (counter) continue;
            if (EventTrigger* trigger = triggers.GetTrigger(task.triggerName)) counter = Make<Counter>(*this, task.triggerName, *trigger);
        }
    // Names without a trigger are thrown out again and tried at the next Tick. At relies on it:
    // whatever it finds here has a Counter.
    std::erase_if(counters, [](const auto& entry) { return !entry.second; });
}

bool FashionFeverDailyQuestsModel::IsCounted(const FashionTask& task) const {
    // A task without limits counts everywhere; one with limits needs a current hotel of the event
    // and a level from locationMin to locationMax, both included.
    if (!task.locationLimited) return true;
    const LevelId level = progress.CurrentProgress().CurrentLevelId();
    return event.CurrentHotel() >= 0 && task.locationMin <= level && level <= task.locationMax;
}

void FashionFeverDailyQuestsModel::Count(const std::string& trigger, int amount) {
    if (!event.IsActive()) return;
    ForEachSlot([&](int hotel, int slot) {
        const FashionTaskSlot now = At(hotel, slot);
        // Several slots can count the same happening, also in different hotels, and each gets the
        // full amount.
        if (now.IsOpen() && now.task->triggerName == trigger && IsCounted(*now.task)) Add(hotel, slot, amount);
    });
}

/// A series is broken.
void FashionFeverDailyQuestsModel::Clear(const std::string& trigger) {
    ForEachSlot([&](int hotel, int slot) {
        const FashionTaskSlot now = At(hotel, slot);
        // Takes away exactly what is there, so the count is 0 again. A finished task isn't open
        // and keeps its success.
        if (now.IsOpen() && now.task->triggerName == trigger && IsCounted(*now.task)) Add(hotel, slot, -now.count);
    });
}

void FashionFeverDailyQuestsModel::OnPending(const std::string& trigger) {
    ForEachSlot([&](int hotel, int slot) {
        const FashionTask* task = At(hotel, slot).task;
        // Only what is at stake has changed. It isn't saved, so telling the listeners is enough.
        if (task && task->triggerName == trigger) OnChange(hotel, slot);
    });
}

void FashionFeverDailyQuestsModel::Add(int hotel, int slot, int amount) {
    const FashionTaskSlot before = At(hotel, slot);
    // What is done stays done, so the part below for a finished task runs once for each task.
    if (!before.task || before.isDue || amount == 0) return;
    // Capped at the target: 8 and 5 more of 10 make 10.
    Saved().questsProgress.OrNew(before.task->configId).counter = std::min(before.count + amount, before.task->triggerCountTarget);
    if (At(hotel, slot).isDue) {
        if (before.task->isTutorQuest) Saved().completedTutorQuestsMap[before.task->questId] = true;
        // The chests count only tasks of the hotel where the player is now, though tasks of other
        // hotels may get done as well.
        if (hotel == event.CurrentHotel()) chests.CountTask();
        OnCompleted(hotel, slot);
    }
    StateChangedEvent::Fire();
    OnChange(hotel, slot);
}

// From day to day

TimeSpan FashionFeverDailyQuestsModel::TimeToMidnight() const { return LeftOfToday(time); }

void FashionFeverDailyQuestsModel::BeginEvent() {
    // Tutorial results, rewards put aside and hard buffs that aren't spread yet outlive the event
    // and are left alone.
    Saved().questsModelsData.clear();
    Saved().questsProgress.clear();
    Saved().slotsPendingWechelsBuffsHard.clear();
    event.Saved().wechselBuffFreeActivationSpanTicks = 0;
    chests.BeginDay();
    // Marks today as begun. Without it Tick would see another date and call BeginDay at once.
    Saved().milestonesResetTimeTicks = time.DateTimeNowUtc().Ticks();
    Tick();
}

void FashionFeverDailyQuestsModel::Tick() {
    if (!event.IsRunning() || !event.Config()) return;
    // The triggers come first, so that a task is heard from the moment it is drawn. The factors
    // come last, as they need filled slots.
    ListenToTriggers();
    // Any other date counts as a new day, also an earlier one after the clock was set back.
    if (DateTime(Saved().milestonesResetTimeTicks).Date() != time.DateTimeNowUtc().Date()) BeginDay();
    FillSlots();
    factors.Tick();
}

/// What was earned and not taken is put aside, and the lobby hands it out.
void FashionFeverDailyQuestsModel::BeginDay() {
    // Gathered while the chests still wait and the flag below isn't set yet; either would change
    // the sum.
    CashData owed = chests.AvailableRewards();
    // The first chest is handed out without SetReceived, so its special reward has to be marked as
    // given here.
    if (chests.IsAvailableToReceive(0)) Saved().milestoneTutorRewardReceived = true;
    Saved().milestonesResetTimeTicks = time.DateTimeNowUtc().Ticks();
    ForEachSlot([&](int hotel, int slot) {
        SavedSlot(hotel, slot).unlockTimeTicks = 0;
        const FashionTaskSlot now = At(hotel, slot);
        // Tutorial tasks stay over midnight with their progress, and also when they are done and
        // not taken.
        if (!now.task || now.task->isTutorQuest) return;
        // Before Replace, which removes the factor that belongs to this reward.
        if (now.isDue) owed.Add(RewardOf(hotel, slot));
        Replace(hotel, slot, now.isDue ? "end" : "timeout");
    });
    chests.BeginDay();
    if (owed.IsEmpty()) return;
    // Adds what was left from earlier days: 3 from yesterday and 5 from today wait as 8. The
    // assignment below would otherwise drop the 3.
    if (Saved().owedSinceMidnight) AddSavedReward(owed, *Saved().owedSinceMidnight);
    Saved().owedSinceMidnight = ConvertToRewardDataState(owed);
}

// What is owed

static const OwedRewards owed("FashionFever", []() -> std::optional<OwedReward> {
    DependenciesOfOptionalFeatures& needed = Inject();
    // Asked before the model is injected, since injecting it could make it before its dependencies
    // are ready.
    if (!needed.AreReady()) return {};
    FashionFeverDailyQuestsModel& tasks = Inject();
    return tasks.FindOwed();
});

// Works out what Pay would give and changes nothing. While the event goes on, that is only what
// was put aside at midnight.
CashData FashionFeverDailyQuestsModel::Owed(bool isOver) const {
    CashData owed;
    if (Saved().owedSinceMidnight) AddSavedReward(owed, *Saved().owedSinceMidnight);
    if (!isOver) return owed;
    owed.Add(event.AvailableRewards());
    owed.Add(chests.AvailableRewards());
    ForEachSlot([&](int hotel, int slot) {
        if (At(hotel, slot).isDue) owed.Add(RewardOf(hotel, slot));
    });
    // Wechsels are worth nothing after the event, so those still owed and those in the wallet are
    // turned over together. With 3 owed, 4 in the wallet and a rate of 10 coins, the window shows
    // 70 coins and no wechsels.
    const int left = owed.GetItemAmount(Wechsel) + wallet.GetItemCount(Wechsel);
    owed.SetItemAmount(Wechsel, 0);
    owed.Add(event.Data().wechselCompensationRate, left);
    return owed;
}

void FashionFeverDailyQuestsModel::Pay(bool isOver) {
    if (const Shared<RewardDataState> aside = Saved().owedSinceMidnight) {
        // If this payment fails, everything stays as it is and is found again the next time.
        if (!wallet.Payroll(ConvertToRewardData(*aside), {"fashion_fever_mission", "midnight"})) return;
        Saved().owedSinceMidnight = nullptr;
    }
    if (isOver) {
        // The rewards have to arrive first: they can bring wechsels, and the exchange below takes
        // all that the wallet holds by then.
        event.ReceiveAllAvailableRewards();
        chests.ReceiveAllAvailableRewards();
        // Take gives nothing for a task that isn't done, so no check is needed here.
        ForEachSlot([&](int hotel, int slot) { Take(hotel, slot); });
        CashData left{{Wechsel, wallet.GetItemCount(Wechsel)}}, coins;
        left.CashId = "all_unused_wechsels";
        coins.Add(event.Data().wechselCompensationRate, left.GetItemAmount(Wechsel));
        // With no wechsels left, or no compensation for them, there is nothing to exchange.
        if (!coins.IsEmpty()) wallet.Exchange(left, coins, {"fashion_fever_currency_exchange", left.CashId});
    }
    StateChangedEvent::Fire();
}

std::optional<OwedReward> FashionFeverDailyQuestsModel::FindOwed(bool isOver) {
    isOver = isOver || (event.IsOpen() && event.IsTimeOver());
    const CashData owed = Owed(isOver);
    if (owed.IsEmpty()) return {};
    // Picks the words: if all that is owed are items of the compensation, the window speaks of an
    // exchange, otherwise of what was left.
    bool isOnlyExchange = true;
    for (const auto& [item, amount] : owed.Items())
        isOnlyExchange = isOnlyExchange && event.Data().wechselCompensationRate.GetItemAmount(item) > 0;
    const std::string words = Format("FashionFever/{0}", !isOver ? "Midnight" : isOnlyExchange ? "Exchange" : "Left");
    return OwedReward{BonusesWindowModel{.Items = owed, .Title = words + "/Title", .Body = words + "/Text"},
                      [this, isOver, id = event.EventId()] {
                          // The window can stay open while another event begins. Its rewards are
                          // not those that were shown, so they aren't paid out then.
                          if (event.EventId() == id) Pay(isOver);
                      }};
}

}
