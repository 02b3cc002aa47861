/*
 * Tests an expedition from its start to its end: crystal prices, energy that comes back with time,
 * the reward owed at the end, a missing or disabled setting, two islands side by side, a clock set
 * wrong and energy for won levels. Each test has a folder of its own, and some open a second
 * IslandPlayer on it to see what was saved. Time is moved by Pass or by setting the Clock, and
 * where the schedule matters ForceRefresh follows, so that the expedition takes note of the new
 * time.
 */
#include "engine/object/Scenes.h"
#include "expedition/ExpeditionCoreEnergy.h"
#include "expedition/TestIsland.h"
#include "tests/LiveEvents.h"

namespace velmora {

TEST(Expedition, SellsOnlyWhatIsLackingAndNothingForNothing) {
    TemporaryFolder folder;
    IslandPlayer player(folder / "");
    ExpeditionStock& stock = player.game.Get<ExpeditionStock>();
    // With 3 grass in stock, 13 lacks 10 and costs 2 crystals, and 10 ropes cost 11, which makes
    // 13 for both. Energy and the key have no crystal price, so the last two cases give nothing,
    // although the grass alone could be bought.
    player.Pay({{"grass", 3}});
    const struct {
        CashData price;
        std::optional<int> crystals;
    } cases[] = {
        {{{"grass", 3}}, 0},
        {{{"grass", 4}}, 1},   // a fifth of a crystal
        {{{"grass", 13}}, 2},
        {{{"rope", 10}}, 11},   // by what it is made of
        {{{"grass", 13}, {"rope", 10}}, 13},
        {{{ItemIds::ExpeditionEnergy, 26}}, {}},
        {{{"grass", 13}, {"key", 1}}, {}},
    };
    for (const auto& [price, crystals] : cases) EXPECT_EQ(stock.CrystalsFor(price), crystals) << ToJson(price);

    player.wallet.Debit({{ItemIds::Crystals, player.Count(ItemIds::Crystals)}}, {"test"});
    player.Pay({{ItemIds::Crystals, 12}});
    // A purchase that fails must leave the stock as it was, hence the 3 grass afterwards.
    EXPECT_FALSE(stock.Buy(cases[4].price)) << "one crystal short";
    EXPECT_EQ(player.Count("grass"), 3);
    player.Pay({{ItemIds::Crystals, 1}});
    EXPECT_TRUE(stock.Buy(cases[4].price));
    EXPECT_EQ(player.Count(ItemIds::Crystals), 0);
    // Eleven ropes fail and ten succeed, so exactly the lacking amount was bought. The failed
    // debit must not take the grass either, or the next one would fail.
    EXPECT_FALSE(player.wallet.Debit({{"grass", 13}, {"rope", 11}}, {"test"}));
    EXPECT_TRUE(player.wallet.Debit({{"grass", 13}, {"rope", 10}}, {"test"}));
    EXPECT_EQ(player.Count("rope"), 0);
}

TEST(Expedition, GivesEnergyBackSlowlyAlsoWhileTheGameIsClosed) {
    TemporaryFolder folder;
    {
        IslandPlayer player(folder / "");
        EXPECT_EQ(player.Count(ItemIds::ExpeditionEnergy), 25) << "a new island begins with its own amount";
        player.Pay({{ItemIds::ExpeditionEnergy, 35}});
        player.Pass(100000);
        EXPECT_EQ(player.Count(ItemIds::ExpeditionEnergy), 60) << "what is too much stays";
        // 60 - 13 leaves 47, below the amount up to which energy grows. One and a half periods of
        // 10800 seconds give 1 and leave half a period running.
        player.wallet.Debit({{ItemIds::ExpeditionEnergy, 13}}, {"test"});
        player.Pass(10800 * 1.5);
        EXPECT_EQ(player.Count(ItemIds::ExpeditionEnergy), 48);
        player.Play(1.5);
    }
    // The 5400 seconds left over and these 7200 make 12600, more than one period, so one more has
    // come: 49. Without the saved remainder it would still be 48.
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromHours(2));
    IslandPlayer player(folder / "");
    EXPECT_EQ(player.Count(ItemIds::ExpeditionEnergy), 49);
    // The clock goes back far behind the last time noted. One full period from there must still
    // give energy, and at 50 nothing more is awaited.
    player.Pass(-1e6);
    player.Pass(10801);
    EXPECT_EQ(player.Count(ItemIds::ExpeditionEnergy), 50) << "the clock was ahead";
    EXPECT_EQ(player.game.Get<ExpeditionEnergy>().UntilNext(), TimeSpan());
}

TEST(Expedition, PaysAtItsEndWhatNobodyHasTaken) {
    TemporaryFolder folder;
    IslandPlayer player(folder / "");
    const int crystals = player.Count(ItemIds::Crystals);
    player.Pay({{"grass", 200}, {"stick", 200}});   // tasks of 26 points
    EXPECT_EQ(player.Here().presents.Score(), 0);
    // Ten seconds past the 14 days of the event. The reward is owed first, and the crystals come
    // only when pay is called.
    player.Pass(14 * 86400 + 10);
    player.Main().Scheduler().ForceRefresh();
    const std::optional<OwedReward> owed = player.Main().Owed();
    ASSERT_TRUE(owed);
    EXPECT_EQ(player.Count(ItemIds::Crystals), crystals);
    owed->pay();
    EXPECT_EQ(player.Count(ItemIds::Crystals), crystals + 3);
    EXPECT_FALSE(player.Main().IsActive());
    EXPECT_FALSE(player.Main().TheIsland());
    player.Pass(100 * 86400);
    player.Main().Scheduler().ForceRefresh();
    EXPECT_NE(player.Main().EventId(), "room_one") << "nobody goes to the same island twice";
}

