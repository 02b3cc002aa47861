/*
 * Plays a buyer and a union mate against a real server object to check that a gift bought in the
 * set arrives once, even when it was bought without a network. Bob first owes a gift while he has
 * no union, then joins Ada's, then buys offline and starts the game again twice. What Ada has
 * received is the measure of success.
 */
#include "engine/LogRecorder.h"
#include "engine/file/TemporaryFolder.h"
#include "people/unions/TestUnion.h"
#include "people/unions/offer/UnionOfferWindow.h"
#include "platform/server/ServerDoor.h"
#include "shop/TestShop.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

static const PreparedSample<UnionOfferWindow> round("round", Running<UnionOfferController>(), std::string("test"));

static UnionOfferDataSet Round() {
    UnionOfferDataSet data;
    data.CompositeSettings["round"] = {.SettingId = "round", .GroupPrefix = "round"};
    // The prefix has to match the ids below: "round_" leads to "round_0" and "round_1".
    data.CompositeGroups["round"] = {.GroupId = "round", .OfferPrefix = "round_"};
    data.CompositeRewards["cake"] = {{"RocketBooster", 1}};
    for (const char* id : {"round_0", "round_1"})
        data.CompositeOffers[id] = {
            .OfferId = id, .InApp = {{ItemIds::Crystals, 1}}, .Reward = {{ItemIds::Crystals, 10}}, .GiftRewardId = "cake"};
    return data;
}

TEST(UnionOffer, BringsTheOthersTheirGiftOnceAlsoWhenTheNetworkWasGone) {
    TemporaryFolder world, folder;
    GivenData<UnionOfferDataSet> set{Round()};
    GivenDates<UnionOfferScheduleSet> dates{"round", TimeSpan::FromDays(2)};
    GameServer server(GameServer::FileIn(world / ""));
    auto door = std::make_unique<ServerDoor>(server, 0);
    const int port = door->Port();
    Other ada(server, "Ada");
    const std::string home = ada.Create("Porters", true).own.own.ID;
    {
        // Each Hotelier for Bob uses the same folder, so a later start goes on with the claims
        // that this one leaves.
        Hotelier bob(folder / "", port);
        auto& offers = bob.game->Get<UnionOfferController>();
        EXPECT_TRUE(offers.Running().empty());
        // A reference to the live claims, so the later checks see them come and go.
        const auto& owed = bob.game->Get<IStateProvider>().State().unionData->claims;
        EXPECT_FALSE(bob.Wait(bob.unions.UnionOfferGiftAsync("round_1")));   // paid late, when he had left
        EXPECT_EQ(owed.size(), 1);
        EXPECT_TRUE(bob.Wait(bob.unions.JoinUnionAsync({.ID = home})));
        EXPECT_TRUE(bob.WaitUntil([&] { return owed.empty(); }));
        bob.unions.SetAnnounceShowed();
        offers.Step();
        ASSERT_EQ(offers.Running().size(), 1u);
        // From here on the server can't be reached; the purchase must still count.
        door.reset();
        const auto buy = [&](const char* id) {
            bob.game->Get<PurchasesController>().InitiatePurchase(bob.game->Get<OffersController>().GetOfferById(id), {"test"});
        };
        buy("round_0");
        Hotelier::Play(1);
        EXPECT_TRUE(offers.IsOfferPurchased("round_0"));
    }
    // The same port again, since that is where Bob's game looks for the server.
    door = std::make_unique<ServerDoor>(server, port);
    // The first start delivers the claim left from the offline purchase. The second shows that it
    // isn't sent again: Ada still has two gifts, "round_1" and then "round_0".
    for (int start = 0; start < 2; ++start) {
        Hotelier bob(folder / "", port);
        EXPECT_TRUE(bob.WaitUntil([&] { return bob.game->Get<IStateProvider>().State().unionData->claims.empty(); }));
        ASSERT_EQ(ada.State().offerGifts.size(), 2u);
        EXPECT_EQ(ada.State().offerGifts[1].offerID, "round_0");
        bob.Save();
    }
}

}
