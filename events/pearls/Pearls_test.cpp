/*
 * Plays the event through against a clock that the tests set themselves. The Pearls fixture drives
 * the models with level events and no taps, and keeps its save in a temporary folder, so a
 * restarted game finds what the one before had saved. A change of the clock is followed by GoOn,
 * or by a restart that includes it, before the tests look at the result. The CastleEbb fixture
 * goes the player's way instead, tapping buttons on the stage from the ordinary lobby to the
 * castle and back.
 */
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/draw/Screen.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/ui/Button.h"
#include "events/pearls/DodozTreasuresWindows.h"
#include "messages/DodozTreasuresData.h"
#include "messages/LocalTournamentData.h"
#include "meta/ranking/Leaderboard.h"
#include "meta/ranking/LeaderboardRow.h"
#include "state/objectives/OrderReward.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/LiveEvents.h"
#include "tests/OneStart.h"
#include "tests/Player.h"
#include "tests/StartedGame.h"
#include "ui/scenes/SceneStateProvider.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

const PreparedSample<DodozTreasuresEventWindow> castle("", [] { BeginNext(static_cast<DodozTreasuresTournamentsModel&>(Inject())); });
const PreparedSample<DodozTreasuresLeaderboardWindow> board("", [] {
    DodozTreasuresTournamentsModel& event = Inject();
    // Pearls are added only to a score of 0, so they do not pile up when the sample is prepared
    // again. Without them the window would have nothing but its text for an empty board.
    if (BeginNext(event) && event.Score() == 0) event.HandleScoreEarned(12, {"test"});
});
// Place 3 reads as the fourth, since Setup adds 1.
const WindowSample<DodozTreasuresEndWindow> ended("", 3, CashData{{ItemIds::Crystals, 14}});

struct Pearls : testing::Test {
    Pearls() {
        // Folder and clock are set before the game is made, so that it already starts with them.
        Folders::SetPersistent(folder / "");
        Clock::SetUtcNow(DateTime(2027, 5, 10, 12));
        game.emplace();
        game->Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 0, 15});
        GoOn();
        ComeIn();
    }
    // Lets the game notice a new time: it gets the focus, then 70 frames of a sixtieth of a
    // second, about 1.17 seconds. Background work is awaited before each frame, so the outcome
    // does not hang on the speed of threads.
    void GoOn() {
        EventManager::Fire(State_AppFocus{true});
        for (int frame = 0; frame < 70; ++frame) Background::WaitForAll(), Loop::Frame(1 / 60.0);
    }
    void ComeIn() {
        game->Get<DodozTreasuresHotel>().Enter();
        game->Get<ProgressControllerFacade>().SwitchProgressStrategy("DodozTreasures");
    }
    // What was only in memory is gone afterwards; the new game knows just what was saved in the
    // folder. ComeIn is not called again here.
    void Restart() {
        game.reset();
        game.emplace();
        GoOn();
    }
    // The level starts first and the pearls arrive while it runs. Whether they count is decided
    // only by End.
    void Begin(int pearls) {
        OrderReward order;
        order.Set(ObjectiveType::Pearls, pearls);
        EventManager::Fire(Level_Started{level, LevelId(4000, 0, 0)});
        EventManager::Fire(ObjectivesRewardController_OrderReward_Recieved{.Reward = order});
    }
    void End(bool isWon) {
        const CashData nothing;
        if (isWon) EventManager::Fire(Level_End{.Win = true, .LevelInfo = level, .WinReward = nothing});
        else EventManager::Fire(Level_End{.LevelInfo = level});
    }
    DodozTreasuresTournamentsModel& Event() { return game->Get<DodozTreasuresTournamentsModel>(); }
    DodozTreasuresPersonalRewardsModel& Presents() { return game->Get<DodozTreasuresPersonalRewardsModel>(); }

    const LevelInfo level{.LevelId = "4000-0-000"};
    TemporaryFolder folder;
    // Declared after the folder, and so destroyed before it: the game is gone by the time its save
    // folder is removed.
    std::optional<OneStart> game;
};

}

