/*
 * Plays the house from outside, through a HousePlayer whose saves lie in a temporary folder of its
 * own test. Money, points, floors and looks come in through Pay, hours through Pass, and Play runs
 * the frames in which the game answers. The checks then read the wallet, the house and its saved
 * data. Where a second player starts on the same folder, the first one has gone out of scope
 * before, so what it finds must have come from the save.
 */
#include "headquarters/TestHouse.h"
#include "messages/HeadquartersData.h"
#include "messages/HeadquartersDecorData.h"
#include "messages/HeadquartersLocationData.h"
#include "messages/PlayerState.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include <set>

namespace velmora {

/// Nobody brings coins from anywhere else: no wishes, and no board in the attic.
TEST(Headquarters, CanBeFurnishedWholeFromWhatItMakes) {
    TemporaryFolder folder;
    HousePlayer player(folder / "", {0, 3, 20});
    ASSERT_TRUE(player.house.IsActive());
    player.Pay({{ItemIds::Coins, 400000}});
    std::set<std::string> bought;
    const auto lots = player.house.data.shopData.shopItems.size();
    // The bound of 200 days keeps a lot that can never be bought from hanging the test; the count
    // after the loop then fails instead.
    for (int day = 0; bought.size() < lots && day < 200; ++day) {
        // Four rounds a day, each finishing and collecting before the next, so a day's income is
        // four payouts of each generator.
        for (int visit = 0; visit < 4; ++visit)
            for (const DecorData& decor : player.house.data.decors) {
                player.house.ForceComplete(decor);   // some hours later
                player.house.Collect(decor);
            }
        // Presents are taken before the shopping, so a floor they open can already count for the
        // offers of the same day.
        player.house.prestige.ReceiveAllAvailableRewards();
        player.Play(0.2);
        // One look may be sold once: the set refuses an id it already has, and the message names
        // the second sale.
        for (const HQShopItem* lot : player.house.OnOffer())
            if (player.house.TryPurchaseDecor(*lot)) EXPECT_TRUE(bought.insert(player.house.SoldLook(*lot).id).second) << "twice";
    }
    EXPECT_EQ(bought.size(), lots);
    // In the loop the presents come before the purchases, so what the last purchases brought
    // within reach is still to be taken here.
    player.house.prestige.ReceiveAllAvailableRewards();
    for (const DecorData& decor : player.house.data.decors) EXPECT_EQ(player.house.Now(decor).id, decor.states.back().id);
    // With everything bought, whatever the shop still shows must be refused.
    for (const HQShopItem* lot : player.house.OnOffer()) EXPECT_FALSE(player.house.TryPurchaseDecor(*lot));
    EXPECT_TRUE(player.house.prestige.IsFinished());
}

TEST(Headquarters, PaysWhatIsReadyOnceWhateverHappens) {
    TemporaryFolder folder;
    {
        HousePlayer player(folder / "");
        const DecorData& milk = player.Thing("HQ_DecorGen_Milk");
        EXPECT_EQ(player.house.GeneratorState(milk), DecorGeneratorStateType::InProgress);
        EXPECT_TRUE(player.house.Collect(milk).IsEmpty());
        // From the start the clock goes to -30 hours and then to -23.9. It still stands before the
        // launch, yet the generator has to finish, so hours that pass after a setback must count.
        player.Pass(-30);
        player.Pass(6.1);
        EXPECT_EQ(player.house.GeneratorState(milk), DecorGeneratorStateType::Complete) << "the clock was set back by more than a day";
        EXPECT_TRUE(player.house.IsActiveGeneratorNotification());
        player.Pass(-30);
        EXPECT_EQ(player.house.GeneratorState(milk), DecorGeneratorStateType::Complete) << "nobody takes it back";
    }
    // The first player ended with the block above; this one reads the same folder.
    HousePlayer player(folder / "");
    const DecorData& milk = player.Thing("HQ_DecorGen_Milk");
    ASSERT_EQ(player.house.GeneratorState(milk), DecorGeneratorStateType::Complete) << "it waits over a restart";
    // A new look arrives while a payout is waiting. The 20 coins of the old look are paid out
    // first, and then the generator begins again.
    player.Pay({{"HQ_DecorGen_Milk_1", 1}});
    EXPECT_EQ(player.Count(coin), 20) << "paid before it changes";
    EXPECT_EQ(player.house.GeneratorState(milk), DecorGeneratorStateType::InProgress);
    player.Pass(6);
    // The new look makes 28, so with the 20 from before the wallet ends at 48. The empty second
    // collection shows that one payout can't be had twice.
    EXPECT_EQ(player.house.Collect(milk).GetItemAmount(coin), 28);
    EXPECT_TRUE(player.house.Collect(milk).IsEmpty());
    EXPECT_EQ(player.Count(coin), 48);
}

TEST(Headquarters, IsWaitedForByPresents) {
    // The earlier level should give the page a subtitle about the house, the later one, at which
    // HousePlayer starts by default, none.
    for (const auto& [level, says] : {std::pair(LevelId(0, 0, 15), "EventHotel/ForTheHouse"), std::pair(LevelId(0, 1, 6), "")}) {
        TemporaryFolder folder;
        HousePlayer player(folder / "", level);
        std::vector<RewardDisplayingModel> pages(1);
        pages[0].CashData = {{ItemIds::HeadquartersCoin, 60}};
        // All registered customizers run over the page, so the test doesn't depend on which of
        // them sets the subtitle.
        All<IRewardDisplayCustomizer> customizers = Inject();
        for (IRewardDisplayCustomizer& customizer : customizers) customizer.CustomizeRewards(pages);
        EXPECT_EQ(pages[0].SubTitleKey, says);
    }
}

TEST(Headquarters, NeverSetsAThingBack) {
    TemporaryFolder folder;
    HousePlayer player(folder / "");
    const DecorData& sofa = player.Thing("HQ_Decor_Sofa");
    // The second look comes before the first; the late first one must not replace it.
    player.Pay({{"HQ_Decor_Sofa_2", 1}});
    player.Pay({{"HQ_Decor_Sofa_1", 1}});
    EXPECT_EQ(player.house.Now(sofa).id, "HQ_Decor_Sofa_2");

    // A reference into the save itself, so the check further down sees what the payment and the
    // purchase did to it.
    auto& saved = player.house.Saved().decorData.OrNew().states;
    saved["HQ_Decor_Sofa"] = "HQ_Decor_Sofa_9";   // by a newer game
    player.Pay({{"HQ_Decor_Sofa_3", 1}});
    // Plenty of both kinds of coins, so that the refusal is not for want of money.
    player.Pay({{coin, 5000}, {ItemIds::Coins, 50000}});
    EXPECT_FALSE(player.house.TryPurchaseDecor(player.Lot("HQ_Decor_Sofa_3")));
    EXPECT_EQ(saved["HQ_Decor_Sofa"], "HQ_Decor_Sofa_9");

    // Another save stands in place of this one, with a floor more.
    PlayerState other = player.game.Get<IStateProvider>().State();
    // The copied state loses its house data and gets only a second floor and the first sofa.
    other.headquartersData.OrNew() = {};
    other.headquartersData->locationData.OrNew().availableFloors.Add("HQ_Floor2");
    other.headquartersData->decorData.OrNew().states["HQ_Decor_Sofa"] = "HQ_Decor_Sofa_1";
    Task<bool> taken = player.game.Get<GameState>().TakeOver(other);
    // The takeover is a task and needs frames to get through; two seconds give it 20.
    player.Play(2);
    EXPECT_TRUE(player.house.IsOpen("HQ_Room_Library"));
    EXPECT_EQ(player.house.prestige.FloorId(), "HQ_Floor2");
    // The sofa goes back from a later look to the first: the rule against setting back holds for
    // payments, not for a save that replaces this one.
    EXPECT_EQ(player.house.Now(sofa).id, "HQ_Decor_Sofa_1");
}

TEST(Headquarters, SellsOnlyWhatIsOnOfferAndForAllOfItsPrice) {
    TemporaryFolder folder;
    HousePlayer player(folder / "", {0, 3, 20});
    const HQShopItem& umbrellas = player.Lot("HQ_Decor_Umbrellas_1");
    EXPECT_FALSE(player.house.TryPurchaseDecor(umbrellas)) << "40 coins";
    // 15 of the 40 coins are there, so 25 are missing, and only those are exchanged, for 3
    // crystals.
    player.Pay({{coin, 15}, {ItemIds::Crystals, 10}});
    // Counted after the payment, because the player may have had crystals before the 10.
    const int crystals = player.Count(ItemIds::Crystals);
    EXPECT_EQ(player.house.ExchangedPrice(umbrellas)->GetCrystals(), 3) << "for 25 coins";
    EXPECT_TRUE(player.house.TryPurchaseDecor(umbrellas, true));
    // If the second press went through, more than 3 crystals would be gone below.
    EXPECT_FALSE(player.house.TryPurchaseDecor(umbrellas, true)) << "a second press";
    EXPECT_EQ(player.Count(ItemIds::Crystals), crystals - 3);
    EXPECT_EQ(player.Count(coin), 0);

    player.Pay({{coin, 5000}});
    // There are coins enough now, so order alone refuses the sofa: its first look has not been
    // bought yet.
    EXPECT_FALSE(player.house.TryPurchaseDecor(player.Lot("HQ_Decor_Sofa_2"))) << "not the next one";
    EXPECT_FALSE(player.house.TryPurchaseDecor(player.Lot("HQ_Decor_Globe_1"))) << "behind the shutters";

    // Floors and looks can be paid like any item. This opens the way to the third sofa without
    // buying what comes before it.
    player.Pay({{"HQ_Floor2", 1}, {"HQ_Floor3", 1}, {"HQ_Decor_Sofa_2", 1}, {"HQ_MergeEnergy", 1}});
    const HQShopItem& sofa = player.Lot("HQ_Decor_Sofa_3");
    const int hotelCoins = player.Count(ItemIds::Coins), asked = sofa.Price.GetCoins();
    ASSERT_GT(asked, 0);
    // The purse is emptied of hotel coins, so the whole price is missing; no exchange may be
    // offered, nor made on request.
    player.wallet.Debit({{ItemIds::Coins, hotelCoins}}, {"test"});
    EXPECT_FALSE(player.house.ExchangedPrice(sofa));
    EXPECT_FALSE(player.house.TryPurchaseDecor(sofa, true)) << "coins of the hotels can't be had for crystals";
    // Exactly the price is paid in, so nothing may be left after the purchase.
    player.Pay({{ItemIds::Coins, asked}});
    EXPECT_TRUE(player.house.TryPurchaseDecor(sofa));
    EXPECT_EQ(player.Count(ItemIds::Coins), 0);
}

TEST(Headquarters, OpensTheNextFloorWithAllThatWasReached) {
    TemporaryFolder folder;
    HousePlayer player(folder / "");
    // 45 points reach the third mark, but reaching it opens nothing: the floor comes when mark 2
    // is received.
    player.Pay({{compliment, 45}});
    EXPECT_EQ(player.house.prestige.FloorId(), "HQ_Floor1");
    EXPECT_FALSE(player.house.IsOpen("HQ_Room_Library"));
    EXPECT_TRUE(player.house.prestige.Receive(2));
    EXPECT_TRUE(player.house.IsOpen("HQ_Room_Library"));
    EXPECT_EQ(player.Count(coin), 60) << "the first present, which nobody had taken";
    EXPECT_EQ(player.house.Now(player.Thing("HQ_DecorWidget_Trophies")).index, 1);
    // Some frames pass before the floor is asked for, so that the presents can move on to those of
    // the new one.
    player.Play(0.4);
    EXPECT_EQ(player.house.prestige.FloorId(), "HQ_Floor2");
    EXPECT_FALSE(player.house.prestige.HasAvailableRewards());
    // Far more than can be used; the count must stop at the highest target of the house.
    player.Pay({{compliment, 9000}});
    EXPECT_EQ(player.Count(compliment), player.house.data.MaxPrestigeMilestoneTargetPoints());
}

TEST(Headquarters, ForgetsOnlyWhenItIsSwitchedOffAndPaysFirst) {
    TemporaryFolder folder;
    {
        HousePlayer player(folder / "");
        player.house.ForceComplete(player.Thing("HQ_DecorGen_Milk"));
        player.Play(1.5);
    }
    // The order matters, as both starts share the folder. The first finds the house inactive but
    // must keep the launch times and pay nothing; only then may the switched-off one pay the 20
    // coins and forget them. The other way round nothing would be left to keep.
    for (const bool isOff : {false, true}) {
        HousePlayer player(folder / "", {0, 1, 6}, {{"HeadquartersRemoteData", isOff ? R"({"enabled": false})" : ""}});
        EXPECT_FALSE(player.house.IsActive());
        EXPECT_EQ(player.house.Saved().decorData.OrNew().generatorLaunchTimes.empty(), isOff);
        EXPECT_EQ(player.Count(coin), isOff ? 20 : 0);
    }
}

}
