#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "events/petshow/PetShowWindows.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "messages/PetShowData.h"
#include "people/pets/Pets.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/OneStart.h"
#include "tests/StartedGame.h"
#include "ui/activities/ActivityGeneratorAggregator.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

/// The next show of the year, for a player who has not come so far; with a race that has begun.
void BeginShow(bool runs) {
    DependenciesOfOptionalFeatures& needed = Inject();
    PetShowController& show = Inject();
    Pets& pets = Inject();
    needed.Prepare();
    show.Start();
    if (!show.Scheduler().IsInitialized()) return;
    if (!runs && show.Sprint()) show.ClearSavedEventsData();
    if (!show.IsActive())
        for (const LiveopsConfigData* event : show.Scheduler().Schedule().GetSchedules(LevelId::MaxValue))
            if (event->EndDateTimeUtc() > Clock::UtcNow()) {
                show.Scheduler().DebugStartEvent(event->id);
                break;
            }
    pets.SetPetReceived("PetCorgi");
    if (runs) show.SelectPet("PetCorgi");
}
const PreparedSample<PetShowEnterWindow> enter("", [] { BeginShow(false); });
const PreparedSample<PetShowMainWindow> race("", [] { BeginShow(true); });
const PreparedSample<PetShowNextSprintWindow> podium("", [] { BeginShow(true); });
const PreparedSample<PetShowEndWindow> end("", [] { BeginShow(true); });
const PreparedSample<PetShowRulesWindow> rules("", [] { BeginShow(false); });

/// Nobody else wants anything in the lobby.
struct QuietLobby {
    QuietLobby() {
        LobbyGenerator::tested = {"ShowPetShowLobbyWidgetAnimationSequence", "PetShowOpenEnterWindowActivity", "PetShowOpenMainWindowActivity",
                                  "PetShowEndSprintActivity", "LevelStarter"};
    }
    ~QuietLobby() { LobbyGenerator::tested.clear(); }
};

/// The third level of the third hotel, on the second day of a show, with a dog. With SHOTS=FOLDER its pictures stay there.
struct PetShow : QuietLobby, StartedGame {
    PetShow() {
        Clock::SetUtcNow(DateTime(2027, 1, 8, 12));
        game.Get<IProgressControllerFacade>()["Core"]->DebugSetLevel({0, 2, 2});
        CloseCalendar();
        game.Get<HotelMapsSaveProvider>().SetFeatureTutorShown();
        game.Get<Pets>().SetUnlocked(true);
        game.Get<Pets>().SetPetReceived("PetCorgi");
        EventManager::Fire(State_AppFocus{true});
    }
    void Play(bool isWon) {
        const LevelId number(0, 2, 2);
        level.LevelId = number.ToString();
        EventManager::Fire(Level_Started{level, number});
        const CashData reward;
        if (isWon) EventManager::Fire(Level_End{.Win = true, .LevelInfo = level, .WinReward = reward});
        else EventManager::Fire(Level_End{.LevelInfo = level});
    }
    int Crystals() { return game.Get<WalletController>().Commons.CurrentCrystals(); }
    void Shoot(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS"))
            for (Vec2 size : {Vec2{1280, 720}, Vec2{1024, 768}})
                Screen(false, int(size.x), int(size.y)).SaveScreenshot(scenes.Stage(), Format("{0}/pets-{1}-{2}.png", folder, name, size.x));
    }
    bool WaitFor(WindowType window, double seconds = 25) {
        for (double last = Clock::RealNow() + seconds; !windows.IsWindowOpenedAndShown(window); Frames(0.25))
            if (Clock::RealNow() > last) return false;
        return true;
    }

    LevelInfo level;
    PetShowController& show = game.Get<PetShowController>();
    WindowManager& windows = game.Get<WindowManager>();
};

}

TEST_F(PetShow, LetsTheChosenPetRunFromRaceToRace) {
    ASSERT_TRUE(WaitFor(WindowType::PetShowEnterWindow));
    Frames(1);
    Shoot("enter");
    EXPECT_TRUE(TapByName(scenes.Stage(), "agreeButton"));
    ASSERT_TRUE(WaitFor(WindowType::PetShowMainWindow));
    Frames(1);
    Shoot("begin");
    windows.HideAllWindows();
    const int before = Crystals();
    for (int i = 0; i < 3; ++i) Play(true);
    Frames(1.5);
    Shoot("tile");
    windows.ShowWindow<PetShowMainWindow>("test");
    Frames(1.6);
    Shoot("run");
    Frames(5);
    windows.HideAllWindows();
    for (int i = 0; i < 2; ++i) Play(true);
    EXPECT_EQ(show.SprintState(), SprintState::Win);
    ASSERT_TRUE(WaitFor(WindowType::PetShowMainWindow));
    Frames(4.5);
    Shoot("finish");
    Frames(3);
    Shoot("present");
    EXPECT_TRUE(TapByName(scenes.Stage(), "getBtn"));
    ASSERT_TRUE(WaitFor(WindowType::PetShowNextSprintWindow));
    Frames(1);
    Shoot("podium");
    EXPECT_GT(Crystals(), before);
}

}
