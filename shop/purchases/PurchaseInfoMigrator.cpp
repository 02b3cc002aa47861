/*
 * Fills in the dollar total of a loaded save that lists purchases while its total is still zero.
 * For each listed purchase it finds the offer, takes the product id from the offer's price, and
 * adds up the dollar prices.
 */
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/StateController.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/PurchaseInfo.h"
#include "messages/PurchasesState.h"
#include "shop/OffersController.h"
#include "shop/purchases/InAppsDataSet.h"

namespace velmora {

namespace {

/// Old saves know what was bought, but not for how much: that is made up for.
class PurchaseInfoMigrator : public StateControllerBase {
public:
    void PostLoad() override { CheckAndUpdatePurchaseInfo(); }

private:
    void CheckAndUpdatePurchaseInfo();

    IStateProvider& state = Inject();
    OffersController& offers = Inject();
    InAppProducts& inApps = Inject();
};

const Installer purchaseInfoMigratorInstaller("PurchaseInfoMigrator",
                                              [](Container& c) { c.Single<PurchaseInfoMigrator>().As<IStateControllerInterface>(); });

void PurchaseInfoMigrator::CheckAndUpdatePurchaseInfo() {
    PurchasesState& purchases = state.State().purchases.OrNew();
    // A total other than zero ends it here, so a second load adds nothing twice.
    if (purchases.totalCostPurchases != 0 || purchases.purchasesInfos.empty()) return;
    std::string unknown;
    int sum = 0;
    for (PurchaseInfo& purchase : purchases.purchasesInfos) {
        OfferPtr offer = offers.TryGetOffer(purchase.id);
        // The purchase may carry the offer's id in this field instead: PurchasesController::Note
        // writes it there for a payment without a payload.
        if (!offer) offer = offers.TryGetOffer(purchase.inAppId);
        if (!offer) unknown += " " + purchase.id;
        if (!offer) continue;
        if (!offer->Price.CashId.empty()) purchase.inAppId = offer->Price.CashId;
        // A product without a known price counts as 0, and the others are still summed.
        sum += inApps.TryGetDollarPrice(purchase.inAppId).value_or(0);
    }
    if (!unknown.empty()) Log::Error("[PurchaseInfoMigrator] These were bought, and are not known:{0}", unknown);
    purchases.totalCostPurchases = float(sum);
    StateChangedEvent::Fire();
}

}

}
