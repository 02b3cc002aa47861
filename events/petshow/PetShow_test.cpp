/*
 * Plays the pet race as a player meets it and checks what the screen, the controller and the
 * wallet say afterwards. The window samples at the top each run BeginShow first, which puts a show
 * into the state their window needs. The PetShow fixture starts one game at a fixed time, with a
 * known level and a corgi, and its tests tap, play levels and wait for windows or texts. The last
 * test needs no scene: it creates several games one after the other over the same folder and fires
 * the level events itself.
 */
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "events/petshow/PetShowWindows.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "level/goals/ObjectivesController.h"
#include "level/session/LevelController.h"
#include "people/pets/Pets.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/LiveEvents.h"
#include "tests/OneStart.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

/// The next show of the year, for a player who has not come so far; with a race that has begun.
void BeginShow(bool runs) {
    PetShowController& show = Inject();
    Pets& pets = Inject();
    pets.SetUnlocked(true);
    pets.SetPetReceived("PetCorgi");
    // Without a show that could begin there is nothing to prepare, and the window is left with the
    // state as it is.
    if (!BeginNext(show)) return;
    // Where a race is there already though none is wanted, the saved data is cleared and the show
    // begun once more.
    if (!runs && show.Sprint()) {
        show.ClearSavedEventsData();
        BeginNext(show);
    }
    if (runs) show.SelectPet("PetCorgi");
}
const PreparedSample<PetShowEnterWindow> enter("", [] { BeginShow(false); });
const PreparedSample<PetShowMainWindow> race("", [] { BeginShow(true); });
const PreparedSample<PetShowNextSprintWindow> podium("", [] { BeginShow(true); });
const PreparedSample<PetShowEndWindow> end("", [] { BeginShow(true); });
const PreparedSample<PetShowRulesWindow> rules("", [] { BeginShow(false); });

/// The third level of the third hotel, on the second day of a show, with a dog. With SHOTS=FOLDER its pictures stay there.
struct PetShow : QuietLobby, StartedGame {
    PetShow()
        : QuietLobby({"ShowPetShowLobbyWidgetAnimationSequence", "PetShowOpenEnterWindowActivity", "PetShowOpenMainWindowActivity",
                      "PetShowEndSprintActivity", "LevelStarter"}) {
        // The clock comes first, so that what follows already happens on the day of the show.
        Clock::SetUtcNow(DateTime(2027, 1, 8, 12));
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 2, 3});
        CloseCalendar();
        game.Get<HotelMapsSaveProvider>().SetFeatureTutorShown();
        game.Get<Pets>().SetUnlocked(true);
        game.Get<Pets>().SetPetReceived("PetCorgi");
        // Comes last, so that whoever listens to it finds the time, the level and the pets already
        // set.
        EventManager::Fire(State_AppFocus{true});
    }
    void Play(bool isWon) { PlayLevel({0, 2, 3}, isWon); }
    int Crystals() { return game.Get<WalletController>().Commons.CurrentCrystals(); }
    void Shoot(const std::string& name) {
        // Without SHOTS in the environment this does nothing. The width is part of the name, so
        // the two sizes do not overwrite each other: "enter" gives pets-enter-1280.png and
        // pets-enter-1024.png.
        if (const char* folder = std::getenv("SHOTS"))
            for (Vec2 size : {Vec2{1280, 720}, Vec2{1024, 768}})
                Screen(false, int(size.x), int(size.y))
                    .SaveScreenshot(scenes.Stage(), Format("{0}/pets-{1}-{2}.png", folder, name, size.x));
    }
    bool WaitFor(WindowType window, double seconds = 25) {
        // The window is looked for before the time is, so one that is already open gives true
        // without a single frame. The limit is measured by RealNow(), while the tests move the
        // clock with SetUtcNow().
        for (double last = Clock::RealNow() + seconds; !windows.IsWindowOpenedAndShown(window); Frames(0.25))
            if (Clock::RealNow() > last) return false;
        return true;
    }

    /// Somewhere on the screen, within some seconds.
    bool IsSaid(std::string_view words) {
        // Looks again every 0.1 seconds, as a text may come late and go again. The whole text must
        // be equal; words inside a longer one do not count.
        for (double last = Clock::RealNow() + 10; Clock::RealNow() < last; Frames(0.1))
            for (const Ref<Text>& text : scenes.Stage().FindAll<Text>(false))
                if (text->GetText() == words) return true;
        return false;
    }

    // Both are set after the bases, so `game` exists by then, but before the constructor's body,
    // so the clock still has its old time here.
    PetShowController& show = game.Get<PetShowController>();
    WindowManager& windows = game.Get<WindowManager>();
};

}

