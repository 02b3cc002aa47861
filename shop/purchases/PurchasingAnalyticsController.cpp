/*
 * Turns purchases, crystal exchanges and opened offer windows into analytics events, and keeps the
 * payer's user properties up to date. The constructor subscribes to the events of
 * PurchasesController, so purchases report themselves, while OfferWindowShow is called from
 * outside. The class keeps no data of its own: a report is put together at the moment of the event
 * from saved purchases, wallet, progress and offers. Its numbers therefore depend on when the
 * event comes, above all on whether the save already counts the purchase.
 */
#include "shop/purchases/PurchasingAnalyticsController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/analytics/AnalyticsUtils.h"
#include "core/analytics/PurchaseAnalytics.h"
#include "core/events/OfferEvents.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/PurchaseInfo.h"
#include "messages/PurchasesState.h"
#include "shop/OffersAvgBillCalculator.h"
#include "shop/OffersController.h"
#include "state/progress/ProgressBranchAnalyticsUtility.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "ui/lobby/MainMenuController.h"

namespace velmora {

static const Installer purchasingAnalyticsControllerInstaller("PurchasingAnalyticsController", [](Container& c) {
    c.Single<PurchasingAnalyticsController>().As<IStateControllerInterface>();
});

static constexpr int avgBillDays = 30;

static std::string LevelOf(ProgressControllerFacade& progress) {
    ProgressStrategy& current = progress.CurrentProgress();
    return ComposeLevelParameter(current.CurrentLevelId(), current.Id());
}

PurchasingAnalyticsController::PurchasingAnalyticsController() {
    Listen<&PurchasingAnalyticsController::OnPurchaseSuccess>(purchases.OnPurchaseSuccess);
    Listen<&PurchasingAnalyticsController::OnCrystalExchangeBuy>(purchases.OnCrystalExchangeBuy);
    // A bought offer and a changed average bill both lead to UpdatePayer, so the two payer
    // properties are set again when either source may have moved.
    Listen<&PurchasingAnalyticsController::UpdatePayer>(purchases.OnOfferPurchased);
    Listen<OfferAvgBillChanged, &PurchasingAnalyticsController::UpdatePayer>();
}

void PurchasingAnalyticsController::PostLoad() {
    // UpdatePayer leaves this property alone, whereas the purchase and exchange events ask for the
    // tier anew.
    analytics.SetUserProperty("payer_tier", offers.CurrentPlayerTier());
    UpdatePayer();
}

void PurchasingAnalyticsController::UpdatePayer() {
    analytics.SetUserProperty("average_check_30d", Format("{0:F2}", avgBill.GetAvgBill(avgBillDays)));
    analytics.SetUserProperty("life_time_value_iap", Format("{0:F1}", state.State().purchases.OrNew().totalCostPurchases));
}

void PurchasingAnalyticsController::OfferWindowShow(const Offer& offer, std::string_view source, const EventParameters& more) {
    EventParameters parameters{{"offer_id", offer.OfferId},
                               {"type", offer.IsInApp() ? "inapp" : "crystal"},
                               {"internal_product_id", offer.Price.CashId},
                               {"system_type", offer.OfferType},
                               {"balance_soft", wallet.Commons.ActualCoins()},
                               {"balance_hard", wallet.Commons.CurrentCrystals()},
                               {"source", source}};
    // A value in `more` wins over one of the same name above: a caller that passes its own "type"
    // replaces "inapp" or "crystal".
    for (const auto& [name, value] : more) parameters[name] = value;
    // Fired after the merge, so listeners get the replaced values too, and before SendEvent,
    // because the parameters are moved away there.
    EventManager::Fire(Offer_Showed{parameters["system_type"].ToText(), parameters["offer_id"].ToText()});
    analytics.SendEvent("offer_showed", std::move(parameters));
}

/// The purchase is not in the save yet.
void PurchasingAnalyticsController::OnPurchaseSuccess(const OfferPtr& offer, const PurchaseRequest& request, const Payment& payment) {
    if (payment.priceMicros == 0) return;   // a present of the store
    const PurchasesState& before = state.State().purchases.OrNew();
    // There may be no main menu at this moment; the category is then composed from
    // MainMenuType::None.
    const SceneSingleton<MainMenuController> lobby;
    // The counts are those before this purchase: the first one tells payment_number 0 and
    // first_purchase true, the third one 2 and false. first_payment_date is 0 as long as no date
    // is saved.
    const EventParameters parameters{
        {"transaction_id", payment.transactionId},
        {"product_id", offer->OfferId},
        {"internal_product_id", payment.productId},
        {"product_type", request.subSource == "big_bank" ? "BigBankOffer" : ToText(offer->OfferType)},
        {"first_purchase", before.count == 0},
        {"payer_tier", offers.CurrentPlayerTier()},
        {"category", AnalyticsUtils::ComposeCategoryParameter(lobby ? lobby->MenuType() : MainMenuType::None)},
        {"balance_hard", wallet.Commons.CurrentCrystals()},
        {"balance_soft", wallet.Commons.CurrentCoins().amount},
        {"level", LevelOf(progress)},
        {"payment_number", before.count},
        {"first_payment_date", before.firstPurchaseDateSet ? ToDateTime(before.firstPurchaseDate).UnixSeconds() : 0},
        {"source", request.source},
        {"sub_source", request.subSource},
        {"is_sale", !offer->Sale.empty()},
        {"type", payment.bankType == PurchaseBankType::WebView ? "webview" : "default"},
    };
    // Only the part before '#' is told, so "spring#2" gives "spring". Without a '#', find returns
    // npos and substr keeps the whole text.
    if (!offer->Sale.empty()) analytics.SetUserProperty("sale_purchase", offer->Sale.substr(0, offer->Sale.find('#')));
    // The price comes in millionths: 4990000 becomes 4.99.
    const double price = double(payment.priceMicros) / 1'000'000;
    events.PurchaseEvent(float(price), payment.currency, parameters);
    if (before.count == 0) events.FirstPurchaseEvent(float(price), payment.currency, parameters);
    // Revenue takes both the price paid, in the payment's currency, and the dollar price from the
    // offer's own data; nothing is converted here.
    events.TotalRevenueEvent(price, offer->Price.DollarPrice, payment.currency, RevenueType::Purchase);
    if (payment.bankType == PurchaseBankType::WebView)
        events.InAppPurchaseEvent(offer->Price.CashId, price, offer->Price.DollarPrice, payment.currency, 1);
}

// Unlike a purchase, an exchange reports no price and no revenue, and sets no user property.
void PurchasingAnalyticsController::OnCrystalExchangeBuy(const OfferPtr& offer, const std::string& source) {
    events.CrystalExchangeBuy({{"offer_id", offer->OfferId},
                               {"payer_tier", offers.CurrentPlayerTier()},
                               {"internal_product_id", offer->Price.CashId},
                               {"level", LevelOf(progress)},
                               {"balance_hard", wallet.Commons.CurrentCrystals()},
                               {"balance_soft", wallet.Commons.CurrentCoins().amount},
                               {"source", source}});
}

}
