#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "expedition/Expedition.h"
#include "expedition/ExpeditionCoreEnergy.h"
#include "expedition/Island.h"
#include "expedition/lobby/ExpeditionReturnHotelCommand.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "level/windows/WinWindow.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/LiveEvents.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class PlayWindow;
class RetryLevelWindow;

namespace {

/// Somebody who has been on the first island, and is back in the lobby of his second hotel. With SHOTS=FOLDER pictures stay there.
struct ExpeditionLobby : QuietLobby, StartedGame {
    ExpeditionLobby() : QuietLobby({"ShowExpeditionEnergyAddedAnimation", "LevelStarter"}) {
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 20});
        game.Get<HotelMapsSaveProvider>().SetFeatureTutorShown();
        CloseCalendar();
        EXPECT_TRUE(BeginNext(expeditions.main));
        expeditions.main.SetFlag(ExpeditionCoreEnergy::SceneViewedFlag);
        Frames(2);
    }
    int Count(std::string_view item) { return game.Get<WalletController>().GetItemCount(item); }
    void Tap(std::string_view button) {
        EXPECT_TRUE(TapByName(scenes.Stage(), button)) << button;
        Frames(1);
    }
    void Shoot(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS")) screen.SaveScreenshot(scenes.Stage(), std::string(folder) + "/" + name + ".png");
    }

    Expeditions& expeditions = game.Get<Expeditions>();
    ExpeditionCoreEnergy& energy = game.Get<ExpeditionCoreEnergy>();
    WindowManager& windows = game.Get<WindowManager>();
    Screen screen{false, 1280, 720};
};

}

TEST_F(ExpeditionLobby, CountsWhatWonLevelsBring) {
    Shoot("tile");
    PlayLevel({0, 1, 20}, true);
    EXPECT_EQ(energy.NewAmount(), 3);
    Frames(0.9);
    Shoot("energy");
    Frames(2);
    EXPECT_EQ(energy.NewAmount(), 0);
    windows.ShowWindow<WinWindow>("test", OrderedMap<ObjectiveType, int>(), LevelInfo{.LevelId = "0-1-020"});
    Frames(3);
    Shoot("win");
    Tap("continueButton");
    windows.ShowWindow(windowType<PlayWindow>, "test");
    Frames(4);
    Shoot("play");
}

TEST_F(ExpeditionLobby, LeadsToTheIslandAndBackToThePlayButton) {
    Tap("expeditionButton");
    Frames(3);
    ASSERT_TRUE(scenes.Find("RoomOne"));
    Shoot("island");
    game.Get<ExpeditionReturnHotelCommand>().Execute();
    game.Get<ExpeditionReturnHotelCommand>().GoHome();   // he is on his way already
    Frames(5);
    EXPECT_FALSE(scenes.Find("RoomOne"));
    EXPECT_TRUE(windows.IsWindowOpened<PlayWindow>());
}

}
