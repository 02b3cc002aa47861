/*
 * Plays voyages from the first won level to the paid prize, and checks both the sums of the model
 * and what the windows show. The SkyVoyageTest cases drive a Balloonist, who begins, wins and
 * loses levels without any window, and whose saves can be loaded again as if the game had been
 * restarted. The SkyVoyageWindows cases run in the lobby, where Frames lets time pass so that
 * tweens and tasks move on. The prepared samples put a voyage into a given state before their
 * window opens.
 */
#include "core/events/FeatureEvents.h"
#include "core/events/WalletEvents.h"
#include "engine/ui/Pointer.h"
#include "level/windows/PlayWindow.h"
#include "meta/lessons/ScreenLock.h"
#include "meta/ranking/Leaderboard.h"
#include "state/wallet/BoostersController.h"
#include "tests/LobbySteps.h"
#include "tournaments/board/TournamentPrizes.h"
#include "tournaments/skyvoyage/SkyVoyageWindows.h"
#include "tournaments/stake/TestStakePlayer.h"
#include "tournaments/state/TournamentData.h"
#include "ui/activities/LobbyStep.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/windows/WindowSample.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

using Voyage = SkyVoyageActiveTournamentModel;
const PreparedSample<SkyVoyageLeaderboardWindow> full("", [] { BeginTestStake<Voyage>(TournamentStatus::Progress, 270, 1); });
const PreparedSample<SkyVoyageLeaderboardWindow> empty("empty", [] { BeginTestStake<Voyage>(TournamentStatus::Progress, 0, -1); });
// The last argument leaves the player unqualified, the state in which this window belongs.
const PreparedSample<SkyVoyageQualificationWindow> headStart("", [] { BeginTestStake<Voyage>(TournamentStatus::Progress, 14, -1, false); });
// The closing scene reads the result of a completed voyage, hence the other status.
const PreparedSample<SkyVoyageEndCutsceneWindow> risen("", [] { BeginTestStake<Voyage>(TournamentStatus::Completed, 0, -1); });
const PreparedSample<SkyVoyageLeaguesWindow> leagues(
    "", [] { BeginTestStake<Voyage>(TournamentStatus::Progress, 0, -1); }, std::string("test-Progress"));
const WindowSample<SkyVoyageChangeLeagueWindow> change("", League::Silver, League::Gold);

struct Balloonist : StakePlayer<SkyVoyageActiveTournamentModel> {
    explicit Balloonist(const std::string& saves) : StakePlayer(saves) { Listen<&Balloonist::OnFuel>(stake.OnCountChanged); }
    // Keeps just the latest change, as the difference and its source, such as "-10
    // lose;boosters_fuel2".
    void OnFuel(const ItemCountDiff& change) { reported = Format("{0} {1}", change.diff, change.flowMessage.subSource); }
    void Win(const LevelInfo& level = {}) {
        Begin(level);
        End(true);
    }
    /// He hears of the voyage, and wins until he may fly along.
    void Qualify() {
        // Told first, because showing this scene is what sends the fuel gathered so far; each
        // level won afterwards then counts towards the target.
        stake.SetShown(StakeScene::Qualification, stake.ActiveTournament());
        while (stake.Score() < tournaments.QualificationTargetScore(TournamentMode::SkyVoyage)) Win();
        Ask();
    }
    std::string reported;
};

using SkyVoyageTest = StakeTest<TournamentMode::SkyVoyage>;
using SkyVoyageWindows = StakeInLobby;

}

