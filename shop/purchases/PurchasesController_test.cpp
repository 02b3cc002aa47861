#include "core/events/PurchaseEvents.h"
#include "shop/TestShop.h"
#include "tests/EventRecorder.h"

namespace velmora {

TEST(Purchases, GiveForMoneyAndForCrystalsWhatTheOfferSays) {
    TestShop shop;
    EventRecorder events;
    events.Only<PurchaseStarted, PurchaseFinished, PurchasePayoutsCredited, PurchasingError>();
    events.Show<&PurchasingError::Status, &PurchasingError::Message>();
    const int before = shop.Crystals();
    shop.Press("small");
    EXPECT_EQ(shop.Crystals(), before);
    shop.Tap("buyButton");
    EXPECT_EQ(shop.Crystals(), before + 20);
    EXPECT_EQ(events.Take(), "PurchasePayoutsCredited, PurchaseFinished");
    shop.Press("rocket");
    EXPECT_EQ(shop.Crystals(), before + 5);
    EXPECT_EQ(shop.Get<WalletController>().GetItemCount("RocketBooster"), 1);
    EXPECT_EQ(events.Take(), "PurchasePayoutsCredited");
}

}