// Follows one race from the choice of the pet to the prize, and then the beginning of the next.
// One win, two and two more make five points for the player, which must bring him to the finish
// with a prize.
TEST_F(PetShow, LetsTheChosenPetRunFromRaceToRace) {
    TapDoor(*this, "pets");
    ASSERT_TRUE(WaitFor(windowType<PetShowEnterWindow>));
    Frames(1);
    Shoot("enter");
    // The enter window is already open when the penguin comes and is chosen, so agreeing has to
    // take the choice of this moment, not that of the window's opening.
    game.Get<Pets>().SetPetReceived("PetPenguin");
    game.Get<Pets>().Choose("PetPenguin", "test");
    EXPECT_TRUE(TapByName(scenes.Stage(), "agreeButton"));
    ASSERT_TRUE(WaitFor(windowType<PetShowMainWindow>));
    EXPECT_EQ(show.RunnerOf(show.Sprint()->Player()).petId, "PetPenguin") << "who has just moved in";
    Frames(1);
    Shoot("begin");
    windows.HideAllWindows();
    // Read before the first win, so the later comparison covers whatever the levels and the prize
    // have paid together.
    const int before = Crystals();
    Play(true);
    EXPECT_TRUE(IsSaid("We were overtaken!"));
    Frames(0.5);
    Shoot("tile");
    for (int i = 0; i < 2; ++i) Play(true);
    windows.ShowWindow<PetShowMainWindow>("test");
    Frames(1.6);
    Shoot("run");
    Frames(5);
    windows.HideAllWindows();
    for (int i = 0; i < 2; ++i) Play(true);
    EXPECT_EQ(show.SprintState(), SprintState::Win);
    ASSERT_TRUE(WaitFor(windowType<PetShowMainWindow>));
    Frames(4.5);
    Shoot("finish");
    Frames(3);
    Shoot("present");
    EXPECT_TRUE(TapByName(scenes.Stage(), "getBtn"));
    Frames(3);
    EXPECT_TRUE(TapByName(scenes.Stage(), "petShowButton")) << "the tile tells how it goes on";
    ASSERT_TRUE(WaitFor(windowType<PetShowNextSprintWindow>));
    Frames(1);
    Shoot("podium");
    EXPECT_GT(Crystals(), before);
    windows.HideAllWindows();
    // This win begins the next race but is not counted in it: after one more the player stands at
    // 1, not at 2.
    Play(true);
    ASSERT_EQ(show.SprintState(), SprintState::InProcess) << "that level has begun the next race";
    Play(true);
    EXPECT_EQ(show.Sprint()->Player().level, 1);
    // A pet can still be chosen here, and the cat is taken. The corgi is refused after that
    // although the player has owned it since the fixture was built, so it is the running race that
    // forbids it.
    game.Get<Pets>().SetPetReceived("PetCat");
    EXPECT_TRUE(show.SelectPet("PetCat")) << "he has not seen that race yet";
    EXPECT_EQ(show.RunnerOf(show.Sprint()->Player()).petId, "PetCat");
    EXPECT_FALSE(show.SelectPet("PetCorgi")) << "now it runs";
    game.Get<Pets>().SetUnlocked(false);
    EXPECT_FALSE(show.IsActive()) << "nobody races pets that are not there";
}

// The time runs out while the player has one point and no prize. The end window must come by
// itself, and agreeing to it must leave the show inactive.
TEST_F(PetShow, EndsInTheMiddleOfARaceAndTellsSo) {
    ASSERT_TRUE(show.SelectPet("PetCorgi"));
    windows.HideAllWindows();
    Play(true);
    Clock::SetUtcNow(DateTime(2027, 1, 11, 1));
    // At most 100 steps of 0.25 seconds, 25 in all. The main window is checked in each of them; if
    // the end window never comes, the tap on its button below fails.
    for (int i = 0; i < 100 && !windows.IsWindowOpenedAndShown<PetShowEndWindow>(); ++i, Frames(0.25))
        ASSERT_FALSE(windows.IsWindowOpened<PetShowMainWindow>()) << "nobody gets the prizes there";
    Frames(1);
    Shoot("end");
    EXPECT_TRUE(TapByName(scenes.Stage(), "agreeButton"));
    Frames(2);
    EXPECT_FALSE(show.IsActive());
}

