/*
 * Plays the race through the real windows and controllers of a started game, and prepares samples
 * of its windows. The fixture tests share one running game: they win levels or move racers
 * directly, then wait for the windows that follow and tap their buttons. The tests across starts
 * instead create several games one after the other over the same folder, so that each one loads
 * what the one before has saved. The clock is set by hand throughout, and has to be set before the
 * event or the start that is meant to notice it.
 */
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "events/treasurerace/TreasureRaceWindows.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "level/windows/PlayWindow.h"
#include "messages/PlayerData.h"
#include "messages/PlayerState.h"
#include "messages/SprintData.h"
#include "messages/TreasureRaceData.h"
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

// Brings the race into a running sprint for the window samples below. If BeginNext returns false,
// no sprint is started and the saved flag stays as it was.
void Embark() {
    TreasureRaceController& race = Inject();
    if (!BeginNext(race)) return;
    race.StartNextSprint();
    TreasureRacePersistentDataProvider& seen = Inject();
    seen.Set(&TreasureRacePersistentData::isMapFirstAnimShowed, true);   // which no button disturbs
}
const PreparedSample<TreasureRaceStartWindow> begun("", &Embark);
const PreparedSample<TreasureRaceMapWindow> chart("", &Embark);
const PreparedSample<TreasureRaceNextSprintWindow> next("", &Embark);
const PreparedSample<TreasureRaceSprintLossWindow> lost("", &Embark);
const PreparedSample<TreasureRaceEndWindow> home("", &Embark);
const PreparedSample<TreasureRaceRulesWindow> rules("", &Embark);

// Both indices count from zero, so the default is the level the fixture sets as the player's
// current one.
void Play(bool isWon, LevelId id = {0, 2, 6}) { PlayLevel(id, isWon); }

/// The seventh level of the third hotel, on the second day of the race. With SHOTS=FOLDER its pictures stay there.
struct TreasureRace : QuietLobby, StartedGame {
    TreasureRace()
        : QuietLobby({"TreasureRaceOpenStartWindowActivity", "TreasureRaceOpenMapWindowActivity", "TreasureRaceEndSprintActivity",
                      "ShowTreasureRaceLobbyWidgetAnimationSequence", "LevelStarter"}) {
        // Clock and level come before the focus event, so whoever listens to it already finds the
        // second day and the right level.
        Clock::SetUtcNow(DateTime(2027, 1, 15, 12));
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 2, 6});
        CloseCalendar();
        game.Get<HotelMapsSaveProvider>().SetFeatureTutorShown();
        EventManager::Fire(State_AppFocus{true});
    }
    // Does nothing unless SHOTS is set; Shoot("start") then writes race-start.png into that
    // folder.
    void Shoot(const std::string& name, int width = 1280, int height = 720) {
        if (const char* folder = std::getenv("SHOTS"))
            Screen(false, width, height).SaveScreenshot(scenes.Stage(), Format("{0}/race-{1}.png", folder, name));
    }
    // The limit runs on Clock::RealNow, not on the date the tests set, so moving the date neither
    // shortens nor prolongs it. The window is asked for once more at the end, which also counts
    // one that opened in the last step.
    bool WaitFor(WindowType window, double seconds = 20) {
        for (double end = Clock::RealNow() + seconds; !windows.IsWindowOpenedAndShown(window) && Clock::RealNow() < end;) Frames(0.2);
        return windows.IsWindowOpenedAndShown(window);
    }
    void CloseAll() {
        windows.HideAllWindows();
        Frames(1);
    }
    int Crystals() { return game.Get<WalletController>().Commons.CurrentCrystals(); }

    // Initialised after the base classes, which bring the game, and before the constructor's body
    // runs.
    TreasureRaceController& race = game.Get<TreasureRaceController>();
    WindowManager& windows = game.Get<WindowManager>();
};

}

