/*
 * Decides when the flying ad may cross the lobby and pays the player who catches it. Rewarded ads,
 * level ends and the start of a flight leave two time stamps and a flag behind, and
 * CanShowAdWidget weighs these with the switch, the reward, the branch and the ad itself. Whoever
 * starts a flight calls OnShown, which uses up the reasons for it; a catch leads to ShowAd, which
 * pays and then raises OnFlyingAdShowed. A condition kind at the end lets data ask whether the
 * feature is on.
 */
#include "shop/flyingad/FlyingAdController.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/events/PurchaseEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/object/Container.h"
#include "shop/adorder/AdsOrderController.h"
#include "state/conditions/ConditionBase.h"
#include "state/conditions/ConditionComparer.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const Installer flyingAdControllerInstaller("FlyingAdController", [](Container& c) {
    c.Single<FlyingAdController>().As<IStateControllerInterface, ILiveFeature>();
});

FlyingAdController::FlyingAdController() {
    Listen<Ads_RewardedEvent, &FlyingAdController::OnRewarded>();
    Listen<&FlyingAdController::OnLevelEnd>();
    Listen<&FlyingAdController::EndRestAtMidnight>(ticker.OnOneSecondTickOnlyLobby);
}

void FlyingAdController::PostLoad() {
    // Not awaited: loading goes on, and OnActiveChanged tells the listeners once the switch has
    // answered.
    Ask();
    // Without a stamp the long wait would count as over at once. Counting from the load makes the
    // first flight need a won level or the full wait.
    if (lastShowWidgetTime == DateTime()) lastShowWidgetTime = time.DateTimeNowUtc();
}

Task<> FlyingAdController::Ask() {
    co_await remote.Ask();
    OnActiveChanged();
}

/// Any ad: they shall not follow each other.
void FlyingAdController::OnRewarded() { lastRewardedAdTime = time.DateTimeNowUtc(); }
void FlyingAdController::OnLevelEnd(const Level_End& event) { levelWasWin = event.Win; }

/// That of the player. A short rest between two ads goes on.
void FlyingAdController::EndRestAtMidnight() {
    // Counted back from now in the player's own time, not UTC. A rest begun at 20:00 has lasted a
    // little over four hours just after midnight, so its start falls on the day before and it
    // ends.
    const DateTime begun = time.DateTimeNow() - ads.GetAdTimeSpent(AdTypes::FlyingAd);
    if (ads.GetAdTimerStatus(AdTypes::FlyingAd) == AdTimerStatus::Total && begun.Date() != time.DateTimeNow().Date())
        ads.StopAdTimer(AdTypes::FlyingAd);
}

/// While a season takes them, points for it.
const CashData* FlyingAdController::FlyingAdReward() const {
    CashData taken;
    // A trial payroll of one point: if the wallet would keep it, the point turns up in `taken`,
    // otherwise the amount stays 0.
    wallet.AddPayrollPredictionItems({{ItemIds::BattlePassScorePoints, 1}}, taken);
    const std::vector<CashData>& rewards = config.DataSet().flyingAdRewards;
    // The order matters: the season reward is tried first, and the base reward needs no points to
    // be accepted. The result points into the config data, so it is not the caller's to free.
    for (std::string_view id : {"FlyingAdSeasonReward", "FlyingAdBaseReward"}) {
        const auto* found = FindBy(rewards, id, &CashData::CashId);
        if (found && (id == "FlyingAdBaseReward" || taken.GetItemAmount(ItemIds::BattlePassScorePoints) > 0)) return found;
    }
    return nullptr;
}

