/*
 * Prepares rounds of the regular tournament in a player's save, for window samples and for tests
 * that play the whole game without a display. Begin writes the round straight into the state and
 * then fires the event that tells of it. The fixture runs frames in real time, opens boards and
 * closes whatever comes up, and the tests compare coins, open windows and lessons before and
 * after.
 */
#include "app/GameServices.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/EventManager.h"
#include "core/SceneSingleton.h"
#include "core/events/FeatureEvents.h"
#include "core/events/LevelEvents.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Templates.h"
#include "hotels/special/TournamentsBonusHotelRewardsController.h"
#include "state/objectives/OrderReward.h"
#include "level/superhard/SuperHardLevelDeclineWindow.h"
#include "level/windows/RetryLevelWindow.h"
#include "meta/lessons/TutorScreen.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "state/objectives/LevelInfo.h"
#include "state/wallet/WalletController.h"
#include "tests/LoadGameState.h"
#include "tournaments/regular/TournamentWindows.h"
#include "tournaments/state/TestTournament.h"
#include "tournaments/state/TournamentAnnouncementInfo.h"
#include "tournaments/state/TournamentController.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

/// A round of that type in the player's save, as the server tells of it.
void Begin(TournamentType type, TournamentStatus status, bool isQualified = true) {
    // Lays the bare round into the save; everything below only fills it out, and rounds[0] relies
    // on it being there.
    BeginTestTournament(TournamentMode::Regular, status, isQualified);
    IStateProvider& saved = Inject();
    TimeController& time = Inject();
    // Goes forward a day at a time, 86400 seconds, until a round of the wanted type turns up. Only
    // the rules are taken from that day.
    std::int64_t when = time.UnixTimeNowSeconds();
    while (TournamentRound::At(TournamentMode::Regular, when).type != type) when += 86400;
    TournamentState& state = *saved.State().tournamentProfile->localState;
    // A completed round lies in another list than a running one, so the status picks where to
    // write.
    auto& rounds = status == TournamentStatus::Completed ? state.completedTournaments : state.activeTournaments;
    tournaments::Tournament& tournament = rounds[0];
    tournament.meta = TournamentRound::At(TournamentMode::Regular, when).Rules(League::Silver, 8000);
    // A public round gets the gifts whose target is below 5000, as if all together had come that
    // far: one at 4000 is earned, one at 5000 is not. They are clones, so that paying them leaves
    // the rules as they were.
    if (type == TournamentType::Public && isQualified) {
        auto& earned = tournament.result.OrNew().rewards.OrNew();
        for (const auto& [needed, gift] : tournament.meta->rewards)
            if (needed < 5000)
                for (tournaments::Reward& reward : gift.rewards) earned.rewards.Add(reward.Clone());
    }
    // Every completed round also owes the present for qualifying. Here result is not created, so a
    // personal round must already have one.
    if (status == TournamentStatus::Completed)
        for (tournaments::Reward& reward : tournament.meta->qualificationRewards->rewards)
            tournament.result->rewards.OrNew().rewards.Add(reward.Clone());
    // Key 0 is the first place, which gets the first prize in the table.
    if (status == TournamentStatus::Completed)
        tournament.result->leaderRewards.Add(0, (*std::begin(tournament.meta->leaderMeta->rewards)).second.Clone());
    for (int rank = 0; rank < 5; ++rank) saved.State().tournamentProfile->leagueDictionary.OrNew().leagues.Set(rank, rank);
    // The state was written behind the game's back; this event is what makes listeners look at it
    // again.
    EventManager::Fire(TournamentDataUpdated());
}

// Not qualified, as the announcement comes before the player has done anything.
const PreparedSample<TournamentAnnouncementWindow> announcement("",
                                                                [] { Begin(TournamentType::Public, TournamentStatus::Progress, false); });
const PreparedSample<TournamentQualificationWindow> onTheWay("",
                                                             [] { Begin(TournamentType::Personal, TournamentStatus::Progress, false); });
