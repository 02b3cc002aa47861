/*
 * Plays the island's offers through a running game: the cyclic offers first, then the bundles that
 * help with a thing on the island. Time moves only when a test lets frames pass, so checks follow
 * a short wait or a direct step. The later tests start several players on one temporary folder,
 * which carries the save from one session to the next. That shows whether materials paid for in
 * one place arrive exactly once in another.
 */
#include "expedition/TestIsland.h"
#include "expedition/offers/ExpeditionCyclicOffers.h"
#include "expedition/offers/ExpeditionSupportOffers.h"
#include "expedition/scripts/ExpeditionScripts.h"
#include "expedition/windows/ExpeditionUpgradeWindow.h"
#include "expedition/windows/TestIslandWindows.h"
#include "messages/ExpeditionCyclicOfferState.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "shop/OffersController.h"
#include "shop/purchases/PurchasesController.h"
#include "tests/LiveEvents.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

static const PreparedSample<ExpeditionCyclicOfferWindow> provisions(
    "",
    [] {
        // The window takes its offers from the expedition in play when it is built, so the
        // expedition must begin and an offer must run before that.
        Expeditions& expeditions = Inject();
        BeginNext(expeditions.main);
        ExpeditionCyclicOffersController& offers = Inject();
        offers.DebugRun("room_one");
    },
    std::string("test"));

TEST_F(IslandGuest, FindsProvisionsOnTheIslandUntilItEnds) {
    auto& offers = game.Get<ExpeditionCyclicOffersController>();
    EXPECT_FALSE(offers.IsActive()) << "its quest hasn't begun";
    // Written straight into the saved quests, this makes IsQuestStarted() true for the offer's
    // row, and the offer starts by itself within the frames that follow.
    Main().Current().quests.OrNew().items.Add().id = 17;
    Frames(2);
    ASSERT_TRUE(offers.IsActive());
    EXPECT_EQ(offers.Lots().size(), 2u);
    Frames(2);
    EXPECT_TRUE(windows.CurrentWindow<ExpeditionCyclicOfferWindow>())
        << "it opens by itself: " << SceneSingleton<MainMenuController>()->WhyNotShown("ShowExpeditionCyclicOfferActivity");
    HearAll();
    Shoot("offer-tile");
    HearAll();
    windows.ShowWindow<ExpeditionCyclicOfferWindow>("test", std::string("test"));
    Frames(1.5);
    ASSERT_TRUE(windows.CurrentWindow<ExpeditionCyclicOfferWindow>());
    Shoot("offer-window");
    HearAll();

    // Only the save changes here, which is enough, since EndsEarly() compares the offer with the
    // save. Step() is called directly so that no time has to pass.
    Main().Save().EventId = "late_arrival";
    offers.Step();
    EXPECT_FALSE(offers.IsActive());
    // Ending because another expedition runs needs no cooldown, so no end date may be stored.
    EXPECT_FALSE(game.Get<IStateProvider>().State().offers->expeditionCyclicOffer->cooldownEndDate) << "the next island has its own";
}

TEST_F(IslandGuest, IsSoldWhatTheBridgeAsksFor) {
    auto& support = game.Get<ExpeditionSupportOfferFacade>();
    Finish("Campfire");
    const Thing& bridge = The("bridge");
    Here().SetLook(The("workbench"), 1);
    // Finishing bushes may open further zones with more bushes, so the round is repeated until the
    // bridge can be upgraded. A bridge with nothing to do fails at once, and one under clouds
    // leaves the loop to fail at the next check.
    while (Here().DeedFor(bridge) != Deed::Upgrade) {
        for (const Thing& thing : Here().map.Things())
            if (thing.kind->is == ThingType::bush && Here().Status(thing.zone) == MapObjectStatusEnum::Open && !Here().IsFinished(thing))
                Here().SetLook(thing, thing.Steps());
        ASSERT_NE(Here().DeedFor(bridge), Deed::Nothing);
        if (Here().DeedFor(bridge) == Deed::UnderClouds) break;
    }
    ASSERT_EQ(Here().DeedFor(bridge), Deed::Upgrade);
    const std::string id = support.For(bridge);
    ASSERT_EQ(id, "room_one_bridge_offer_group_all");
    // The settings tie this quest to the bridge, so the quest button must lead to the same bundle
    // as the bridge itself.
    Main().Current().quests.OrNew().items.Add().id = 16;
    HearAll();
    Frames(1);
    EXPECT_EQ(support.ForQuests(), id) << "the quest waits for it";
    Shoot("support-island");
    // The button in this window goes by the thing shown there, not by the running quests.
    Open<ExpeditionUpgradeWindow>(bridge.id);
    Shoot("support-upgrade");
    Tap("supportOfferButton");
    Frames(1.5);
    Shoot("support-window");
    HearAll();

    const OfferPtr offer = game.Get<OffersController>().TryGetOffer(id);
    // Taken before buying. The stock of each item must be zero at first, or the exact amounts
    // expected after the purchase would prove nothing.
    const CashData asked = Here().PriceOf(bridge);
    ASSERT_FALSE(asked.IsEmpty());
    for (const auto& [item, amount] : asked.Items()) EXPECT_EQ(Count(item), 0) << item;
    for (const auto& [item, amount] : asked.Items())
        EXPECT_EQ(game.Get<OffersController>().Reward(*offer).GetItemAmount(item), amount) << item;
    const int energy = Count(ItemIds::ExpeditionEnergy);
    game.Get<PurchasesController>().InitiatePurchase(offer, {"test"});
    Frames(1);
    Tap("buyButton");
    Frames(2);
    for (const auto& [item, amount] : asked.Items()) EXPECT_EQ(Count(item), amount) << item;
    // The energy comes from the configured reward, on top of what the bridge asks for.
    EXPECT_EQ(Count(ItemIds::ExpeditionEnergy), energy + 20);
    EXPECT_EQ(support.For(bridge), "") << "once in an expedition";
}