TimeSpan FlyingAdController::LeftOf(int minutes, DateTime since) const {
    // With 60 minutes since 12:00, at 12:50 there are 10 left, and at 13:05 the negative rest
    // becomes zero. At 11:00 it would be 120, more than the whole, which also gives zero, so a
    // clock set back cannot lock the ad for long.
    const TimeSpan whole = TimeSpan::FromMinutes(minutes), left = since + whole - time.DateTimeNowUtc();
    return left > whole ? TimeSpan() : std::max(left, TimeSpan());   // more: the clock was set back
}
TimeSpan FlyingAdController::LastRewardedAdTimeLeft() const {
    return LeftOf(config.DataSet().flyingAdConfig.rewardedAdInterval, lastRewardedAdTime);
}
TimeSpan FlyingAdController::LastShowWidgetTimeLeft() const {
    return LeftOf(config.DataSet().flyingAdConfig.lobbyShowAdTimer, lastShowWidgetTime);
}

/// While Riruzo asks for a film after each level, it does not come after each level, too.
bool FlyingAdController::CanShowAdWidget() const {
    // The reward is checked for null here because StartMove and ShowAd dereference it. The pause
    // after another ad holds in both cases; beyond that either a won level, while no order is
    // wanted, or the long wait since the last flight is enough.
    return IsFeatureEnabled() && FlyingAdReward() && progress.TargetBranchIsCore() && LastRewardedAdTimeLeft() == TimeSpan() &&
           ((levelWasWin && !order.IsWanted()) || LastShowWidgetTimeLeft() == TimeSpan()) && ads.IsAdAvailableAndLoaded(AdTypes::FlyingAd);
}

void FlyingAdController::OnShown() {
    // Both ways to a flight start anew, so one won level is good for one flight.
    lastShowWidgetTime = time.DateTimeNowUtc();
    levelWasWin = false;
}

Task<> FlyingAdController::ShowAd() {
    const bool isSeen = co_await ads.Watch(AdTypes::FlyingAd);
    // The reward is chosen after the ad, by what the wallet takes at that moment, not by what was
    // true at the catch.
    if (isSeen) wallet.Payroll(*FlyingAdReward(), {"ads", "flying_ad"});
    // Raised for an unseen ad too, as the widget needs the false to become catchable again. It
    // comes after the payroll, so listeners find the wallet already paid.
    OnFlyingAdShowed(isSeen);
}

namespace {

/// "FlyingAd", the only feature of ads that conditions ask for, is on; or off, when they want "false".
class AdFeatureEnabledCondition : public ConditionBase {
public:
    // The switch can change without any change in the condition's data, so its listeners have to
    // be told from here.
    AdFeatureEnabledCondition() { Listen<&AdFeatureEnabledCondition::OnActiveChanged>(flyingAd.OnActiveChanged); }

private:
    void OnActiveChanged() { NotifyConditionStatusChanged(); }
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override {
        // A missing or empty value means that the feature is wanted on.
        const bool wanted = condition.comparisonValues.empty() || condition.comparisonValues[0].empty() ||
                            ConditionStringUtils::ParseBool(condition.comparisonValues[0]);
        // Another name counts as a feature that is off: "Televisor" with "false" is met, with
        // "true" it is not.
        return wanted == (ConditionStringUtils::IsSameName(condition.argValue, "FlyingAd") && flyingAd.IsFeatureEnabled());
    }
    FlyingAdController& flyingAd = Inject();
};
const ConditionKind featureEnabled("Ad_FeatureEnabled", &ConditionKind::Make<AdFeatureEnabledCondition>);

}

/// It may fly again at once.
void FlyingAdController::DebugResetTimers() {
    // The won-level flag needs no change, since a cleared show stamp already satisfies the long
    // wait.
    DebugResetRewardedAdTimer();
    DebugResetLastShowWidgetTimer();
    ads.StopAdTimer(AdTypes::FlyingAd);
    // Gives back one ad of the count but stops at zero: 1 becomes 0, and 0 stays 0.
    ads.SetAdCount(AdTypes::FlyingAd, std::max(ads.GetAdCount(AdTypes::FlyingAd) - 1, 0));
}

// Pays without an ad and without OnFlyingAdShowed, so a widget in flight does not react.
void FlyingAdController::DebugReceiveReward() { wallet.Payroll(*FlyingAdReward(), {"debug", "flying_ad"}); }

}