// Follows one sprint from the lobby door to the win and on to the start of the next. The three
// wins in between only bring the ship far enough for the pictures of lobby and play window.
TEST_F(TreasureRace, BeginsWithItsWindowAndLeadsFromIslandToIsland) {
    TapDoor(*this, "treasure-race");
    ASSERT_TRUE(WaitFor(windowType<TreasureRaceStartWindow>));
    Shoot("start");
    EXPECT_TRUE(TapByName(scenes.Stage(), "agreeButton"));
    ASSERT_TRUE(WaitFor(windowType<TreasureRaceMapWindow>));
    Frames(3);
    Shoot("begin");
    CloseAll();
    for (int i = 0; i < 3; ++i) Play(true);
    Frames(3);
    Shoot("lobby");
    windows.ShowWindow<PlayWindow>("test");
    Frames(2);
    Shoot("play");
    CloseAll();

    while (race.SprintState() == SprintState::InProcess) Play(true);
    // The loop ends with whatever state follows InProcess, so this tells a win from a loss.
    ASSERT_EQ(race.SprintState(), SprintState::Win);
    // Has to be read before the chart opens, since opening it pays the prize.
    const int before = Crystals();
    ASSERT_TRUE(WaitFor(windowType<TreasureRaceMapWindow>));
    const int after = Crystals();
    EXPECT_GT(after, before) << "it is his as soon as the chart opens";
    Frames(4);
    Shoot("map");
    // How many presents there are to take is left open: a tap that finds no button is ignored, and
    // the loop ends when the sprint is closed and no window is left, or after 40 rounds.
    for (int i = 0; i < 40 && (race.Sprint() || !windows.IsFree()); ++i, Frames(1)) TapByName(scenes.Stage(), "getBtn");
    Frames(1);
    EXPECT_TRUE(TapByName(scenes.Stage(), "treasureRaceButton")) << "the tile tells how it goes on";
    EXPECT_TRUE(WaitFor(windowType<TreasureRaceNextSprintWindow>));
    // Taking the presents in the chart must not pay them a second time.
    EXPECT_EQ(Crystals(), after);
    EXPECT_EQ(race.SprintWinCount(), 1);
    Shoot("next");
    CloseAll();
    Play(true, {0, 0, 3});
    EXPECT_EQ(race.SprintState(), SprintState::InProcess) << "a level of an old hotel begins the next one";
    // The same tile led to the window between sprints a moment ago; now that a sprint runs, it
    // opens the chart.
    EXPECT_TRUE(TapByName(scenes.Stage(), "treasureRaceButton"));
    EXPECT_TRUE(WaitFor(windowType<TreasureRaceMapWindow>));
}

// A level won before the start window was shown begins the sprint and counts as its first. The
// announcement stays due until it is reported as shown.
TEST_F(TreasureRace, CountsTheFirstLevelAlsoForWhoWasNotTold) {
    ASSERT_FALSE(race.HasEntered());
    Play(true);
    EXPECT_EQ(race.Sprint()->Player().level, 1);
    EXPECT_TRUE(race.NeedShowAnnounceWindow()) << "he still hears what it is about";
    race.HandleAnnounceShown();
    EXPECT_FALSE(race.NeedShowAnnounceWindow());
}

TEST_F(TreasureRace, EndsWithALossOrWithItsTime) {
    race.StartNextSprint();
    // Three opponents at the finish leave no place for the player. Put only moves them;
    // CheckSprintState draws the conclusion.
    for (const int opponent : {1, 2, 3}) race.Sprint()->Put(opponent, race.Sprint()->Finish());
    race.CheckSprintState();
    ASSERT_TRUE(WaitFor(windowType<TreasureRaceMapWindow>));
    // TapByName returns true once the button is there and was hit, which ends the loop.
    for (int i = 0; i < 40 && !TapByName(scenes.Stage(), "continueButton"); ++i) Frames(1);
    ASSERT_TRUE(WaitFor(windowType<TreasureRaceSprintLossWindow>));
    Shoot("loss");
    EXPECT_TRUE(TapByName(scenes.Stage(), "agreeButton"));
    ASSERT_TRUE(WaitFor(windowType<TreasureRaceNextSprintWindow>));
    // A lost sprint leaves the number at 0, so the next one is the first again.
    EXPECT_EQ(race.SerialSprintNumber(), 0);
    CloseAll();

    Play(true);
    const LevelInfo level{.LevelId = "0-2-006"};
    EventManager::Fire(Level_Started{level, LevelId(0, 2, 6)});
    // One short of the finish, so that the level already begun decides the sprint.
    race.Sprint()->Put(Race::PlayerId, race.Sprint()->Finish() - 1);
    // The race's time has run out by now, but the level started before that. Its end must still
    // count, so the start has to be fired before the clock moves.
    Clock::SetUtcNow(DateTime(2027, 1, 18, 1));
    EventManager::Fire(State_AppFocus{true});
    EXPECT_EQ(race.SprintState(), SprintState::InProcess) << "it waits for the level that began in time";
    const CashData reward;
    EventManager::Fire(Level_End{.Win = true, .LevelInfo = level, .WinReward = reward});
    EXPECT_EQ(race.SprintState(), SprintState::Win);
    for (int i = 0; i < 60 && !windows.IsWindowOpenedAndShown<TreasureRaceEndWindow>(); ++i, Frames(1))
        TapByName(scenes.Stage(), "getBtn");
    Shoot("end");
    EXPECT_TRUE(TapByName(scenes.Stage(), "agreeButton"));
    Frames(2);
    EXPECT_FALSE(race.IsActive());
}