TEST_F(Pearls, OfWonLevelsLeadUpTheBoardAndToPresents) {
    ASSERT_TRUE(Event().IsOpen());
    // The 30 pearls of the lost level must vanish: the score is still 0 afterwards, and the next
    // level's 10 make it 10 and not 40.
    Begin(30);
    End(false);
    EXPECT_EQ(Event().Score(), 0);
    EXPECT_TRUE(Event().Board().empty());
    Begin(10);
    End(true);
    EXPECT_EQ(Event().Score(), 10);
    EXPECT_EQ(Event().Board().size(), 20u);
    EXPECT_EQ(Presents().GetScore(), 10);
    WalletController& wallet = game->Get<WalletController>();
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Pearls), 10);
    EXPECT_FALSE(wallet.Debit({{ItemIds::Pearls, 3}}, {"test"})) << "nothing costs pearls";
    const int crystals = game->Crystals();
    EXPECT_FALSE(Presents().ReceiveAll().IsEmpty());
    EXPECT_EQ(game->Crystals(), crystals + 2 + 1) << "the second one came while the mania had begun";
    // The score and the running mania must survive a restart, while the presents already received
    // must not be waiting again.
    Restart();
    EXPECT_EQ(Event().Score(), 10);
    EXPECT_TRUE(Presents().Mania().IsActive());
    EXPECT_TRUE(Presents().Waiting().IsEmpty());
}

/// Also when the last evening is won after the last minute, and nobody looks for a year.
TEST_F(Pearls, PayTheirPlaceOnceAndOnlyInTheTournamentThatWasPlayed) {
    Begin(9000);
    // The clock passes the end in the middle of a level. The tournament stays open for that level,
    // and End then both counts the pearls and closes it.
    Clock::SetUtcNow(DateTime(2027, 5, 21, 1));
    GoOn();
    EXPECT_TRUE(Event().IsActive()) << "a level is still played";
    End(true);
    EXPECT_FALSE(Event().IsActive());
    EXPECT_EQ(Event().CompletedPlace(), 0);
    EXPECT_EQ(Event().PlaceReward().GetCrystals(), 40);
    ASSERT_TRUE(Presents().Owed());
    // The presents left over are paid here, before the crystals are counted below, so that the 40
    // checked later are the prize of the place alone.
    Presents().Owed()->pay();
    EXPECT_FALSE(Presents().Owed());

    Clock::SetUtcNow(DateTime(2028, 5, 22));
    const int crystals = game->Crystals();
    Restart();
    EXPECT_FALSE(Event().IsActive());
    EXPECT_TRUE(Event().IsResultNew());
    // The first call pays and the second finds nothing, so the crystals grow by 40 and not by 80.
    EXPECT_EQ(Event().ReceiveAllRewards().GetCrystals(), 40);
    EXPECT_TRUE(Event().ReceiveAllRewards().IsEmpty());
    EXPECT_EQ(game->Crystals(), crystals + 40);

    // A later tournament begins at 0 for score and presents. Nothing is played in it, so its end
    // brings neither a place nor a prize, although the one before was won.
    Clock::SetUtcNow(DateTime(2029, 5, 8));
    GoOn();
    ASSERT_TRUE(Event().IsActive());
    EXPECT_EQ(Event().Score(), 0);
    EXPECT_EQ(Presents().GetScore(), 0);
    Clock::SetUtcNow(DateTime(2029, 5, 22));
    GoOn();
    EXPECT_EQ(Event().CompletedPlace(), -1) << "who never scored has no place";
    EXPECT_FALSE(Event().IsAnyRewardAvailable());
}

TEST_F(Pearls, AreFoundAgainByWhoSetsHisClockBack) {
    Begin(900);
    End(true);
    const auto goTo = [this](DateTime day) { Clock::SetUtcNow(day), GoOn(); };
    // Before the start there is nothing to collect, but the save must not be cleared either: back
    // on 11 May the 900 are there again.
    goTo(DateTime(2027, 4, 20));
    EXPECT_FALSE(Event().IsAnyRewardAvailable());
    goTo(DateTime(2027, 5, 11));
    EXPECT_EQ(Event().Score(), 900);
    goTo(DateTime(2027, 5, 22));
    EXPECT_FALSE(Event().ReceiveAllRewards().IsEmpty());
    // Once the prize has been paid, going back into the tournament and past its end again must not
    // bring a second one.
    goTo(DateTime(2027, 5, 11));
    goTo(DateTime(2027, 5, 22));
    EXPECT_FALSE(Event().IsAnyRewardAvailable()) << "one place, one prize";
}

TEST_F(Pearls, AreNotLostWhileTheSettingsAreMissing) {
    Begin(10);
    End(true);
    // Remembered before the settings vanish, to compare after they have returned.
    const CashData waiting = Presents().Waiting();
    game.reset();
    // An empty map starts the game without settings. The event cannot run then and owes nothing,
    // but that start must leave its save alone, as the third start shows.
    game.emplace(std::map<std::string, std::string>());
    GoOn();
    EXPECT_FALSE(Event().IsActive());
    EXPECT_FALSE(Presents().Owed());
    game.reset();
    game.emplace();
    GoOn();
    EXPECT_EQ(Event().Score(), 10);
    EXPECT_EQ(Presents().Waiting(), waiting);
}

