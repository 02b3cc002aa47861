/*
 * Checks how hotels change over to a balance with a coin of their own, and how a balance is chosen
 * by its version. The fixture first builds a player with progress in two hotels and adds a balance
 * named Soft to each hotel; Start then puts the remote settings in place and creates the
 * migration, which acts on that state. So the progress has to be complete before Start, and a test
 * calls Start before it looks at balances, coins or the lobby step.
 */
#include "engine/ui/Pointer.h"
#include "hotels/coins/HotelsSoftMigrationFacade.h"
#include "hotels/map/LocSwitchWindow.h"
#include "level/goals/ObjectivesRewardController.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsConfigVersionSaveProvider.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "state/wallet/WalletController.h"
#include "tests/LobbySteps.h"
#include "tests/StartedGame.h"
#include "ui/activities/LobbyStep.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

/// The player of an older game is in the first hotel, and has been in the second. Both have got a coin of their own.
struct HotelsSoftMigration : StartedGame {
    // Soft is a changed copy of the balance in use, so the two differ just in the unique coin and
    // the version. The second hotel is set to level 3 before the player is moved back to the
    // first; this leaves progress in both. The region coins are counted last, while no migration
    // has touched them.
    HotelsSoftMigration() {
        Frames(0.3);
        for (const auto& [name, hotel] : hotels["Core"]->GetAllInfos()) {
            LocationBalanceInfo soft = hotel->Balance();
            soft.Main.UniqueCoin = true;
            soft.Version = 2;
            hotel->BalanceDictionary["Soft"] = soft;
        }
        core.DebugSetLevel({0, 1, 3});
        core.SetCurrentLocation(0, 0);
        had = game.Get<WalletController>().GetItemCount(ItemIds::GetRegionCoinId(0));
    }
    // The values must be there before the facade is created, for it reads them while starting; the
    // frames after it let the answers arrive. Without a second argument the version setting is an
    // empty text.
    void Start(std::string setting, std::string versions = "") {
        settings.values = {{"HotelsSoftMigrationRemoteData", setting}, {"HotelConfigVersionMigrationData", versions}};
        doubles.Single(settings).As<IRemoteSettingsProvider>();
        doubles.Single<HotelsSoftMigrationFacade>();
        migration = &doubles.Get<HotelsSoftMigrationFacade>();
        Frames(0.3);
    }
    std::string BalanceOf(std::string_view hotel) { return hotels["Core"]->GetLocationInfo(hotel)->CurrentBalanceId; }
    int OwnCoins(const std::string& hotel) { return game.Get<HotelActualCoinProvider>().Core().GetHotelCoins(hotel); }

    // Declared before doubles, which refers to it, so it is destroyed after the container.
    struct Settings : RemoteSettingsProvider {
        Task<std::string> GetStringAsync(std::string key) override { co_return values.Get(key); }
        OrderedMap<std::string, std::string> values;
    } settings;
    Container doubles;
    Ref<HotelsSoftMigrationFacade> migration;
    HotelLocationInfosFacade& hotels = game.Get<HotelLocationInfosFacade>();
    ProgressStrategy& core = *game.Get<ProgressControllerFacade>()["Core"];
    ActivityBlocker alone{"test"};
    int had = 0;
};

TEST_F(HotelsSoftMigration, CompletesTheHotelWhereThePlayerIsAndPaysOnce) {
    Start(R"({"enabled": true})");
    // Three names in one text: the first two hotels have changed, and Alpenglow, where the player
    // has not been, keeps Default.
    EXPECT_EQ(BalanceOf("OldNewYork") + BalanceOf("Regrata") + BalanceOf("Alpenglow"), "SoftSoftDefault");
    EXPECT_GT(had, 0);
    // The old region coins become Regrata's own coins one for one, while the hotel he is in gets a
    // compensation instead.
    EXPECT_EQ(OwnCoins("Regrata"), had);
    EXPECT_TRUE(migration->IsHotelHasCompensation("OldNewYork"));
    EXPECT_FALSE(migration->IsHotelHasCompensation("Regrata")) << "he is not there";
    const int crystals = game.Get<WalletController>().GetItemCount(ItemIds::Crystals);
    LobbyStep& step = FindStep("HotelsSoftMigrationConverterActivity");
    ASSERT_TRUE(step.IsWanted());
    Task<> showing = step.Show();
    Frames(1.5);
    // Pressed three times without looking whether the button is still there. The crystals below
    // must grow by one reward all the same.
    for (int press = 0; press < 3; ++press) TapByName(scenes.Stage(), "gainRewardButton");
    Frames(3);
    EXPECT_TRUE(game.Get<WindowManager>().CurrentWindow<LocSwitchWindow>()) << "and on he goes";
    EXPECT_FALSE(step.IsWanted());
    EXPECT_EQ(game.Get<WalletController>().GetItemCount(ItemIds::Crystals), crystals + migration->GetReward().GetCrystals());
    EXPECT_TRUE(core.IsCurrentChapterCycled());
    EXPECT_EQ(core.GetLocationLevel(0, 1), 3) << "what he has reached elsewhere stays";
}

TEST_F(HotelsSoftMigration, MayLetHimEndTheHotelFirst) {
    Start(R"({"enabled": true, "soft": true})");
    // With soft set, the unfinished first hotel stays as it is and needs no compensation; the
    // second changes as before.
    EXPECT_EQ(BalanceOf("OldNewYork") + BalanceOf("Regrata"), "DefaultSoft");
    EXPECT_FALSE(migration->IsHotelHasCompensation("OldNewYork"));
}

TEST_F(HotelsSoftMigration, GivesAHotelTheBalanceThatIsAskedForByItsVersion) {
    // The first entry keeps the current balance, yet its version is recorded and its lesson counts
    // as passed. The other two, a version that is no number and a hotel that does not exist, must
    // change nothing.
    Start(R"({"enabled": true, "soft": true})", R"([
        {"hotelId": "OldNewYork", "balanceId": "Soft", "version": "2", "compare": ">", "skipTutor": true, "tryKeepCurrentBalance": true},
        {"hotelId": "Alpenglow", "balanceId": "Soft", "version": "two", "compare": ">"},
        {"hotelId": "Atlantis", "balanceId": "Soft", "version": "2", "compare": ">"}])");
    EXPECT_EQ(BalanceOf("OldNewYork"), "Default");
    EXPECT_TRUE(game.Get<ObjectivesRewardController>().IsObjectiveTutorPassed(ObjectiveType::Smile)) << "its levels teach him that";
    EXPECT_EQ(game.Get<HotelsConfigVersionSaveProvider>().GetHotelConfigVersion("OldNewYork", "Soft"), 2);
    EXPECT_EQ(BalanceOf("Alpenglow"), "Default");

    // The setting's version stands on the left and the recorded one on the right: 2 > 1 holds, 2 >
    // 2 does not. Equality allows a small difference, as 2.00001 against 2 shows. An unknown
    // operator such as != or a version with letters behind it is never meant, even where the
    // numbers would fit.
    struct {
        const char *version, *compare;
        double recorded;
        bool isMeant;
    } cases[] = {{"2", ">", 1, true},        {"2", ">", 2, false}, {"2", ">=", 2, true},  {"2", "<=", 1, false},
                 {"2.00001", "==", 2, true}, {"1", "<", 2, true},  {"2", "!=", 1, false}, {"2x", ">", 1, false}};
    for (const auto& each : cases)
        EXPECT_EQ(RemoteHotelsConfigVersionMigration({.version = each.version, .compare = each.compare}).IsMeant(each.recorded),
                  each.isMeant)
            << each.version << each.compare << each.recorded;
}

}
