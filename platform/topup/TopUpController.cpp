/*
 * Lists the website's packs as offers and adds a tile that leads to the site. The tile is added
 * only while IsFeatureActive holds; tapping it runs OpenHub, which opens the browser and leaves it
 * to the payment controller to fetch the result later. List does not ask IsFeatureActive, so the
 * packs are listed even where the tile is not.
 */
#include "platform/topup/TopUpController.h"
#include "core/BuildConfigsSettings.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/network/NetworkController.h"
#include "engine/net/Browser.h"
#include "engine/object/Container.h"
#include "platform/topup/PelkTopUpPaymentController.h"
#include "platform/topup/TopUpDataSet.h"
#include "state/conditions/ConditionProvider.h"
#include "state/configs/SettingsEntry.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class NoInternetWindow;

static const SettingsEntry<TopUpDataSet> settings("TopUpSettings");
static const Installer topUpInstaller("TopUpInstaller",
                                      [](Container& c) { c.Single<TopUpController>().As<OfferKind>().As<IOfferTiles>(); });

void TopUpController::List(std::vector<Offer>& offers) {
    for (const TopUpOfferIdsItem& pack : config.DataSet().offers)
        offers.push_back({.OfferId = pack.offerId, .OfferType = OfferType::TopUpOffer, .Price = pack.inApp, .DefaultReward = pack.reward});
}

bool TopUpController::IsFeatureActive() {
    if (build.TopUpAddress.empty() || remote.State() != SwitchState::On) return false;
    // Once met, the conditions are not asked again by this object, but the address and the switch
    // above are checked on each call.
    if (!isFeatureUnlocked) isFeatureUnlocked = conditions.AreAllConditionsMet(config.DataSet().unlockFeatureCondition);
    return isFeatureUnlocked;
}

void TopUpController::AddTiles(std::vector<OfferTile>& tiles) {
    if (IsFeatureActive())
        tiles.push_back({.type = OfferType::TopUpOffer, .id = "top_up", .widget = "TopUp", .open = [this] { OpenHub(); }});
}

void TopUpController::OpenHub() {
    if (!network.IsNetworkReachable()) return windows.ShowWindow(windowType<NoInternetWindow>);
    analytics.SendEvent("window_open", {{"name", "top_up_landing"}, {"type", "top_up"}, {"source", "lobby_widget"}});
    // Set before the browser takes the focus away, since the return of focus is what looks at this
    // flag.
    payments.SetNeedsDataUpdate();
    OpenInBrowser(build.TopUpAddress);
}

}