/// A whole evening at the castle, with the sea at the door.
struct CastleEbb : QuietLobby, StartedGame {
    CastleEbb()
        : QuietLobby({"LeaveEventHotelActivity", "LevelStarter", "DodozTreasuresShowRoad", "DodozTreasuresAddTableScore",
                      "PlayButtonAnimationActivity"}) {
        Clock::SetUtcNow(DateTime(2027, 5, 10, 12));
        progress["Core"]->DebugSetLevel({0, 0, 15});
        EventManager::Fire(State_AppFocus{true});
        Frames(1.5);
    }
    /// With SHOTS=FOLDER.
    void SavePicture(const std::string& name) {
        // Without the variable nothing is drawn or written.
        if (const char* shots = std::getenv("SHOTS"))
            Screen(false, 1280, 720).SaveScreenshot(scenes.Stage(), std::string(shots) + "/" + name + ".png");
    }
    ProgressControllerFacade& progress = game.Get<ProgressControllerFacade>();
    DodozTreasuresTournamentsModel& event = game.Get<DodozTreasuresTournamentsModel>();
};

TEST_F(CastleEbb, LeadsFromItsTileThroughAnEveningToPresentsAndABoard) {
    ASSERT_TRUE(TapByName(scenes.Stage(), "castleEbbButton"));
    Frames(3);
    ASSERT_EQ(game.Get<SceneStateProvider>().GetLoadedHotelScene(), "CastleEbb");
    EXPECT_FALSE(scenes.Stage().Find<Leaderboard>(false)) << "before the first pearl";
    DodozTreasuresPersonalRewardsModel& presents = game.Get<DodozTreasuresPersonalRewardsModel>();
    Player player;
    Task<> playing = player.Play(1);
    // Waits for the first pearls to count, 300 seconds at most, and stops the player right after,
    // so that he does not play on while the windows are closed below.
    for (int seconds = 0; seconds < 300 && event.Score() == 0; ++seconds) Frames(1);
    playing.Stop();
    for (int seconds = 0; seconds < 30; ++seconds) {   // home to the castle's lobby
        // At most one button a second, in this order: the break leaves only the inner loop, and
        // the game gets a second to react before the next tap.
        for (const char* button : {"HideButton", "continueButton", "getBtn"})
            if (TapByName(scenes.Stage(), button)) break;
        SavePicture(Format("ebb-{0}", seconds));
        Frames(1);
    }
    // Pretends that the player last saw himself at index 19, the bottom of 20. The tap on his own
    // row then has a way to show, and must replace the 19 with his present place.
    event.Saved().lastShownPlace = 19;
    scenes.Stage().Find<Leaderboard>(false)->OwnRow()->node->Get<Button>()->Click();
    Frames(3);
    SavePicture("ebb-board");
    EXPECT_EQ(scenes.Stage().Find<DodozTreasuresLeaderboardWindow>(false)->node->Find<Leaderboard>(false)->Rows().size(), 20u);
    EXPECT_EQ(event.Saved().lastShownPlace, PlaceOfMe(event.Board())) << "the way there shows once";
    EXPECT_GE(event.Score(), 3);
    EXPECT_TRUE(presents.IsRewardReceived(0) || presents.IterationNum() > 0) << "the lobby gives what was reached";
    EXPECT_TRUE(presents.Waiting().IsEmpty());
    EXPECT_EQ(progress.CurrentProgress().CurrentLevelId(), LevelId(4000, 0, 1));

    Clock::SetUtcNow(DateTime(2027, 5, 21, 1));   // with nothing new on the road
    EventManager::Fire(State_AppFocus{true});
    const SceneStateProvider& where = game.Get<SceneStateProvider>();
    // The end of the event must lead back to the ordinary hotel by itself, apart from closing
    // windows, within 20 seconds. The second button is tried only when the first is not there.
    for (int seconds = 0; seconds < 20 && where.GetLoadedHotelScene() != "OldNewYork"; ++seconds) {
        if (!TapByName(scenes.Stage(), "HideButton")) TapByName(scenes.Stage(), "getBtn");
        Frames(1);
    }
    EXPECT_EQ(where.GetLoadedHotelScene(), "OldNewYork");
    // The whole way there and back must not have logged an error.
    EXPECT_EQ(log.errors, 0) << log.faults;
}

}