TEST(Expedition, SleepsWithoutItsSettingAndForgetsOnlyWhenItIsSwitchedOff) {
    TemporaryFolder folder;
    {
        IslandPlayer player(folder / "");
        player.Pay({{"grass", 200}, {"stick", 200}});
        player.Play(1.5);
    }
    // The order matters: the first round, without a setting, must leave the progress in place for
    // the second, which switches the event off and pays it out.
    for (const bool isOff : {false, true}) {
        IslandPlayer player(folder / "", isOff ? R"({"enabled": false})" : "");
        EXPECT_FALSE(player.Main().IsActive());
        EXPECT_EQ(bool(player.Main().Save().Current), !isOff);
        // Takes the crystals away and plays on so that this is saved; the next round then starts
        // from 0 and the 3 it finds can only be the reward.
        if (!isOff) player.wallet.Debit({{ItemIds::Crystals, player.Count(ItemIds::Crystals)}}, {"test"}), player.Play(1.5);
        else EXPECT_EQ(player.Count(ItemIds::Crystals), 3) << "what he had reached";
    }
}

TEST(Expedition, KeepsApartWhatIsFoundOnTwoIslands) {
    TemporaryFolder folder;
    SecondIsland second;
    IslandPlayer player(folder / "");
    const Expeditions& expeditions = player.game.Get<Expeditions>();
    ASSERT_TRUE(expeditions.temporary.TheIsland());
    player.Pay({{"stick", 5}});
    player.Main().SetFlag("TutorialQuestStart");

    Scenes& scenes = player.game.Get<Scenes>();
    const Task<Ref<Node>> opening = scenes.Load("Consent", false);
    player.Play(0.3);
    // The island in play follows from the scene that is open. A small scene renamed to the
    // island's skin stands for it, and unloading it leads back to the main island.
    scenes.Find("Consent")->name = expeditions.temporary.SkinId();
    EXPECT_EQ(&expeditions.InPlay(), &expeditions.temporary);
    EXPECT_EQ(player.Count("stick"), 0);
    EXPECT_EQ(player.Count(ItemIds::ExpeditionEnergy), 25) << "the energy is the same";
    EXPECT_FALSE(expeditions.InPlay().GetFlag("TutorialQuestStart"));
    player.Pay({{"stick", 2}});
    scenes.Unload(expeditions.temporary.SkinId());
    EXPECT_EQ(player.Count("stick"), 5);
    const auto found =
        expeditions.main.Current().quests->totalReceivedResources.Find([](auto& row) { return row.locationResource == "stick"; });
    // The 2 sticks found on the other island must not be added to the main island's total.
    EXPECT_EQ(found->amount, 5);
}

TEST(Expedition, GoesOnAfterTheClockWasWrong) {
    TemporaryFolder folder;
    SecondIsland second;
    IslandPlayer player(folder / "");
    TemporaryExpedition& expedition = player.game.Get<TemporaryExpedition>();
    // The first refresh notes the new time, then an event that is over is finished, and the second
    // refresh shows whether another one begins.
    const auto pass = [&](int days) {
        player.Pass(days * 86400);
        expedition.Scheduler().ForceRefresh();
        if (expedition.IsActive() && expedition.IsTimeOver()) expedition.NotifyCanFinishEvent();
        expedition.Scheduler().ForceRefresh();   // the next one would begin
        return expedition.IsActive();
    };
    expedition.SetFlag(Expedition::SceneViewedFlag);
    ASSERT_TRUE(pass(4));
    EXPECT_FALSE(pass(30));
    expedition.SetFlag(Expedition::OverToldFlag);
    const int energy = player.Count(ItemIds::ExpeditionEnergy);
    // Back at day 4 of 14 the same event goes on, with 10 days left. It must not count as a new
    // island, which would set the energy anew.
    EXPECT_TRUE(pass(-30));
    EXPECT_TRUE(expedition.HasTakenPart());
    EXPECT_EQ(player.Count(ItemIds::ExpeditionEnergy), energy) << "only a new island begins with its own amount";
    EXPECT_NEAR(expedition.EventEndTimeSpan().TotalDays(), 10, 0.01);
    EXPECT_FALSE(pass(11)) << "this time it is over";
    // The flag set at the false end must be gone, or the real end would go untold.
    EXPECT_FALSE(expedition.GetFlag(Expedition::OverToldFlag)) << "he hears of it, too";
    EXPECT_FALSE(pass(1));
}

TEST(Expedition, GetsEnergyFromWonLevelsOnceItWasSeen) {
    TemporaryFolder folder;
    IslandPlayer player(folder / "");
    ProgressStrategy& hotels = *player.game.Get<ProgressControllerFacade>()["Core"];
    const auto energyOf = [&](bool isWon) {
        const int before = player.Count(ItemIds::ExpeditionEnergy);
        PlayLevel({0, 1, 20}, isWon);
        return player.Count(ItemIds::ExpeditionEnergy) - before;
    };
    ExpeditionCoreEnergy& energy = player.game.Get<ExpeditionCoreEnergy>();
    // The same won level gives nothing before the island was seen and 3 afterwards.
    EXPECT_EQ(energyOf(true), 0);
    player.Main().SetFlag(Expedition::SceneViewedFlag);
    EXPECT_EQ(energyOf(true), 3);
    EXPECT_EQ(energyOf(false), 0);
    // A lost level pays nothing but leaves the amount it would have brought. In an older hotel the
    // amount itself is 0.
    EXPECT_EQ(energy.LevelAmount(), 3) << "this was lost";
    hotels.SetCurrentLocation(0, 0);
    EXPECT_EQ(energyOf(true), 0) << "an older hotel";
    EXPECT_EQ(energy.LevelAmount(), 0);
}

}