// Each block is one start of the game; leaving it ends that game, and the next one reads the same
// folder. The crystals noted in the first block are the measure for all later sums.
TEST(TreasureRaceAcrossStarts, PaysOnceRestsWithoutItsScheduleAndLosesNothing) {
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    Clock::SetUtcNow(DateTime(2027, 1, 15, 12));
    int crystals = 0;
    {
        OneStart game;
        TreasureRaceController& race = game.Get<TreasureRaceController>();
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 2, 6});
        EventManager::Fire(State_AppFocus{true});
        ASSERT_TRUE(race.StartNextSprint());
        race.Sprint()->Put(Race::PlayerId, 4);
        race.CheckSprintState();
        crystals = game.Crystals();
        // Pays one crystal for what lies on the way up to level 4. The next start must find this
        // noted as paid.
        race.GiveOutRewards();   // the game ends while the chart shows them
        EXPECT_EQ(game.Crystals(), crystals + 1);
    }
    {
        // A start on which the race is not active must leave the saved sprint alone: the one after
        // it still finds the player at 4.
        OneStart asleep({{"TreasureRaceRemoteData", ""}});
        EXPECT_FALSE(asleep.Get<TreasureRaceController>().IsActive());
    }
    // Seven and a half hours later, enough for an opponent to have moved on by time alone.
    Clock::SetUtcNow(DateTime(2027, 1, 15, 19, 30));
    {
        OneStart game;
        TreasureRaceController& race = game.Get<TreasureRaceController>();
        EXPECT_TRUE(race.GiveOutRewards().IsEmpty());
        EXPECT_EQ(game.Crystals(), crystals + 1);
        const std::optional<Race> sprint = race.Sprint();
        EXPECT_EQ(sprint->Player().level, 4);
        EXPECT_EQ(sprint->Racers()[2].level, 1) << "who goes on by time has done so";
        race.Scheduler().ClearEventData();   // as when the schedule lacks it
        race.Scheduler().ForceRefresh();
        EXPECT_EQ(race.Sprint()->Player().level, 4);
        race.Sprint()->Put(Race::PlayerId, 5);
        // The sprint is decided here, but the game ends before its prize is handed out.
        race.CheckSprintState();
    }
    Clock::SetUtcNow(DateTime(2027, 2, 12));   // the next one
    OneStart game;
    TreasureRaceController& race = game.Get<TreasureRaceController>();
    if (race.IsTimeOver()) race.CompleteEvent();
    // One crystal was paid on the way, so three more have come from the prize. The new race starts
    // without an entry or a sprint of the old one.
    EXPECT_EQ(game.Crystals(), crystals + 4) << "the prize was still to be paid";
    EXPECT_TRUE(race.IsActive());
    EXPECT_FALSE(race.HasEntered());
    EXPECT_FALSE(race.Sprint());
}

// Three starts over one folder: noon, a year ahead, and an hour after the first. In the year ahead
// the sprint counts as lost, yet with the clock set right again it must be in process.
TEST(TreasureRaceAcrossStarts, AClockThatWasAheadHasEndedNothing) {
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    for (const DateTime now : {DateTime(2027, 1, 15, 12), DateTime(2028, 1, 15), DateTime(2027, 1, 15, 13)}) {
        Clock::SetUtcNow(now);
        OneStart game;
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 2, 6});
        EventManager::Fire(State_AppFocus{true});
        TreasureRaceController& race = game.Get<TreasureRaceController>();
        race.StartNextSprint();
        EXPECT_EQ(race.SprintState(), now.Year() == 2028 ? SprintState::Lose : SprintState::InProcess);
    }
}

}
