/*
 * Pays for ads that no other feature rewards: each method waits for its ad and pays only when
 * Watch returned true. The payment follows that answer directly, and must, because AdsController
 * saves the game one frame later; a wait in between could leave the payment out of that save.
 */
#include "shop/ads/AdsGiveRewardController.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "engine/object/Container.h"
#include "shop/ads/AdsController.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/ItemIds.h"
#include "state/wallet/LivesController.h"
#include "state/wallet/WalletController.h"

namespace velmora {

static const Installer adsGiveRewardControllerInstaller("AdsGiveRewardController",
                                                        [](Container& c) { c.Single<AdsGiveRewardController>(); });

/// These buttons also report their press.
Task<bool> AdsGiveRewardController::WatchByButton(AdTypes type) {
    // Asked before Watch, since the ad's own rest would change the answer. A press without an
    // available ad is not reported here.
    if (ads.IsAdAvailableAndLoaded(type)) analytics.SendEvent("AdButtonClicked", {{"type", ToText(type)}});
    co_return co_await ads.Watch(type);
}

Task<> AdsGiveRewardController::RestoreLive() {
    if (co_await WatchByButton(AdTypes::RestoreLive)) lives.AddLive();
}

Task<> AdsGiveRewardController::DoublePoints(int earnedCoins) {
    if (co_await WatchByButton(AdTypes::DoublingPoints))
        wallet.Payroll({{ItemIds::Coins, earnedCoins}}, {"win_doubled_ad", "win_doubled_ad"}, {progress.CurrentProgress().Id(), true});
}

Task<> AdsGiveRewardController::Televisor() {
    if (co_await WatchByButton(AdTypes::Televisor)) wallet.Payroll({{ItemIds::Crystals, 1}}, {"televisor", "televisor"});
}

Task<> AdsGiveRewardController::BankAds() {
    // Calls Watch directly, so no AdButtonClicked is sent for this one.
    if (co_await ads.Watch(AdTypes::BankAds)) wallet.Payroll({{ItemIds::Crystals, 1}}, {"bank_ads", "bank_ads"});
}

}
