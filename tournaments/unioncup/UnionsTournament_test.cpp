/*
 * Plays the union contest through the lobby with a clock and a network that the tests control. The
 * fixture puts the player into a union; the tests then win levels by firing events, begin lobby
 * steps by their id and let frames pass so that the tasks go on. They check that points and prizes
 * count once across a lost connection, that another union means a new start, and that the end also
 * reaches a player who is in the club house.
 */
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "meta/ranking/Leaderboard.h"
#include "people/unions/UnionController.h"
#include "people/unions/windows/UnionsMainWindow.h"
#include "state/objectives/LevelInfo.h"
#include "tournaments/contest/TestContestLobby.h"
#include "tournaments/unioncup/TournamentContentManager.h"
#include "tournaments/unioncup/UnionsTournamentWindows.h"
#include "ui/activities/LobbyVisit.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

// An ended contest for the window samples. The score is halved before each use, so the seven
// unions have 61728, 30864, 15432 and so on down to 964, already in order of rank. Rewards has
// three entries, for fewer places than there are unions.
ContestState LongNames() {
    ContestState ended{.Id = "unions_1", .League = "silver", .Goal = "Likes", .IncreaseLeaguePlace = 3, .DecreaseLeaguePlace = 8};
    int score = 123456;
    for (const char* name : {"SunnySuites", "GRANDHOTELMAMMUT", "NightPorters", "KeyKeepers", "Palmengartenhaus", "Ada", "Bellboys"})
        ended.UnionsLeaderboard.push_back({name, name, "crown", score /= 2});
    ended.Rewards = {{{{"CrystalCurrency", 20}}}, {{{"CrystalCurrency", 12}}}, {{{"Coin", 300}}}};
    return ended;
}

const WindowSample<UnionsMainWindow> visitor("");
const WindowSample<UnionsMainWindow> ended("ended", LongNames());
const WindowSample<UnionsTournamentChangeLeagueWindow> change("", League::Bronze, League::Silver);

struct UnionsTournamentInLobby : ContestInLobby {
    UnionsTournamentInLobby() {
        game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 2, 5});
        unions.SetAnnounceShowed();
        Join("sunny");
    }
    void Join(std::string id) {
        // The task is kept in the fixture, because it has to outlive this call while the frames
        // carry it on.
        joining = unions.JoinUnionAsync({.ID = std::move(id)});
        Frames(5);
    }
    // No level is played, only its end is reported. The numbers are the same each time, so two
    // wins must be worth exactly twice one.
    void WinLevel() { EventManager::Fire(Level_End{.Win = true, .LevelInfo = level, .SuiteCleanCount = 7, .IsOnLastLocation = true}); }
    // Calls the step directly, past the order and the limits that the activities controller would
    // apply. The caller has to keep the returned task while frames pass.
    Task<> Begin(std::string_view id) {
        LobbyStep& step = Step(id);
        EXPECT_TRUE(step.IsWanted()) << id;
        return step.Show();
    }

    UnionController& unions = game.Get<UnionController>();
    UnionsTournamentController& cup = game.Get<UnionsTournamentController>();
    Task<bool> joining;
    LevelInfo level{.Likes = 30};
};

}

