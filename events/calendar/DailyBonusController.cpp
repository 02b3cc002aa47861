/*
 * Gives a present on each of five days in a row, with days changing at the player's midnight. One
 * saved date steers it: today means a present is due, tomorrow that it was taken, and a past day
 * that one was missed and the row starts over. GetRewards works out the five days from that date,
 * the config and the saved tier; GainReward pays what it finds there and then moves the state on.
 * An ad only sets a saved multiplier, which GetRewards applies to the day that is due.
 */
#include "events/calendar/DailyBonusController.h"
#include "core/EventManager.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "core/utils/EnumerableExtensions.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "events/calendar/DailyRewardFacade.h"
#include "messages/DailyBonusState.h"
#include "messages/PlayerState.h"
#include "messages/TimeData.h"
#include "meta/lessons/TutorialSkip.h"
#include "shop/OffersController.h"
#include "shop/ads/AdsController.h"
#include "state/configs/SettingsEntry.h"
#include "state/wallet/SavedRewards.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<DailyBonusDataSet> settings("DailyBonusSettings");
static const Installer dailyBonusInstaller("DailyBonusInstaller",
                                           [](Container& c) { c.Single<DailyBonusController>().As<IStateControllerInterface>(); });

static const TimeSpan aDay = TimeSpan::FromDays(1);

const CashData* DailyBonusDataSet::FindReward(std::string_view id) const { return FindBy(rewards, id, &CashData::CashId); }

// Lets GetRewards use what FindReward returns without a test for null.
void DailyBonusDataSet::Check() const {
    for (const DailyBonusUserGroup& group : usersGroups)
        for (const std::string& id : group.RewardIds())
            if (!FindReward(id)) throw std::runtime_error("the daily bonus of " + group.UserGroupId + " has no reward " + id);
}

namespace {

struct DailyBonusRemoteConfig {
    bool AdsButtonEnabled = true;
    void Describe(Fields& f) { f(FIELDS(AdsButtonEnabled)); }
};

}

void DailyBonusController::PostLoad() {
    Listen<&DailyBonusController::CheckClock>(ticker.OnOneSecondTickOnlyLobby);
    ReadRemoteSettings();
}

Task<> DailyBonusController::ReadRemoteSettings() {
    DailyBonusRemoteConfig said;
    TryParse(co_await remoteSettings.GetStringAsync("DailyBonus"), said);
    isAdsButtonEnabled = said.AdsButtonEnabled;
}

// Days begin at midnight, where the player is

DailyBonusState& DailyBonusController::Saved() const { return state.State().dailyBonus.OrNew(); }
DateTime DailyBonusController::Today() const { return time.DateTimeNow().Date(); }
DateTime DailyBonusController::NextTierAvailable() const {
    return DateTime::FromUnixMilliseconds(Saved().nextTierAvailable.OrNew().epochTimestamp);
}
// Also announces the change of state, so GainReward writes its other fields first and calls this
// after them.
void DailyBonusController::SetNextTierAvailable(DateTime day) {
    Saved().nextTierAvailable.OrNew().epochTimestamp = day.UnixMilliseconds();
    StateChangedEvent::Fire();
}

/// Who has taken one while his clock was ahead gets the next one tomorrow.
void DailyBonusController::CheckClock() {
    // Taken with the clock at the 20th, the date is the 21st; with the clock back at the 10th it
    // becomes the 11th.
    if (NextTierAvailable() > Today() + aDay) SetNextTierAvailable(Today() + aDay);
}

bool DailyBonusController::IsBonusAvailable() const {
    return calendar->IsInitialized() && !calendar->IsEnable() && NextTierAvailable() <= Today();
}

void DailyBonusController::ForgetMissedDays() {
    if (!DailyBonusExpired()) return;
    // Wipes tier, received rewards and multiplier together. With today as the new date nothing is
    // expired any more, so a second call does nothing.
    Saved() = {};
    SetNextTierAvailable(Today());
}

// What they bring

const DailyBonusUserGroup* DailyBonusController::FindCurrentUserGroup() const {
    const DailyBonusUserGroup* best = nullptr;
    // Picks the highest MinPayerTier the player reaches: of groups from 0, 2 and 5, tier 3 gets
    // the one from 2. Among equals the first wins, and null is returned when none fits.
    for (const DailyBonusUserGroup& group : dailyBonusConfig.DataSet().usersGroups)
        if (group.Platform.empty() && group.MinPayerTier <= offers.CurrentPlayerTier() &&
            (!best || group.MinPayerTier > best->MinPayerTier))
            best = &group;
    return best;
}