TEST_F(SkyVoyageTest, FillsTheTankByWhatALevelSaysBeforehand) {
    Balloonist player(saves / "");
    SkyVoyageActiveTournamentModel& voyage = player.stake;
    BoostersController& boosters = player.game->Get<BoostersController>();
    player.Win();
    EXPECT_GT(voyage.Count() + voyage.Score(), 0) << "though nobody has told him of it yet";
    player.Qualify();
    ASSERT_TRUE(voyage.IsQualified());
    // Three usual levels of 10. No multiplier is added before qualifying, and the ladder has not
    // been entered yet.
    EXPECT_EQ(voyage.Score(), 30);
    EXPECT_EQ(voyage.CurrentMultiplierIndex(), -1);

    // Each sum reads base, multiplier, helpers. The multiplier climbs with every win, 0, 2, 5, 10,
    // and then stays at 10, so the rows depend on their order. The super-hard level is not marked
    // as hard: it starts from 10 and is doubled, 2 * (10 + 10 + 2) = 44.
    struct {
        const char* what;
        LevelInfo level;
        BoosterName before, during;
        int fuel;
    } levels[] = {{"usual", {}, {}, {}, 10},
                  {"the first step", {}, {}, {}, 10 + 2},
                  {"hard", {.IsHard = true}, {}, {}, 15 + 5},
                  {"with helpers", {}, BoosterName::SuperStaff, BoosterName::Rocket, 10 + 10 + 3 + 2},
                  {"the ladder's end, super-hard", {.LevelType = LevelType::SuperHard}, {}, BoosterName::Rocket, 2 * (10 + 10 + 2)}};
    int tank = 0;
    for (const auto& [what, level, before, during, fuel] : levels) {
        // Otherwise a booster switched on for one row would add its fuel to the next one too.
        boosters.DeactivateAllBoosters();
        if (before != BoosterName::None) {
            boosters.ChangeCount(before, 1);
            // Has to happen before Begin, which is when the model counts the active boosters.
            EXPECT_TRUE(boosters.ActivateBooster(before));
        }
        player.Begin(level);
        // Has to come after Begin, which sets the helpers of the level back to zero.
        if (during != BoosterName::None) EventManager::Fire(Booster_Spent{during});
        EXPECT_EQ(voyage.LevelCount(), fuel) << what;
        player.End(true);
        // The tank grows inside the check: 10, 22, 42, 67, 111.
        EXPECT_EQ(voyage.Count(), tank += fuel) << what;
    }
    INetworkInfoProvider& network = player.game->Get<INetworkInfoProvider>();
    network.SetOverride(OverrideNetworkReachabilityState::NetworkDisabled);
    // A refused Send must leave the tank untouched, or the fuel would be gone without being
    // scored.
    EXPECT_FALSE(voyage.Send("leaderboard")) << "nobody would hear it in time";
    EXPECT_EQ(voyage.Count(), tank);
    network.SetOverride(OverrideNetworkReachabilityState::NetworkEnabled);
    EXPECT_TRUE(voyage.Send("leaderboard"));
    // The score is the 111 of the tank alone; the 30 from qualifying are not added to it. Sending
    // also empties the tank and takes the multiplier back to 0.
    EXPECT_EQ(voyage.Score(), tank);
    EXPECT_EQ(voyage.Count(), 0);
    EXPECT_EQ(voyage.CurrentMultiplier(), 0);

    player.Win();
    // The win before put 10 in the tank. Losing this level empties it, hence -10, and the source
    // names the 2 that the Rocket had brought, times a factor of 1.
    player.Begin();
    EventManager::Fire(Booster_Spent{BoosterName::Rocket});
    player.End(false);
    EXPECT_EQ(voyage.Count(), 0);
    EXPECT_EQ(player.reported, "-10 lose;boosters_fuel2");
}

