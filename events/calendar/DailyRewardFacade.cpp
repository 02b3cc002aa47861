/*
 * Runs the calendar of daily presents: which day is open, what can be taken, how it is paid and
 * when a new round begins. Progress lives in the saved state, reached through Local for the round
 * and Global for what outlasts it; the presents come from the config, and states are worked out
 * anew at each question. Receive leads to Pay, which marks the present, and OnSecond opens the
 * next day. Changes to the calendar end in AnyChanged, which closes a finished round before it
 * tells the listeners.
 */
#include "events/calendar/DailyRewardFacade.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "messages/DailyRewardData.h"
#include "messages/PlayerState.h"
#include "shop/ads/AdsController.h"
#include "shop/purchases/PurchasesController.h"
#include "state/conditions/ConditionBase.h"
#include "state/conditions/ConditionComparer.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<DailyRewardConfigDataSet> rewardSettings("DailyRewardConfig");

// Pay indexes this by the number of the type, so the order must follow the enum: Bonus is 2 and
// gives "daily_bonus_ads".
static constexpr const char* sources[] = {"", "daily_bonus_free", "daily_bonus_ads", "daily_bonus_paid"};   // by DailyRewardType
static const TimeSpan wholeDay = TimeSpan::FromDays(1);

/// The item that opens the golden line. It acts, and is not kept.
class DailyRewardExternalWalletController : public IExternalWalletController {
public:
    DailyRewardExternalWalletController() { wallet.SubscribeExternalController(*this); }
    CallbackList<> PremiumPayroll;

private:
    static bool IsDailyRewardPremiumItem(std::string_view id) { return ConditionStringUtils::IsSameName(id, ItemIds::DailyRewardPremium); }
    // The amount matters only as being above zero. Two such items open the line no further than
    // one, as EnablePremium ignores a line that is already open.
    void Payroll(const CashData& reward, const WalletFlowMessage&, const WalletTarget&) override {
        for (const auto& [id, amount] : reward.Items())
            if (IsDailyRewardPremiumItem(id) && amount > 0) PremiumPayroll();
    }
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) override {
        for (const auto& [id, amount] : reward.Items())
            if (IsDailyRewardPremiumItem(id)) predicted.Add(id, amount);
    }
    std::optional<int> GetItemCount(std::string_view id, const WalletTarget&) override {
        // Zero says that the item is known here but not held; nullopt leaves other ids to someone
        // else.
        return IsDailyRewardPremiumItem(id) ? std::optional(0) : std::nullopt;
    }
    WalletController& wallet = Inject();
};

DailyRewardFacade::DailyRewardFacade() {
    Listen<&DailyRewardFacade::OnSecond>(ticker.OnOneSecondTickUnscaled);
    Listen<&DailyRewardFacade::OnPurchase>(purchases.OnPurchaseSuccess);
    Listen<&DailyRewardFacade::EnablePremium>(premiumItem.PremiumPayroll);
    AskRemoteSettings();
}

// The flag is set before OnInitialized, so a listener that asks IsInitialized at once hears true.
// AnyChanged comes last, as the answer may have made the calendar active.
Task<> DailyRewardFacade::AskRemoteSettings() {
    co_await remote.Ask();
    isAsked = true;
    OnInitialized();
    AnyChanged();
}

void DailyRewardFacade::Start() {
    isContentHere = true;
    // Only the look is announced here. If the content makes the calendar active, OnSecond finds
    // wasActive out of date at its next tick and AnyChanged reports it.
    Changed();
}

void DailyRewardFacade::Pause() {
    isContentHere = false;
    Changed();
}

bool DailyRewardFacade::IsUnlocked() const {
    // The order counts: the level is asked for only once the progress is ready.
    return IsEnable() && progress.IsReady() && progress.IsLevelReached(config.DataSet().config.unlockLevel, "Core");
}
bool DailyRewardFacade::IsActive() const {
    return IsUnlocked() && isContentHere && dependencies.AreReady() && !config.DataSet().config.dailyRewardDates.empty();
}
WindowType DailyRewardFacade::GoldenPathLink() const { return config.DataSet().config.goldenPathLink; }

// What is saved

DailyRewardData_Global& DailyRewardFacade::Global() const { return state.State().dailyReward.OrNew().global.OrNew(); }
DailyRewardData_Local& DailyRewardFacade::Local() const { return state.State().dailyReward.OrNew().local.OrNew(); }