// Here the main window is already open when the show ends. After the focus event its play button
// must not be there to tap, and the end window has to follow.
TEST_F(PetShow, LeadsToNoLevelThatWouldComeTooLate) {
    ASSERT_TRUE(show.SelectPet("PetCorgi"));
    windows.HideAllWindows();
    windows.ShowWindow<PetShowMainWindow>("test");
    Frames(2);
    Clock::SetUtcNow(DateTime(2027, 1, 11, 1));
    EventManager::Fire(State_AppFocus{true});
    EXPECT_FALSE(TapByName(scenes.Stage(), "playButton"));
    EXPECT_TRUE(WaitFor(windowType<PetShowEndWindow>));
}

TEST_F(PetShow, TellsWhoGivesUpWhoWouldRunOn) {
    ASSERT_TRUE(show.SelectPet("PetCorgi"));
    LoadScene("Alpenglow");
    windows.HideAllWindows();
    // The level must really be running before its time objective can be ended, so frames pass
    // until it does.
    hotel->StartLevel();
    while (!LevelController::IsPlayingToGame()) Frames(1);
    game.Get<ObjectivesController>().TimeObjective.EndNow();
    Frames(1);
    windows.HideAllWindows();   // the one that tells why
    Frames(3);
    EXPECT_TRUE(TapByName(scenes.Stage(), "HideButton"));
    EXPECT_TRUE(IsSaid("Your pet would love to take its next step!"));
    Frames(1);
    Shoot("second-chance");
}

// Each OneStart in a scope of its own is one start of the game, and the next one reads what the
// one before has saved. So the test sees what lasts from start to start: the race, the time spent
// away and what has been paid.
TEST(PetShowAcrossStarts, OpponentsGoOnMeanwhileAndPrizesArePaidOnce) {
    // Declared first and therefore destroyed last, after every game that uses it.
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    Clock::SetUtcNow(DateTime(2027, 1, 8, 12));
    const LevelInfo level{.LevelId = "0-2-002"};
    const CashData reward;
    // A won level without a scene. The events go to whichever game is alive, so one lambda serves
    // all the starts.
    const auto win = [&] {
        EventManager::Fire(Level_Started{level, LevelId(0, 2, 2)});
        EventManager::Fire(Level_End{.Win = true, .LevelInfo = level, .WinReward = reward});
    };
    const auto places = [](OneStart& game) {
        std::string levels;
        // Racers() gives a reference into the race, so the race is kept in a variable while the
        // loop runs.
        const std::optional<Race> race = game.Get<PetShowController>().Sprint();
        for (const Racer& racer : race->Racers()) levels += Format("{0} ", racer.level);
        return levels;
    };
    {
        OneStart game;
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 2, 3});
        game.Get<Pets>().SetUnlocked(true);
        EventManager::Fire(State_AppFocus{true});
        PetShowController& show = game.Get<PetShowController>();
        EXPECT_FALSE(show.SelectPet("PetCat")) << "that isn't his";
        game.Get<Pets>().SetPetReceived("PetCat");
        ASSERT_TRUE(show.SelectPet("PetCat"));
        win();
        // The player comes first, then the opponents in their saved order: he has 1 point, the
        // first opponent 2, the others 1 each.
        EXPECT_EQ(places(game), "1 2 1 1 1 ");
        EventManager::Fire(State_AppPause{true});
    }
    // Thirteen hours later. Race::Away counts whole intervals, so that time is worth one point to
    // an opponent whose interval is longer than 6.5 and at most 13 hours.
    Clock::SetUtcNow(DateTime(2027, 1, 9, 1));
    int crystals = 0;
    {
        OneStart game;
        EXPECT_EQ(places(game), "1 2 2 1 1 ") << "one of them runs at night";
        // With the win of the first start these make five.
        for (int i = 0; i < 4; ++i) win();
        EXPECT_EQ(game.Get<PetShowController>().SprintState(), SprintState::Win);
        crystals = game.Crystals();
    }
    Clock::SetUtcNow(DateTime(2027, 1, 11, 12));   // the show ended meanwhile
    // The first start completes the sprint and the event, the second the event once more. Both
    // must end with the same 3 crystals on top, so the second has paid nothing.
    for (int start = 0; start < 2; ++start) {
        OneStart game;
        PetShowController& show = game.Get<PetShowController>();
        if (start == 0) show.CompleteSprint();
        show.CompleteEvent();
        EXPECT_EQ(game.Crystals(), crystals + 3);
    }
    // By now another show is on: the old entry must not count for it, and a sprint can begin.
    Clock::SetUtcNow(DateTime(2027, 2, 5));
    OneStart game;
    EXPECT_FALSE(game.Get<PetShowController>().HasEntered());
    EXPECT_TRUE(game.Get<PetShowController>().CanStartNextSprint());
}

}