/// What he has taken stays as it was, also when other rewards are meant for him by now.
std::vector<DailyBonusDayModel> DailyBonusController::GetRewards() const {
    using enum DailyRewardState;
    const DailyBonusUserGroup* group = FindCurrentUserGroup();
    if (!group) return Log::Error("Current users group for daily bonus not found!"), std::vector<DailyBonusDayModel>();
    const bool isNew = DailyBonusExpired();
    // A missed day already looks like a new row here, though the saved state is wiped only when a
    // present is taken or doubled. The clamp keeps days[tier] below within the five.
    const int tier = isNew ? 0 : std::clamp(Saved().tier, 0, DaysCount - 1);
    std::vector<DailyBonusDayModel> days;
    for (const std::string& id : group->RewardIds()) {
        const int index = int(days.size());
        const DailyRewardState state = index < tier ? Received : index == tier && IsBonusAvailable() ? Available : NotAvailableByProgress;
        days.push_back({index, *dailyBonusConfig.DataSet().FindReward(id), state, index + 1 == DaysCount});
    }
    if (isNew) return days;
    for (const DailyBonusReceivedReward& received : Saved().receivedRewards)
        if (received.tier >= 0 && received.tier < tier && received.reward)
            days[received.tier].Reward = ConvertToRewardData(*received.reward);
    // A multiplier of 2 adds one copy, so 100 coins become 200. The copy is there because Add
    // changes the very reward it would otherwise read.
    if (Saved().rewardMultiplier > 1) days[tier].Reward.Add(CashData(days[tier].Reward), Saved().rewardMultiplier - 1);
    return days;
}

bool DailyBonusController::GainReward(int dayIndex) {
    const std::vector<DailyBonusDayModel> days = GetRewards();
    if (dayIndex < 0 || dayIndex >= int(days.size()) || days[dayIndex].RewardState != DailyRewardState::Available) return false;
    // Refers to the local days, so it survives the wiping of the saved state below.
    const CashData& reward = days[dayIndex].Reward;
    // Paid first: if the wallet refuses, the state is left as it was and the day stays due.
    if (!wallet.Payroll(reward, {"daily_bonus", Format("day{0}", dayIndex)})) return false;
    // Must come before the writes below, or it would wipe them.
    ForgetMissedDays();
    // The fifth day leaves the tier at 4, so it is due again tomorrow and the list of received
    // rewards does not grow.
    if (dayIndex + 1 < DaysCount) {
        DailyBonusReceivedReward& received = Saved().receivedRewards.Add();
        received.tier = dayIndex;
        received.reward = ConvertToRewardDataState(reward);
        Saved().tier = dayIndex + 1;
    }
    Saved().rewardMultiplier = 1;
    SetNextTierAvailable(Today() + aDay);
    EventManager::Fire(RewardReceived{dayIndex});
    return true;
}

// Twice as much

bool DailyBonusController::IsAdsButtonEnable() const {
    const DailyBonusUserGroup* group = FindCurrentUserGroup();
    return isAdsButtonEnabled && group && group->AdsEnable && IsBonusAvailable() && ads.IsAdUnlocked(AdTypes::DoubleDailyBonus) &&
           (DailyBonusExpired() || Saved().rewardMultiplier < 2);
}

/// It is paid with today's, also after a restart.
Task<> DailyBonusController::ShowRewardedAdForMultiplyCurrentReward() {
    if (!IsAdsButtonEnable() || !co_await ads.Watch(AdTypes::DoubleDailyBonus)) co_return;
    // Must come before the multiplier is set; otherwise GainReward would find a missed day and
    // wipe it.
    ForgetMissedDays();
    Saved().rewardMultiplier = 2;
    StateChangedEvent::Fire();
    for (const DailyBonusDayModel& day : GetRewards())
        if (day.RewardState == DailyRewardState::Available) OnDayModelRewardMultiplied(day);
}

/// He has had the first one by then.
static bool SkipDailyBonus() {
    // Takes the present that is due without its window; with none due the step counts as done too.
    DailyBonusController& bonus = Inject();
    for (const DailyBonusDayModel& day : bonus.GetRewards())
        if (day.RewardState == DailyRewardState::Available) return bonus.GainReward(day.DayIndex), true;
    return true;
}
static const TutorialSkip skipDailyBonus("ShowDailyBonus", {.opens = "DailyBonusWindow", .skip = &SkipDailyBonus});

}