TEST_F(SkyVoyageTest, SetsOffWithTheFuelOfLevelsWonBefore) {
    // While the last voyage is added up, of which nobody has told him, and between them
    for (const std::int64_t when : {begin - 11 * 86400 - 600, begin - 86400}) {
        // Both dates lie outside the running voyage, so the limit for the time between voyages
        // holds.
        SetDate(when);
        Balloonist player(saves / "");
        for (int i = 0; i < 2; ++i) player.Win();
        // Two levels of 10 reach fuelBetweenVoyages, which is 20.
        EXPECT_EQ(player.stake.Count(), 20) << "then the tank is full";
        player.Save();
    }
    SetDate(begin + 3600);
    {
        Balloonist player(saves / "");
        SkyVoyageActiveTournamentModel& voyage = player.stake;
        EventManager::Fire(Level_Out());
        player.Ask();
        EXPECT_EQ(voyage.Score(), 20) << "it counts before he is told";
        voyage.SetShown(StakeScene::Qualification, voyage.ActiveTournament());
        // Equal to the score, as nothing has been won since he set off.
        EXPECT_EQ(voyage.HeadStart(), 20);
        EXPECT_EQ(voyage.Score(), 20);
        EXPECT_EQ(voyage.Count(), 0);
        player.Ask();
        EXPECT_FALSE(voyage.IsQualified()) << "it is a head start, not the whole way";
        // These 10 lift the score from 20 to 30, enough to qualify.
        player.Win();
        EventManager::Fire(Level_Out());
        player.Ask();
        EXPECT_TRUE(voyage.IsQualified());

        for (int i = 0; i < 3; ++i) player.Win();
        // The multiplier adds 0, 2 and 5 to the three usual levels.
        EXPECT_EQ(voyage.Count(), 10 + 12 + 15);
        player.Begin();   // and the game is closed
        player.Save();
    }
    Balloonist again(saves / "");
    // A level that was begun and never ended counts as lost after loading: the 37 in the tank are
    // gone and the ladder starts anew.
    EXPECT_EQ(again.stake.Count(), 0);
    EXPECT_EQ(again.stake.CurrentMultiplierIndex(), -1);
}

TEST_F(SkyVoyageTest, IsReportedUnderTheNamesThatServicesKnow) {
    // Made before the player, so that it records everything he does.
    const LogRecorder log;
    Balloonist player(saves / "");
    player.Qualify();
    // Three days and a minute after the beginning the voyage is over, and the next Ask brings it
    // back as completed.
    SetDate(begin + 3 * 86400 + 60);
    player.Ask();
    player.game->Get<TournamentPrizes>().PayAll(TournamentDataUtils::IdOf(player.stake.CompleteTournament()));
    for (const char* told :
         {"tournament_finish {", R"("tournament_name":"public_heavenly_voyage_iron")", R"("league":"iron")",
          R"("personal_points":30,"public_points":30)", R"("sub_source":"personal_reward")", "sky_voyage_personal_reward"})
        EXPECT_NE(log.text.find(told), std::string::npos) << told;
}

TEST_F(SkyVoyageWindows, TheVoyageIsExplainedBeforeALevel) {
    // Unqualified, so the window teaches about fuel and not about boosters.
    SkyVoyageActiveTournamentModel& voyage = BeginTestStake<Voyage>(TournamentStatus::Progress, 0, -1, false);
    game.Get<WindowManager>().ShowWindow<PlayWindow>("test");
    Frames(2);
    EXPECT_TRUE(scenes.Stage().FindNode("skyVoyageLevelFuel"));
    EXPECT_TRUE(ScreenLock::IsAny());
    Pointer finger(scenes.Stage());
    // The step accepts a tap anywhere; this one ends the lesson, which marks it for this voyage
    // and frees the screen.
    finger.Down({960, 1000});
    finger.Up({960, 1000});
    Frames(1);
    EXPECT_TRUE(voyage.IsLessonGiven("sky_voyage_briefing_tutor_part_one_"));
    EXPECT_FALSE(ScreenLock::IsAny());
}

TEST_F(SkyVoyageWindows, TellTheStoryFirstThenTheWayToTheBoardAndThenWhatALevelBrings) {
    const ActivityBlocker noOtherWindow("test");
    BeginTestTournament(TournamentMode::SkyVoyage, TournamentStatus::Progress, false);
    EventManager::Fire(TournamentDataUpdated());
    WindowManager& windows = game.Get<WindowManager>();
    const auto isTaughtBeforeALevel = [&] {
        windows.ShowWindow<PlayWindow>("test");
        Frames(2);
        // A locked screen is the sign that a lesson is speaking.
        const bool is = ScreenLock::IsAny();
        windows.CurrentWindow()->Hide(true);
        Frames(1);
        return is;
    };
    // Nobody has told him of the voyage yet, so the window stays silent.
    EXPECT_FALSE(isTaughtBeforeALevel());
    const Task<> shown = FindStep("SkyVoyageShowQualificationActivityGenerator").Show();
    Frames(1);
    ASSERT_TRUE(windows.CurrentWindow<SkyVoyageStartCutsceneWindow>());
    windows.CurrentWindow()->Hide(true);
    Frames(1);
    ASSERT_TRUE(windows.CurrentWindow<SkyVoyageQualificationWindow>());
    windows.CurrentWindow()->Hide(true);
    Frames(1);
    // The qualification window has been shown by now, and the fuel lesson may follow.
    EXPECT_TRUE(isTaughtBeforeALevel());
}

