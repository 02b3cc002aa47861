#include "expedition/scene/IslandScene.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

/// Somebody who has just set foot on the island. With SHOTS=FOLDER pictures stay there.
struct IslandVisit : StartedGame {
    IslandVisit() {
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 20});
        CloseCalendar();
        Frames(3);
    }
    void Enter() {
        LoadScene("RoomOne");
        Frames(1);
        game.Get<WindowManager>().HideAllWindows();
        while (const IslandDialog* dialog = Here().story.NextDialog()) Here().story.EndDialog(dialog->Id);
        Frames(1);
    }
    void Shoot(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS")) screen.SaveScreenshot(scenes.Stage(), std::string(folder) + "/" + name + ".png");
    }
    void Tap(std::string_view name) { EXPECT_TRUE(TapByName(scenes.Stage(), name)) << name; }
    Island& Here() { return *game.Get<Expeditions>().InPlay().TheIsland(); }
    const Thing& At(std::uint64_t id) { return *Here().map.Find(id); }

    Screen screen{false, 1600, 900};
};

}

TEST_F(IslandVisit, ShowsHerDigging) {
    ASSERT_TRUE(game.Get<Expeditions>().InPlay().TheIsland());
    Enter();
    Shoot("island-1");
    Tap("bush_2006");
    Frames(2.7);
    Shoot("island-2");
    Frames(0.6);
    Shoot("island-2b");
    Frames(5);
    Shoot("island-3");
    EXPECT_TRUE(Here().IsFinished(At(2006)));
    game.Get<Pointer>().BackKey();
    Frames(1);
    EXPECT_TRUE(hotel) << "back in the hotel";
}

}