const PreparedSample<TournamentQualificationWindow> qualified("qualified",
                                                              [] { Begin(TournamentType::Personal, TournamentStatus::Progress); });
// The id must fit the status that Begin was given: test-Progress for a running round,
// test-Completed for one that is over.
const PreparedSample<TournamentPersonalLeaderboardWindow> personal(
    "", [] { Begin(TournamentType::Personal, TournamentStatus::Progress); }, std::string("test-Progress"));
const PreparedSample<TournamentPublicLeaderboardWindow> publicBoard(
    "", [] { Begin(TournamentType::Public, TournamentStatus::Progress); }, std::string("test-Progress"));
const PreparedSample<TournamentPersonalLeaderboardWindow> over(
    "over", [] { Begin(TournamentType::Personal, TournamentStatus::Completed); }, std::string("test-Completed"));
const PreparedSample<TournamentLeaguesWindow> leagues(
    "", [] { Begin(TournamentType::Personal, TournamentStatus::Progress); }, std::string("test-Progress"));
/// In the middle of a level that has brought some points.
void BeginLevel() {
    Begin(TournamentType::Personal, TournamentStatus::Progress);
    TournamentAnnouncementInfo& announcement = Inject();
    // Otherwise the round would still count as unannounced.
    announcement.SetAnnouncementShown();
    const LevelInfo level;
    EventManager::Fire(Level_Started{.LevelInfo = level});
    OrderReward order;
    // Seven of each, so that there are points to lose whichever of the two is collected.
    for (const ObjectiveType points : {ObjectiveType::Smile, ObjectiveType::MatchKey}) order.Set(points, 7);
    EventManager::Fire(ObjectivesRewardController_OrderReward_Recieved{.Reward = order});
}
// One sample without any tournament and one with points at stake, to compare the window with and
// without the widget.
const PreparedSample<RetryLevelWindow> plain("", [] {}), lostPoints("tournament", &BeginLevel);
const PreparedSample<SuperHardLevelDeclineWindow> noGhosts("tournament", &BeginLevel);

const WindowSample<TournamentChangeLeagueWindow> change("", League::Silver, League::Gold);

/// The whole game without a display.
struct RegularTournament : testing::Test {
    RegularTournament() {
        LoadGameState(game);
        // The lesson of the public board counts as given, so it does not come between the tests
        // and the prizes.
        game.Get<TournamentController>().PublicTournamentTutorShowed();
    }
    void Run(double seconds) {
        // The seconds are real ones, however many frames fit into them. Background work is waited
        // for before each frame, so loading does not fall behind.
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end; Loop::Frame(1 / 60.0)) Background::WaitForAll();
    }
    /// He looks at it to its end, and takes all that opens; or the game ends in the middle.
    template <class Window> void Look(const std::string& id, double seconds) {
        windows.ShowWindow<Window>("test", id);
        Run(seconds);
        // Closing one window may bring up the next, such as a prize, so each gets half a second to
        // appear. The loop ends only when no window is left.
        while (const Ref<WindowController> top = windows.CurrentWindow()) {
            top->Hide(true);
            Run(0.5);
        }
    }
    int Coins() { return game.Get<WalletController>().GetItemCount(ItemIds::Coins); }

    GameServices game;
    WindowManager& windows = game.Get<WindowManager>();
};

}

TEST_F(RegularTournament, PaysAGiftOfAllTogetherOnceHoweverOftenTheBoardOpens) {
    Begin(TournamentType::Public, TournamentStatus::Progress);
    const int before = Coins();
    // Two tenths of a second are too short for the gift to be paid; this look shows that opening
    // alone pays nothing.
    Look<TournamentPublicLeaderboardWindow>("test-Progress", 0.2);
    EXPECT_EQ(Coins(), before) << "it still waits";
    // Three long looks must bring 150 coins once, not 450.
    for (int times = 0; times < 3; ++times) Look<TournamentPublicLeaderboardWindow>("test-Progress", 8);
    EXPECT_EQ(Coins(), before + 150);
}

