/*
 * Lists the local store's open payments on a debug page and lets a tester give himself a present
 * of the platform. A press goes through Grant, so the present enters the book like a payment, but
 * with an empty payload.
 */
#include "core/debug/DebugPage.h"
#include "shop/OffersController.h"
#include "shop/purchases/LocalStore.h"

namespace velmora {
namespace {

/// The test store's book.
class LocalStorePage : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("{0} payments wait for their goods", store.RestorePurchases().size());
        for (const Payment& payment : store.RestorePurchases())
            rows.Text("{0} {1}: {2}", payment.productId, payment.isPaid ? "is paid" : "will be paid", payment.payload);
        for (const OfferPtr& present : offers.FindOffers(OfferType::GPSRewardOffer))
            rows.Text("A present of the platform: {0}", present->OfferId).Button("Give it", [this, present] {
                store.Grant(present->OfferId);
            });
    }
    LocalStore& store = Inject();
    OffersController& offers = Inject();
};

const DebugPageEntry storePage("Store", TypeOf<LocalStorePage>());
}
}
