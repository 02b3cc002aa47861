/*
 * Averages the dollar prices of recent purchases in the player's saved list and shifts the result
 * by a debug offset that is held in memory.
 */
#include "shop/OffersAvgBillCalculator.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/OfferEvents.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/PurchaseInfo.h"
#include "messages/PurchasesState.h"
#include "shop/OffersController.h"
#include "shop/purchases/InAppsDataSet.h"
#include <algorithm>

namespace velmora {

static const Installer offersAvgBillCalculatorInstaller("OffersAvgBillCalculator",
                                                        [](Container& c) { c.Single<OffersAvgBillCalculator>(); });

float OffersAvgBillCalculator::GetAvgBill(int days) {
    int sum = 0, count = 0;
    for (const PurchaseInfo& purchase : state.State().purchases.OrNew().purchasesInfos) {   // the newest comes first
        // The list runs from new to old, so the first purchase that is too old ends the search.
        if ((time.DateTimeNowUtc() - ToDateTime(purchase.timestamp)).Days() > days) break;
        const OfferPtr offer = purchase.inAppId.empty() ? offers->TryGetOffer(purchase.id) : nullptr;   // of an old save
        const std::optional<int> price = inApps.TryGetDollarPrice(offer ? offer->Price.CashId : purchase.inAppId);
        // A purchase without a known price counts neither in the sum nor in the number.
        if (!price) continue;
        sum += *price;
        ++count;
    }
    // Prices 5 and 10 with an offset of -10 give 7.5 - 10, which is raised to 0.
    return std::max(0.f, (count ? float(sum) / float(count) : 0) + debugBillOffset);
}

void OffersAvgBillCalculator::SetDebugBillOffset(float offset) {
    debugBillOffset += offset;
    EventManager::Fire(OfferAvgBillChanged{});
}

void OffersAvgBillCalculator::DropDebugBillOffset() { SetDebugBillOffset(-debugBillOffset); }

}
