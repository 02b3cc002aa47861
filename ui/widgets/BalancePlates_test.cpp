/*
 * Follows one coin plate through changes of region, branch and loaded pictures, with two hotels in
 * Core and one in Bonus. Different amounts in each region make the shown number tell which coins
 * were meant.
 */
#include "ui/widgets/BalancePlates.h"
#include "content/ContentFixture.h"
#include "engine/asset/Texts.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Templates.h"
#include "state/progress/TestProgress.h"
#include "ui/items/ActualCoinIconProvider.h"
#include "ui/widgets/BalanceWidgetRetainedStorage.h"
#include <gtest/gtest.h>

using namespace velmora;

TEST(BalanceCoinsWidget, ShowsTheCoinsOfTheRegionThatIsMeant) {
    TestProgress game;
    game.AddHotel("Core", "Harbour", 0, 0);
    game.AddHotel("Core", "Palace", 1, 0);
    game.AddHotel("Bonus", "Island", 0, 0);
    game.services.Single<Texts>();
    game.services.Single<Scenes>();
    game.services.Single<ActualCoinIconProvider>();
    // The plate injects these services, so they must be there before it is made.
    game.services.Single<BalanceWidgetRetainedStorage>();
    TestNetwork network;
    game.services.Single(network).As<INetworkInfoProvider>();
    game.services.Single<Http>();
    game.services.Single<NetworkController>();
    game.services.Single<BundlesController>();
    game.Load();
    // The player has reached region 1 but stands in region 0, so the current region and the newest
    // differ.
    game.Core().DebugSetLevel({1, 0, 0});
    game.Core().SetCurrentLocation(0, 0);
    HotelActualCoinProvider& coins = game.container.Get<HotelActualCoinProvider>();
    coins.Core().ChangeAmount({"Core", 0}, 11);
    coins.Core().ChangeAmount({"Core", 1}, 22);
    coins["Bonus"]->ChangeAmount({"Bonus", 0}, 33);

    auto& plate = Templates::MakeView<BalanceCoinsWidget>(game.container.Get<Scenes>().Kept());
    // Enabling writes the number at once, where a change would count up to it over several frames.
    auto shown = [&] {
        plate.SetActive(false);
        plate.SetActive(true);   // without counting
        return plate.node->FindNode("balanceText")->box.text;
    };
    auto picture = [&] { return plate.node->FindNode("icon")->box.sprite; };
    // The Core amounts include 500 beyond what was added above: 511 for 11 and 522 for 22. Bonus
    // shows just its 33.
    EXPECT_EQ(shown(), "511") << "where the player is";
    EXPECT_EQ(picture(), "pictures/icons/coin");
    plate.UpdateOverrideRegion("Core", -1);
    EXPECT_EQ(shown(), "522") << "the newest";
    EXPECT_EQ(picture(), "pictures/icons/coin") << "its own coin is not here yet";
    game.assets.AddCatalog("coins", R"({"groups": {"CoinsRegion1": []}})");
    Clock::Advance(3);
    Tasks::Update();
    EXPECT_EQ(picture(), "pictures/coins/1") << "the next attempt brings it";
    plate.OverrideRegionFunc(0);
    EXPECT_EQ(shown(), "511");
    EXPECT_EQ(picture(), "pictures/icons/coin");
    game.Progress()["Bonus"]->DebugSetLevel({0, 0, 0});
    // Core was chosen by name earlier; the switch clears that, or the plate would stay at 511.
    game.Progress().SwitchProgressStrategy("Bonus");
    EXPECT_EQ(shown(), "33") << "the branch that is played now";
}