TEST_F(UnionsTournamentInLobby, CountsEachLevelOnceAndPaysBothPrizesOnceWhateverTheNetworkDoes) {
    Task<> announcing = Begin("UnionsTournamentAnnounceActivity");
    // The window calls SetAnnounceShown once it is shown, and that is what starts the contest for
    // this player.
    Frames(2);
    EXPECT_EQ(cup.Phase(), ContestPhase::Running) << "from now on levels count";
    windows.HideAllWindows();
    Frames(2);

    SetOnline(false);
    Frames(1);
    WinLevel();
    // Taken from the first win instead of written down, so the test doesn't depend on how points
    // are worked out.
    const int worth = cup.Score();
    EXPECT_GT(worth, 0);
    Task<> flying = Begin("UnionsTournamentScoreActivity");
    Frames(1.3);
    Frames(3);
    EXPECT_TRUE(flying.IsDone());
    EXPECT_FALSE(Step("UnionsTournamentBoardActivity").IsWanted()) << "the board can't be seen yet";
    SetOnline(true);
    Frames(3);
    WinLevel();
    Frames(5);
    // One win was made offline and one online. Had the first been counted again on reconnecting,
    // this would be 3 * worth.
    EXPECT_EQ(cup.Score(), 2 * worth);
    EXPECT_EQ(cup.PointsOnTheirWay(), 0);

    Task<> showing = Begin("UnionsTournamentBoardActivity");
    Frames(6);
    const Ref<UnionsMainWindow> house = windows.CurrentWindow<UnionsMainWindow>();
    ASSERT_TRUE(house) << "the union has come onto the board";
    EXPECT_EQ(house->node->Find<Leaderboard>(false)->Rows().size(), 10u);
    EXPECT_TRUE(Tap("ownUnionTab"));
    Frames(1);
    // Looked up anew, since the tap has put the other board in front.
    const Ref<Leaderboard> members = house->node->Find<Leaderboard>(false);
    EXPECT_EQ(members->Rows().at(std::size_t(IndexOfMe(members->Rows()))).score, 2 * worth);
    windows.HideAllWindows();
    Frames(2);
    EXPECT_FALSE(Step("UnionsTournamentBoardActivity").IsWanted());

    const int crystals = Crystals();
    // The connection goes before the clock moves, so the contest runs out without the server's
    // word and nothing may be paid yet.
    SetOnline(false);
    time.DebugMove(TimeSpan::FromDays(7));
    Frames(3);
    EXPECT_FALSE(Step("UnionsTournamentCollectRewardActivity").IsWanted()) << "the server has not said yes";
    EXPECT_EQ(Crystals(), crystals);
    SetOnline(true);
    Frames(5);
    // Read before the closing step begins; the same amount at the end proves that the windows only
    // show the prizes and don't pay them again.
    const int paid = Crystals();
    EXPECT_GT(paid, crystals) << "before anything is shown";
    EXPECT_FALSE(Step("UnionsTournamentAnnounceActivity").IsWanted()) << "the next one waits until he knows how this one ended";
    Task<> ending = Begin("UnionsTournamentCollectRewardActivity");
    Frames(2);
    ASSERT_TRUE(Tap("finishButton"));
    Frames(2);
    EXPECT_TRUE(windows.CurrentWindow<UnionsMainWindow>() && windows.CurrentWindow<UnionsMainWindow>()->Over());
    // Which window comes next depends on the result, so either button is tried. The 30 rounds let
    // a step that never ends fail the test instead of hanging it.
    for (int i = 0; i < 30 && !ending.IsDone(); ++i) {
        Frames(1);
        if (!Tap("takeButton")) Tap("okButton");
    }
    EXPECT_TRUE(ending.IsDone());
    EXPECT_FALSE(Step("UnionsTournamentCollectRewardActivity").IsWanted());
    EXPECT_EQ(Crystals(), paid);
    EXPECT_FALSE(cup.Owed());
}

TEST_F(UnionsTournamentInLobby, BeginsAnewForWhoMovesIntoAnotherUnion) {
    cup.SetAnnounceShown();
    for (int i = 0; i < 3; ++i) WinLevel();
    Frames(5);
    // The first round is for the old union, the second for the new one. The break leaves before he
    // would change again.
    for (int i = 0; i < 2; ++i) {
        Task<> showing = Begin("UnionsTournamentBoardActivity");
        Frames(6);
        EXPECT_TRUE(windows.CurrentWindow<UnionsMainWindow>()) << "his union stands on the board";
        windows.HideAllWindows();
        Frames(2);
        EXPECT_FALSE(Step("UnionsTournamentBoardActivity").IsWanted());
        if (i > 0) break;
        joining = unions.LeaveUnionAsync();
        Frames(3);
        Join("bells");
        // Checked before the next win: the three levels won for the old union don't come along.
        EXPECT_EQ(cup.Score(), 0);
        WinLevel();
        // The board step shows once a visit, so the second round needs a new visit.
        game.Get<LobbyVisit>().OnBegin();
        Frames(5);
    }
}

TEST_F(UnionsTournamentInLobby, EndsBeforeTheEyesOfWhoIsInTheClubHouse) {
    cup.SetAnnounceShown();
    WinLevel();
    Frames(5);
    windows.ShowWindow<UnionsMainWindow>("test", UnionsMainWindowTabType::Tournament);
    Frames(2);
    const Ref<UnionsMainWindow> house = windows.CurrentWindow<UnionsMainWindow>();
    time.DebugMove(TimeSpan::FromDays(7));
    Frames(3);
    ASSERT_TRUE(house && house->IsShown() && cup.HasUnseenEnd());
    // The end is known but unseen, and the open page still says that it is counting until the step
    // below takes over.
    EXPECT_EQ(house->node->Find<TournamentContentManager>(false)->InfoState(), UnionsTournamentInfoState::Counting);
    Task<> ending = Begin("UnionsTournamentCollectRewardActivity");
    Frames(1);
    // The same window turns into the result first; closing it is what lets the step go on.
    EXPECT_TRUE(house->IsShown() && house->Over());
    Frames(4);
    EXPECT_FALSE(house->IsShown()) << "it leads on to the prizes";
}

}