static void Set(Values<std::string>& scenarios, const std::string& name, bool state) {
    // Removing first keeps a name from being listed twice when it is set again.
    scenarios.Remove(name);
    if (state) scenarios.Add(name);
    StateChangedEvent::Fire();
}

void DailyRewardFacade::SetGlobalScenario(const std::string& name, bool state) { Set(Global().scenarios, name, state); }
bool DailyRewardFacade::GetGlobalScenarioState(const std::string& name) const { return Global().scenarios.Contains(name); }
void DailyRewardFacade::SetLocalScenario(const std::string& name, bool state) { Set(Local().scenarios, name, state); }
bool DailyRewardFacade::GetLocalScenarioState(const std::string& name) const { return Local().scenarios.Contains(name); }

bool DailyRewardFacade::IsPremium() const { return Local().isPremium; }

bool DailyRewardFacade::IsReceived(const DailyReward& reward) const {
    // A present is known by type and day, not by its id. Two presents of one type on the same day
    // would share one mark.
    const DailyRewardData_ReceivedReward* days = Local().receivedRewards.Find(int(reward.rewardType));
    return days && days->milestones.Contains(reward.milestone);
}

// The days

/// A calendar that has become shorter stands at its last day.
DailyRewardMilestoneInfo DailyRewardFacade::MilestoneInfo() const {
    const std::vector<DailyReward>& all = config.DataSet().config.dailyRewardDates;
    // All zeros for an empty calendar. minmax_element would otherwise return the end, which must
    // not be read; IsRoundOver also relies on Last being 0 here.
    if (all.empty()) return {};
    const auto [first, last] = std::ranges::minmax_element(all, {}, &DailyReward::milestone);
    // Taken yesterday at 10:00 and asked today at 9:00, this leaves one hour. Below zero it is cut
    // to zero on return.
    const TimeSpan left = DateTime(Local().changeMilestoneTime) + wholeDay - time.DateTimeNowUtc();
    // The clamp works at the lower end too: a saved day 0 reads as the first day.
    return {std::clamp(Local().milestoneNumber, first->milestone, last->milestone), first->milestone, last->milestone,
            std::max(left, TimeSpan())};
}

// The pointer leads into the config's own list and is good only as long as that list stays as it
// is. Code that waits, such as WatchAndReceive, keeps a copy instead. With duplicates the first
// one wins.
const DailyReward* DailyRewardFacade::TryGetDailyRewardData(int milestone, DailyRewardType type) const {
    const std::vector<DailyReward>& all = config.DataSet().config.dailyRewardDates;
    const auto found =
        std::ranges::find_if(all, [=](const DailyReward& reward) { return reward.milestone == milestone && reward.rewardType == type; });
    return found == all.end() ? nullptr : &*found;
}

// Works the state out from the marks and today's number. With today at 3 and its free present
// taken, free day 4 is NotAvailableByTimer and day 5 NotAvailableByProgress; an untaken free day 2
// is still Available. Received is checked first, so a golden present that was taken stays so
// whatever else holds.
DailyRewardState DailyRewardFacade::GetDailyRewardState(const DailyReward& reward) const {
    using enum DailyRewardState;
    constexpr DailyRewardType Free = DailyRewardType::Free;
    if (IsReceived(reward)) return Received;
    const int today = MilestoneInfo().Current;
    const auto isTaken = [this](const DailyReward* free) { return free && IsReceived(*free); };
    const bool isOpen = reward.milestone <= today;
    if (reward.rewardType == DailyRewardType::Premium) return !IsPremium() ? Locked : isOpen ? Available : NotAvailableByProgress;
    if (reward.rewardType == DailyRewardType::Bonus) {
        const DailyReward* free = TryGetDailyRewardData(reward.milestone, Free);
        // A bonus can be had on its own day only, after the free present or where there is none.
        // Once the next day opens, an untaken one falls back to NotAvailableByProgress.
        return reward.milestone == today && (!free || isTaken(free)) ? Available : NotAvailableByProgress;
    }
    if (isOpen) return Available;
    return isTaken(TryGetDailyRewardData(reward.milestone - 1, Free)) ? NotAvailableByTimer : NotAvailableByProgress;
}