TEST_F(RegularTournament, PaysWhatWasNotFetchedWithThePrizeOfThePlace) {
    Begin(TournamentType::Personal, TournamentStatus::Completed);
    const int before = Coins();
    // Has to exist before the first look, as the prize is reported during it.
    const LogRecorder log;
    // The second look must add nothing to the 450 coins of the first.
    for (int times = 0; times < 2; ++times) Look<TournamentPersonalLeaderboardWindow>("test-Completed", 8);
    EXPECT_EQ(Coins(), before + 350 + 100) << "the first place, and the present for qualifying";
    EXPECT_NE(log.text.find("trn_pub_level_target_Silver_"), std::string::npos) << "as which the prize is reported";
}

TEST_F(RegularTournament, ShowsAPrizeToItsEndAlsoWhenTheBoardBehindItCloses) {
    Begin(TournamentType::Public, TournamentStatus::Progress);
    windows.ShowWindow<TournamentPublicLeaderboardWindow>("test", std::string("test-Progress"));
    const Ref<WindowController> board = windows.CurrentWindow();
    GivingOutAwardsController& awards = game.Get<GivingOutAwardsController>();
    // Waits up to ten seconds, 50 times 0.2, and stops as soon as the prize shows, so that the
    // board closes in the middle of it.
    for (int i = 0; i < 50 && !awards.IsShowingRewards(); ++i) Run(0.2);
    board->Hide(true);
    Run(0.5);
    EXPECT_TRUE(awards.IsShowingRewards());
}

TEST_F(RegularTournament, ClosesItsWindowsWhenItsTimeIsOver) {
    // Who is still on the way sees another window than who is on the board, and both have to
    // close.
    for (const bool isQualified : {false, true}) {
        Begin(TournamentType::Personal, TournamentStatus::Progress, isQualified);
        const auto active = game.Get<TournamentController>().ActiveTournament();
        // Ends the round in ten seconds: the look after eight must still find the window, the one
        // after twelve must not.
        active->nextStatusTime->seconds = game.Get<TimeController>().UnixTimeNowSeconds() + 10;
        if (isQualified) windows.ShowWindow<TournamentPersonalLeaderboardWindow>("test", std::string("test-Progress"));
        else windows.ShowWindow<TournamentQualificationWindow>("test");
        Run(8);
        EXPECT_TRUE(windows.CurrentWindow());
        Run(4);
        EXPECT_FALSE(windows.CurrentWindow());
    }
}

TEST_F(RegularTournament, TeachesOnceThatKeysAreAmongThePrizes) {
    // The lesson's screen has to be on the stage before anything looks for it there.
    Templates::Make("tutorial/TutorScreen", game.Get<Scenes>().Stage());
    const SceneSingleton<TutorScreen> lesson;
    auto& keys = game.Get<TournamentsBonusHotelRewardsController>();
    // The bonus hotel is given to the player, as the keys are only of use with it.
    game.Get<WalletController>().Payroll({{"CoralPalace", 1}}, {"test"});
    // Preparing is asked for again and again over about a second, until what the feature depends
    // on has had time to load.
    for (int i = 0; i < 10; ++i) game.Get<DependenciesOfOptionalFeatures>().Prepare(), Run(0.1);
    ASSERT_TRUE(keys.IsEventActive());
    Begin(TournamentType::Personal, TournamentStatus::Progress);
    windows.ShowWindow<TournamentPersonalLeaderboardWindow>("test", std::string("test-Progress"));
    Run(6);
    lesson->Click();
    Run(1.5);
    EXPECT_TRUE(TapByName(game.Get<Scenes>().Stage(), "hole")) << "the chest of the first place";
    Run(1.5);
    // Tapping the chest is not the end of the lesson; only the click after it completes it.
    EXPECT_FALSE(keys.IsTutorCompleted());
    lesson->Click();
    Run(1.5);
    EXPECT_TRUE(keys.IsTutorCompleted());
}

}
