#include "core/time/TimeController.h"
#include "shop/TestShop.h"
#include "shop/row/StarterPackOffersController.h"

namespace velmora {

/// Two packs of two days: a present, 10 crystals for money, and a present.
static StarterPackOfferDataSet Packs() {
    using enum ConsecutiveOfferLotGainType;
    StarterPackOfferDataSet data;
    data.lotConfigs = {{.lotId = "soap", .type = Free, .reward = {{"RocketBooster", 1}}},
                       {.lotId = "purse", .type = Paid, .price = Priced("purse_1", 1), .reward = {{ItemIds::Crystals, 10}}},
                       {.lotId = "towel", .type = Free, .reward = {{"RocketBooster", 1}}}};
    for (const char* id : {"first", "second"})
        data.scheduleConfigs[id] = {.scheduleId = id, .duration = 48, .lots = {"soap", "purse", "towel"}};
    return data;
}

TEST(StarterPacks, LeadFromLotToLotAndToTheNextPack) {
    GivenData<StarterPackOfferDataSet> data(Packs());
    TestShop shop;
    shop.Run(1.5);
    auto& packs = shop.Get<StarterPackOffersController>();
    auto rockets = [&] { return shop.Get<WalletController>().GetItemCount("RocketBooster"); };
    const ConsecutiveOffers::Lots lots = packs.CurrentLotConfigs();
    ASSERT_EQ(lots.size(), 3u);
    const int before = shop.Crystals();

    EXPECT_FALSE(packs.GainFreeSlot(*lots[2]));   // it is locked
    EXPECT_TRUE(packs.GainFreeSlot(*lots[0]));
    EXPECT_FALSE(packs.GainFreeSlot(*lots[0]));
    EXPECT_EQ(rockets(), 1);
    EXPECT_EQ(packs.GetLotState(1), ConsecutiveOfferLotState::Available);

    shop.Press("purse");
    shop.Tap("laterButton");
    shop.Get<TimeController>().DebugMove(TimeSpan::FromDays(2));   // its time is over, but not before the money has come
    shop.Run(1.5);
    EXPECT_EQ(packs.Schedule()->id, "first");
    shop.Run(10);
    EXPECT_EQ(shop.Crystals(), before + 10);
    EXPECT_EQ(packs.Schedule()->id, "second");
    EXPECT_EQ(packs.CurrentStep(), 0);

    EXPECT_TRUE(packs.GainFreeSlot(*lots[0]));
    shop.Press("purse");
    shop.Tap("buyButton");
    EXPECT_TRUE(packs.GainFreeSlot(*lots[2]));
    shop.Run(1.5);
    EXPECT_EQ(rockets(), 3);
    EXPECT_FALSE(packs.Schedule());   // all packs were his
}

}