std::vector<const DailyReward*> DailyRewardFacade::GetVisibleDailyRewards(int milestone) const {
    using enum DailyRewardType;
    std::vector<const DailyReward*> visible;
    if (const DailyReward* golden = TryGetDailyRewardData(milestone, Premium)) visible.push_back(golden);
    const DailyReward *free = TryGetDailyRewardData(milestone, Free), *bonus = TryGetDailyRewardData(milestone, Bonus);
    // The bonus replaces the free present when it can be taken or has been. On a past day whose
    // bonus was missed, the free one is shown again, as received.
    const bool isBonusDue =
        bonus && (!free || (IsReceived(*free) && GetDailyRewardState(*bonus) != DailyRewardState::NotAvailableByProgress));
    if (const DailyReward* shown = isBonusDue ? bonus : free) visible.push_back(shown);
    return visible;
}

std::vector<const DailyReward*> DailyRewardFacade::GetAvailableRewards(DailyRewardType type) const {
    std::vector<const DailyReward*> available;
    for (const DailyReward& reward : config.DataSet().config.dailyRewardDates)
        if (reward.rewardType == type && GetDailyRewardState(reward) == DailyRewardState::Available) available.push_back(&reward);
    return available;
}

// What is taken

void DailyRewardFacade::Receive(const DailyReward& reward) {
    // Stops a second tap on a present already paid, and views whose data is out of date.
    if (GetDailyRewardState(reward) != DailyRewardState::Available) return;
    if (reward.rewardType == DailyRewardType::Bonus) WatchAndReceive(reward);
    else Pay(reward);
}

/// The next day may have opened while the ad ran.
Task<> DailyRewardFacade::WatchAndReceive(DailyReward bonus) {
    // Asks only whether the bonus was received, not for its state, which is no longer Available if
    // the day has changed. The check also keeps two ads for the same bonus from paying twice. The
    // parameter is a copy, since the caller's present may be gone after the wait.
    if (co_await ads.Watch(AdTypes::DailyRewardBonus30) && !IsReceived(bonus)) Pay(bonus);
}

void DailyRewardFacade::Pay(const DailyReward& reward) {
    const WalletFlowMessage message{sources[int(reward.rewardType)], Format("day{0}", reward.milestone)};
    // Paid before it is marked: if the wallet refuses, the present stays available and no timer
    // starts.
    if (!wallet.Payroll(reward.reward, message)) return Log::Error("Failed to payroll milestone reward!");
    // Only today's free present starts the 24 hours. Catching up on an older day leaves the
    // countdown alone.
    if (reward.rewardType == DailyRewardType::Free && reward.milestone == MilestoneInfo().Current)
        Local().changeMilestoneTime = time.DateTimeNowUtc().Ticks();
    Local().receivedRewards.OrNew(int(reward.rewardType)).milestones.Add(reward.milestone);
    StateChangedEvent::Fire();
    // The mark is already set, so listeners see the present as received. AnyChanged has to come
    // after them, because it may begin a new round and wipe that mark.
    OnRewardReceive(reward);
    AnyChanged();
}

void DailyRewardFacade::OnPurchase() {
    // A purchase made before the calendar is unlocked, or before its lesson is done, does not open
    // the line. The wallet item goes straight to EnablePremium, without these conditions.
    if (IsUnlocked() && GetGlobalScenarioState(FirstTutorial)) EnablePremium();
}

void DailyRewardFacade::EnablePremium() {
    if (!IsPremium()) SetPremium(true);
}

void DailyRewardFacade::SetPremium(bool isPremium) {
    Local().isPremium = isPremium;
    StateChangedEvent::Fire();
    AnyChanged();
}

// How time goes by

bool DailyRewardFacade::IsNextDayComing() const {
    const DailyRewardMilestoneInfo day = MilestoneInfo();
    const DailyReward* free = TryGetDailyRewardData(day.Current, DailyRewardType::Free);
    // Nothing follows the last day; there IsRoundOver takes over. Each earlier day needs a free
    // present in the config, as taking it is what lets the next one come.
    return day.Current != day.Last && free && IsReceived(*free);
}

void DailyRewardFacade::OnSecond() {
    // Level, content and dependencies can change without a call to AnyChanged, so the tick
    // compares.
    if (wasActive != IsActive()) AnyChanged();
    if (!IsNextDayComing()) return;
    std::int64_t& taken = Local().changeMilestoneTime;
    // Without this, a present taken with the clock 400 days ahead would hold up the next day for
    // 401 days once the clock is right; now it is 24 hours at most. The day is read afterwards
    // because its remaining time depends on this value.
    taken = std::min(taken, time.DateTimeNowUtc().Ticks());   // the clock was ahead then
    const DailyRewardMilestoneInfo day = MilestoneInfo();
    if (day.NextMilestoneTimeSpan > TimeSpan()) return;
    // One day at a time, however long the player was away: the new day's free present is not taken
    // yet, so IsNextDayComing turns false until it is.
    Local().milestoneNumber = day.Current + 1;
    StateChangedEvent::Fire();
    AnyChanged();
}