TEST_F(SkyVoyageWindows, TheLevelCountsTheFuelOfHelpersThatComeTogether) {
    SkyVoyageActiveTournamentModel& voyage = BeginTestStake<Voyage>(TournamentStatus::Progress, 60, -1);
    // Keeps the lesson inside the level from speaking over the counter, for a player who is told
    // shortly.
    voyage.SetTaught("short_sky_voyage_in_level_bonus_fuel_tutor");
    LoadScene("LanternLagoon");
    hotel->StartLevel();
    Frames(9);
    const Ref<Node> shown = scenes.Stage().FindNode("levelFuel")->FindNode("fuelCounter"), root = shown->Parent();
    const auto call = [&](BoosterName helper) {
        EventManager::Fire(Booster_Spent{helper});
        // Shorter than the label's flight of 0.8 seconds, so the next helper comes while the last
        // one's fuel still falls.
        Frames(0.3);
    };
    EXPECT_EQ(shown->box.text, "10");
    call(BoosterName::Rocket);
    EXPECT_EQ(shown->box.text, "10") << "it is still on its way";
    call(BoosterName::SuperDjinn);
    // The second call makes the first 2 arrive at once; its own 5 are in the air until the counter
    // shows 17.
    EXPECT_EQ(shown->box.text, "12");
    Frames(1);
    EXPECT_EQ(shown->box.text, "17");
    // The level ends with a label still falling, and the counter must hide all the same.
    call(BoosterName::Rocket);
    EventManager::Fire(Level_End{.Win = true});
    Frames(1);
    EXPECT_FALSE(root->IsActive());
}

TEST_F(SkyVoyageWindows, TheBoardOfBalloonsBeginsWithTheBestOnceThePlayerKnowsHisPlace) {
    BeginTestStake<Voyage>(TournamentStatus::Progress, 0, -1);
    WindowManager& windows = game.Get<WindowManager>();
    // The order matters: the first opening finds no place on record, and leaves one behind for the
    // second.
    for (const bool knowsIt : {false, true}) {
        windows.ShowWindow<SkyVoyageLeaderboardWindow>("test");
        Frames(4);
        EXPECT_EQ(bool(scenes.Stage().FindAll<Leaderboard>().front()->RowAt(0)), knowsIt);
        windows.CurrentWindow()->Hide();
        Frames(1);
    }
}

TEST_F(SkyVoyageWindows, WhoClosesTheBoardOfAFinishedVoyageAtOnceIsPaidAndMovedUpAllTheSame) {
    const ActivityBlocker lobby("test");   // nothing else pops up
    Voyage& voyage = BeginTestStake<Voyage>(TournamentStatus::Completed, 0, -1);
    Frames(1);
    ASSERT_TRUE(voyage.OwesSomething() && voyage.IsContentReady());
    Task<> showing = FindStep("SkyVoyageEndLogicActivityGenerator").Show();
    WindowManager& windows = game.Get<WindowManager>();
    // Closes whatever window is on top, again and again. The limit of 20 rounds lets a task that
    // never ends fail the check below instead of hanging the run.
    for (int i = 0; i < 20 && !showing.IsDone(); ++i) {
        if (const Ref<WindowController> top = windows.CurrentWindow()) top->Hide(true);
        Frames(0.3);
    }
    EXPECT_TRUE(showing.IsDone());
    EXPECT_FALSE(voyage.OwesSomething());
}

}