namespace {

/// Sticks, which two islands have, and energy. He pays some seconds later.
void BuyAndPayLater(IslandPlayer& player, const std::string& offerId) {
    // A copy, so that the reward set below doesn't change the shop's own offer for later
    // purchases.
    auto offer = std::make_shared<Offer>(*player.game.Get<OffersController>().TryGetOffer(offerId));
    offer->DefaultReward = {{"stick", 3}, {ItemIds::ExpeditionEnergy, 20}};
    const Task<bool> buying = player.game.Get<PurchasesController>().InitiatePurchase(offer, {"test"});
    player.Play(1);
    Node& stage = player.game.Get<Scenes>().Stage();
    // The stage is laid out by hand to give the button a place where it can be tapped.
    Layout::Arrange(stage, {0, 0, 1920, 1080});
    ASSERT_TRUE(TapByName(stage, "laterButton"));
    // Long enough for the delayed payment to come through.
    player.Play(10);
}

}

TEST(ExpeditionSupport, KeepsWhatWasPaidForUntilItsIslandIsThere) {
    TemporaryFolder folder;
    {
        IslandPlayer early(folder / "", "");
        // With no island the sticks can't be handed over, and they wait in the save as owed.
        ASSERT_FALSE(early.Main().TheIsland());
        BuyAndPayLater(early, "room_one_bridge_offer_group_all");
        early.Play(1.5);
    }
    // The first visit pays what is owed and strikes it out; the second would show 6 sticks if the
    // entry had stayed.
    for (int visit = 0; visit < 2; ++visit) {
        IslandPlayer player(folder / "");
        EXPECT_EQ(player.Count("stick"), 3) << "once";
        player.Play(1.5);
    }
}

TEST(ExpeditionSupport, BringsEachIslandWhatWasBoughtForItWhereverThePlayerIs) {
    TemporaryFolder folder;
    const std::string forShort = "sandbank_counter_offer_group_all", forMain = "room_one_bridge_offer_group_all";
    {
        IslandPlayer player(folder / "");
        TemporaryExpedition& sandbank = player.game.Get<TemporaryExpedition>();
        // The short expedition runs, but the player is not on its island, so its sticks are held
        // back while the energy is credited at once.
        sandbank.Scheduler().DebugStartEvent("sandbank");
        ASSERT_TRUE(sandbank.TheIsland());
        const int energy = player.Count(ItemIds::ExpeditionEnergy);
        BuyAndPayLater(player, forShort);
        EXPECT_EQ(player.Count(ItemIds::ExpeditionEnergy), energy + 20) << "of use everywhere";
        EXPECT_EQ(player.Count("stick"), 0);
        player.Play(1.5);
    }
    IslandPlayer player(folder / "");
    Expeditions& both = player.game.Get<Expeditions>();
    Scenes& scenes = player.game.Get<Scenes>();
    EXPECT_EQ(player.Count("stick"), 0);
    // Stands in for a trip to the short island: another scene is loaded, given the island's name
    // and announced as loaded, which makes the offers pay what they owe there.
    const auto visit = [&] {
        const Task<Ref<Node>> opening = scenes.Load("Consent", false);
        player.Play(0.3);
        scenes.Find("Consent")->name = both.temporary.SkinId();
        scenes.OnLoaded(both.temporary.SkinId());
    };
    visit();
    EXPECT_EQ(player.Count("stick"), 3);
    // Bought for the main island while standing on the short one, so the count must not move yet.
    BuyAndPayLater(player, forMain);
    EXPECT_EQ(player.Count("stick"), 3);
    scenes.Unload(both.temporary.SkinId());
    // These are the main island's own three, paid on leaving the short one; a common store would
    // show 6.
    EXPECT_EQ(player.Count("stick"), 3) << "those for the bridge";
    visit();
    EXPECT_EQ(player.Count("stick"), 3) << "once";
    scenes.Unload(both.temporary.SkinId());

    BuyAndPayLater(player, forShort);
    // Counted after the purchase, so the difference below is only what the ended island pays.
    const int crystals = player.Count(ItemIds::Crystals);
    // Four days take the event past its end with the second lot of sticks still uncollected.
    player.Pass(4 * 86400);
    both.temporary.Scheduler().ForceRefresh();
    const std::optional<OwedReward> owed = both.temporary.Owed();
    ASSERT_TRUE(owed);
    owed->pay();
    const int worth = player.Count(ItemIds::Crystals) - crystals;
    EXPECT_GT(worth, 0) << "nobody can use sticks on an island that is gone";
    Offer late = *player.game.Get<OffersController>().TryGetOffer(forShort);
    // The same sticks, now paid for after the end, are exchanged at once and must bring as much as
    // those that waited.
    late.PressedReward = {{"stick", 3}};
    EXPECT_EQ(player.game.Get<OffersController>().PaidAtOnce(late).GetCrystals(), worth) << "paid when it was over";
}

}
