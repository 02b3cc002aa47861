#include "ui/widgets/BalancePlates.h"
#include "engine/asset/Texts.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Templates.h"
#include "state/progress/TestProgress.h"
#include <gtest/gtest.h>

using namespace velmora;

TEST(BalanceCoinsWidget, ShowsTheCoinsOfTheRegionThatIsMeant) {
    TestProgress game;
    game.AddHotel("Core", "Harbour", 0, 0);
    game.AddHotel("Core", "Palace", 1, 0);
    game.AddHotel("Bonus", "Island", 0, 0);
    game.services.Single<Texts>();
    game.services.Single<Scenes>();
    game.Load();
    game.Core().DebugSetLevel({1, 0, 0});
    game.Core().SetCurrentLocation(0, 0);
    HotelActualCoinProvider& coins = game.container.Get<HotelActualCoinProvider>();
    coins.Core().ChangeCoinsAmount(0, 11, false);
    coins.Core().ChangeCoinsAmount(1, 22, false);
    coins["Bonus"]->ChangeCoinsAmount(0, 33, false);

    auto& plate = Templates::MakeView<BalanceCoinsWidget>(game.container.Get<Scenes>().Kept());
    auto shown = [&] {
        plate.SetActive(false);
        plate.SetActive(true);   // without counting
        return plate.node->FindNode("balanceText")->box.text;
    };
    EXPECT_EQ(shown(), "511") << "where the player is";
    plate.UpdateOverrideRegion("Core", -1);
    EXPECT_EQ(shown(), "522") << "the newest";
    plate.OverrideRegionFunc(0);
    EXPECT_EQ(shown(), "511");
    game.Progress()["Bonus"]->SetUnlockState(true);
    game.Progress().SwitchProgressStrategy("Bonus");
    EXPECT_EQ(shown(), "33") << "the branch that is played now";
}