bool DailyRewardFacade::IsRoundOver() const {
    const DailyRewardMilestoneInfo day = MilestoneInfo();
    const auto isDone = [&](DailyRewardType type) {
        const DailyReward* last = TryGetDailyRewardData(day.Last, type);
        return !last || IsReceived(*last);
    };
    // Last > 0 keeps an empty calendar, where 0 equals 0 and missing presents count as done, from
    // starting round after round. The last day's bonus is not waited for, nor are presents left on
    // earlier days; the last golden one counts only if the line is open.
    return day.Last > 0 && day.Current == day.Last && isDone(DailyRewardType::Free) && (!IsPremium() || isDone(DailyRewardType::Premium));
}

// Clears the day, the marks, the golden line and the scenarios of the round. Global is left alone,
// so the lesson stays done. The time of the last taking is carried over, and the countdown still
// runs from it.
void DailyRewardFacade::BeginRound() {
    const std::int64_t taken = Local().changeMilestoneTime;
    Local() = {};
    Local().changeMilestoneTime = taken;
    StateChangedEvent::Fire();
    ResetEvent();
}

void DailyRewardFacade::AnyChanged() {
    // First of all, so that those who hear Changed already see the new round. wasActive is updated
    // before OnActiveChanged goes out, so a listener that leads back here does not set it off
    // again.
    if (IsRoundOver()) BeginRound();
    Changed();
    if (std::exchange(wasActive, IsActive()) != IsActive()) OnActiveChanged();
}

// For testers

void DailyRewardFacade::Reset() {
    // Clears Global as well, so the first lesson is due again, unlike after BeginRound.
    state.State().dailyReward.OrNew() = {};
    StateChangedEvent::Fire();
    AnyChanged();
}

void DailyRewardFacade::DebugSetMilestone(int milestone) {
    Local().receivedRewards.clear();
    Local().milestoneNumber = milestone;
    Local().changeMilestoneTime = time.DateTimeNowUtc().Ticks();
    for (const DailyReward& reward : config.DataSet().config.dailyRewardDates) {
        const bool counts = reward.rewardType == DailyRewardType::Free || (IsPremium() && reward.rewardType == DailyRewardType::Premium);
        // For day 4 this marks days 1 to 3 as received and leaves day 4 to be taken. A number past
        // the last day marks the last one too, and AnyChanged then begins a new round.
        if (counts && reward.milestone < milestone) Local().receivedRewards.OrNew(int(reward.rewardType)).milestones.Add(reward.milestone);
    }
    StateChangedEvent::Fire();
    AnyChanged();
}

void DailyRewardFacade::DebugSetTimer() {
    // Ten seconds short of a full day ago. The day still moves on only if today's free present was
    // taken, and OnSecond does it.
    Local().changeMilestoneTime = (time.DateTimeNowUtc() - wholeDay + TimeSpan::FromSeconds(10)).Ticks();
    StateChangedEvent::Fire();
}

namespace {

/// Presents that were taken out of the calendar, inside the step of a quest.
class ClaimDailyRewardCondition : public AccumulatingConditionBase {
public:
    ClaimDailyRewardCondition() { Listen<&ClaimDailyRewardCondition::OnReceived>(calendar.OnRewardReceive); }

private:
    bool IsMet(const ConditionData& condition, ConditionProgressReference step) override {
        // Without a step there is nowhere to count, so the condition is not met.
        return step && AccumulatingConditionBase::IsMet(condition, step);
    }
    void OnReceived() { RecordAmount(1); }
    DailyRewardFacade& calendar = Inject();
};
const ConditionKind claimed("Event_ClaimDailyReward", &ConditionKind::Make<ClaimDailyRewardCondition>);

const Installer dailyRewardInstaller("DailyRewardInstaller", [](Container& c) {
    c.Single<DailyRewardExternalWalletController>();
    c.Single<DailyRewardFacade>().As<IBundledFeatureModel, ILiveFeature>();
});
}

}
