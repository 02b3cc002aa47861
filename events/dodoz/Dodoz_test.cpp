#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "events/dodoz/DodozRoom.h"
#include "events/dodoz/DodozWindows.h"
#include "messages/DodozState.h"
#include "people/pets/Pets.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/LiveEvents.h"
#include "tests/StartedGame.h"
#include "ui/windows/TournamentInfoWindow.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

const PreparedSample<DodozStartWindow> awake("", [] { BeginNext(static_cast<DodozController&>(Inject())); });
const PreparedSample<DodozMultInfoWindow> multiplier("", [] { BeginNext(static_cast<DodozController&>(Inject())); });
const WindowSample<DodozEndWindow> won("won", DodozController::Exchange{37, 370, true, "dodozui"}),
    lost("lost", DodozController::Exchange{5, 50, false, "dodozui"});
const WindowSample<TournamentInfoWindow> rules("dodoz", TournamentInfoWindowTypes::Dodoz);

/// On Otto's second day. With SHOTS=FOLDER its pictures stay there.
struct Dodoz : QuietLobby, StartedGame {
    Dodoz() : QuietLobby({"ShowDodozEndEvent", "ShowDodozPlayTutorial", "LevelStarter"}) {
        Clock::SetUtcNow(DateTime(2027, 1, 1, 12));
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 2});
        CloseCalendar();
        EventManager::Fire(State_AppFocus{true});
        Frames(1);
    }
    void Shoot(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS"))
            Screen(false, 1280, 720).SaveScreenshot(scenes.Stage(), Format("{0}/otto-{1}.png", folder, name));
    }
    void Tap(const std::string& name) { EXPECT_TRUE(TapByName(scenes.Stage(), name)) << name; }
    DodozController& dodoz = game.Get<DodozController>();
    WalletController& wallet = game.Get<WalletController>();
};

}

TEST_F(Dodoz, Look) {
    ASSERT_TRUE(dodoz.IsRunning());
    Shoot("lobby");
    LoadScene("DodozRoom");
    Frames(1);
    for (int step = 0; step < 24 && dodoz.Current().isTutorMapNeedShow; ++step) {
        Shoot(Format("t-{0}", step));
        for (const char* next : {"hole", "tutor"}) if (TapByName(scenes.Stage(), next)) break;
        Frames(1.5);
    }
    Shoot("t-end");
    for (const char* next : {"hole", "tutor"}) if (TapByName(scenes.Stage(), next)) break;
    Frames(3);
    Shoot("back");
    Frames(1);
    Shoot("back2");
}

}
