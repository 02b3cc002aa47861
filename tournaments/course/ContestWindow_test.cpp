/*
 * Plays races and regattas through a test lobby, with windows opened, buttons tapped and the clock
 * moved on. Invented makes up the state of a contest, which Begin puts into a controller for the
 * window samples. The tests call Frames between an action and its check, because tasks, windows
 * and events need time to run. A step that waits for the player is kept in a Task variable while
 * the test taps, and IsDone tells whether it has ended.
 */
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/TutorialEvents.h"
#include "engine/ui/Text.h"
#include "meta/lessons/TutorScreen.h"
#include "meta/prizegiving/PrizeGivingWindow.h"
#include "meta/ranking/Leaderboard.h"
#include "meta/ranking/LeaderboardRow.h"
#include "people/unions/UnionController.h"
#include "tests/EventRecorder.h"
#include "tournaments/contest/TestContestLobby.h"
#include "tournaments/course/ContestTutor.h"
#include "tournaments/race/RaceTournamentWindows.h"
#include "tournaments/regatta/RegataWindows.h"
#include "ui/items/TooltipUtils.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

/// Ten racers on their way, the player or his union among them.
ContestState Invented(std::vector<ContestRacer> ContestState::*board, const std::string& me, std::int64_t end) {
    static constexpr const char* names[] = {"Rosalie", "Bo", "Countess Eloise", "Ahmed", "<size=900>Yuki", "Grandma Gerda"};
    ContestState state{.Id = "invented", .EndTime = end, .CalculationTime = 600, .League = "silver"};
    state.IncreaseLeaguePlace = 3;
    state.DecreaseLeaguePlace = 8;
    for (int i = 0; i < 10; ++i) {
        // Racer i gets 240 - 2 * i * i: 240, 238, 232 and so on down to 78, so the board is in
        // order already and me leads it. The six names go round, so racer 6 is a Rosalie again.
        const std::string id = i == 0 ? me : "racer-" + std::to_string(i);
        (state.*board).push_back({id, names[i % std::size(names)], "", 240 - i * i * 2});
    }
    state.Rewards.resize(5, {{{std::string(ItemIds::Crystals), 5}}});
    // The last value is true for 80 and 160 and false for 240 and 320, so a window has both kinds
    // to show.
    for (const int milestone : {80, 160, 240, 320}) state.IntermediateRewards.push_back({milestone, {}, milestone < 200});
    return state;
}

template <class T> void Begin() {
    T& contest = Inject();
    TimeController& time = Inject();
    ContestData& data = contest.File().Data();
    // The end lies 90000 seconds ahead, which is 25 hours, so the contest still runs.
    data.state = GetTournamentsStateResponse{{Invented(contest.row.board, contest.row.me(), time.UnixTimeNowSeconds() + 90000)}};
    data.tournamentId = "invented";
    data.isAnnounceShown = data.isQualified = true;
    OrderedMap<std::string, int> seen;   // all have arrived
    for (const Ranking::Row& row : contest.Rows(*contest.Current())) seen[row.id] = row.score;
    data.shownScores.SetValue("invented", seen);
}

template <class Window, class T> struct RunningSample : PreparedSample<Window> {
    explicit RunningSample(std::string state, ContestTab tab) : PreparedSample<Window>(std::move(state), &Begin<T>, tab) {}
};
const RunningSample<RaceTournamentMainWindow, RaceTournamentFacade> race("running", ContestTab::Race), raceTasks("tasks", ContestTab::Task);
const RunningSample<RegataMainWindow, RegataTournamentController> regatta("running", ContestTab::Race);
// The ended state is handed to the window itself, so Begin isn't needed here.
const WindowSample<RaceTournamentMainWindow> over("over", ContestEnd{Invented(&ContestState::UsersLeaderboard, "", 0), {}});
const WindowSample<RaceTournamentChangeLeagueWindow> raceLeague("", League::Silver, League::Gold);
const WindowSample<RegataChangeLeagueWindow> regattaLeague("", League::Silver, League::Bronze);

struct RaceInLobby : ContestInLobby {
    SceneSingleton<TutorScreen> tutor;
    RaceTournamentFacade& race = game.Get<RaceTournamentFacade>();
};

}

// Follows one race from its announcement over two rewards to its end. Each stage builds on the
// points, crystals and windows that the one before has left, so the order of payments and moves of
// the clock matters.
TEST_F(RaceInLobby, BringsPresentsAndTheEndOnceAndNeverKeepsThePlayerFromPlaying) {
    LobbyStep& start = Step("RaceTournamentStartEventActivity");
    ASSERT_TRUE(start.IsWanted());
    // Kept in a variable while the test goes on: the step still waits for the tap on startButton.
    Task<> announcing = start.Show();
    Frames(2);
    EXPECT_EQ(race.Phase(), ContestPhase::Running) << "his points count from now on";
    EXPECT_TRUE(Tap("startButton"));
    Frames(2);
    ASSERT_TRUE(windows.CurrentWindow<RaceTournamentMainWindow>());
    EXPECT_TRUE(Tap("closedRace")) << "it says why the race is still closed";
    EXPECT_TRUE(announcing.IsDone());

    // The points alone open the race's tab, since the race has time left.
    wallet.Payroll({{ItemIds::RaceTournamentPoints, 130}}, {"test"});
    Frames(4);
    EXPECT_TRUE(windows.CurrentWindow<RaceTournamentMainWindow>()->CanOpen(ContestTab::Race)) << "as soon as he has points";
    windows.HideAllWindows();
    Frames(2);

    // The count to compare with: the first reward adds 4, and the prize at the end must add more
    // than that.
    const int crystals = Crystals();
    SetOnline(false);
    Frames(1);
    EXPECT_FALSE(Step("RaceTournamentReceiveIntermediateRewardActivity").IsWanted()) << "it can't bring any";
    SetOnline(true);
    Frames(1);
    LobbyStep& present = Step("RaceTournamentReceiveIntermediateRewardActivity");
    ASSERT_TRUE(present.IsWanted());
    Task<> bringing = present.Show();
    Frames(2);
    EXPECT_EQ(Crystals(), crystals + 4) << "before his car has arrived";
    EXPECT_FALSE(present.IsWanted());
    Frames(5);
    windows.HideAllWindows();
    // With the 130 from before this makes 160, enough for the step to be wanted again.
    wallet.Payroll({{ItemIds::RaceTournamentPoints, 30}}, {"test"});
    Frames(4);
    ASSERT_TRUE(present.IsWanted()) << "the next one, in the same visit";
    // This time the way leads through the button and not through the step, which must not be
    // wanted afterwards.
    EXPECT_TRUE(Tap("raceButton"));
    Frames(7);
    EXPECT_TRUE(windows.TryForceHideWindow<RaceTournamentMainWindow>());
    Frames(1);
    EXPECT_FALSE(windows.IsWindowOpened<RaceTournamentMainWindow>()) << "the tile had nothing to add";
    EXPECT_FALSE(Step("RaceTournamentReceiveIntermediateRewardActivity").IsWanted());

    // Four days carry the clock past the end of the race.
    time.DebugMove(TimeSpan::FromDays(4));
    Frames(3);
    LobbyStep& end = Step("RaceTournamentEndEventActivity");
    Frames(3);
    EXPECT_GT(Crystals(), crystals + 4) << "his place is paid before anything is shown";
    // A provider of its own looks the data up by name, so this tells that the end was stored and
    // not just held by the controller.
    PersistentDataProvider<ContestData> nextStart("RaceTournament");
    EXPECT_TRUE(nextStart.Data().unseenEnd && !nextStart.Data().unseenEnd->prizes.IsEmpty()) << "also when the game ends now";
    ASSERT_TRUE(end.IsWanted());
    Task<> ending = end.Show();
    Frames(2);
    ASSERT_TRUE(windows.CurrentWindow<PrizeGivingWindow>());
    EXPECT_FALSE(race.HasUnseenEnd()) << "it is shown once";
    ASSERT_TRUE(Tap("finishButton"));
    Frames(2);
    const Ref<RaceTournamentMainWindow> window = windows.CurrentWindow<RaceTournamentMainWindow>();
    ASSERT_TRUE(window) << "who taps it sees the finish";
    EXPECT_TRUE(window->Over());
    // At most 30 rounds, so a step that hangs fails the check below and doesn't block the run.
    // While the race's window is in front nothing is tapped; after it takeButton is tried before
    // okButton.
    for (int i = 0; i < 30 && !ending.IsDone(); ++i) {
        Frames(1);
        if (!windows.CurrentWindow<RaceTournamentMainWindow>() && !Tap("takeButton")) Tap("okButton");
    }
    EXPECT_TRUE(ending.IsDone());
    // Taken when the end is done, to see that no prize is paid a second time.
    const int all = Crystals();
    EXPECT_FALSE(Step("RaceTournamentEndEventActivity").IsWanted());
    Frames(3);
    EXPECT_EQ(Crystals(), all);
    EXPECT_TRUE(windows.IsFree());
}

TEST_F(RaceInLobby, ShowsTheRankingAsSoonAsItIsKnownWhichRaceTakesPlace) {
    // The page opens before there is a state, and has to drop its note by itself once one arrives.
    race.File().Data().state.reset();
    windows.ShowWindow<RaceTournamentMainWindow>("test", ContestTab::Rating);
    Frames(3);
    EXPECT_FALSE(windows.CurrentWindow<RaceTournamentMainWindow>()->node->FindNode("ratingPage/noteText")->IsActive());
}

/// The lobby runs it over the open window.
TEST_F(RaceInLobby, TeachesTheWindowOnceAndLeavesWithATaskBegun) {
    EventRecorder events;
    events.Only<TutorialStep>();
    events.Show<&TutorialStep::Step>();
    // Clears the mark of the full lesson, opens the window, lets the lobby run the lesson and
    // returns the steps that were told. The first call's steps are taken from the recorder too, so
    // the second returns its own alone.
    const auto learn = [&] {
        race.Saved().last->hasTutorShown = false;
        windows.ShowWindow<RaceTournamentMainWindow>("test");
        Frames(1);
        lobby.reset();
        EventManager::Fire(Game_MainMenuControllerEnabled());
        for (int i = 0; i < 60 && !race.Saved().last->hasTutorShown; ++i) {
            Frames(0.5);
            // A step that wants a press is answered through the hole; the others go on with a
            // click anywhere.
            if (!Tap("hole") && tutor && tutor->IsShown()) tutor->Click();
        }
        EXPECT_TRUE(race.Saved().last->hasTutorShown);
        lobby.emplace("test");
        return events.Take();
    };
    race.SetAnnounceShown();
    learn();
    EXPECT_TRUE(game.Get<RaceTournamentQuestController>().GetActiveQuest());

    // The full lesson is told by now, so this leaves the short one due, but only on the tasks'
    // tab.
    race.Saved().last->hasTutorShownOnTournamentRestart = false;   // as in the next race
    const Ref<RaceTournamentMainWindow> window = windows.CurrentWindow<RaceTournamentMainWindow>();
    ASSERT_TRUE(window);
    window->Open(ContestTab::Rating);
    EXPECT_FALSE(Step("RaceTournamentMainWindowTutor").IsWanted()) << "the few words are about tasks";
    window->Open(ContestTab::Task);
    EXPECT_TRUE(Step("RaceTournamentMainWindowTutor").IsWanted());

    windows.HideAllWindows();
    Frames(2);
    // Steps 4 and 5 ask for a press to begin a task. One runs already, so they are passed over,
    // yet the steps after them keep their numbers.
    EXPECT_EQ(learn(),
              "TutorialStep(1), TutorialStep(2), TutorialStep(3), TutorialStep(6), TutorialStep(7), TutorialStep(8), TutorialStep(9)")
        << "he has a task already";
}

// Takes one open window through the running regatta, the counting and the result, and sees the
// page change by itself each time.
TEST_F(ContestInLobby, TheUnionsYachtStaysInSightUntilTheResultIsKnown) {
    RegataTournamentController& regatta = game.Get<RegataTournamentController>();
    game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 2, 5});
    GoTo(4, 10);
    Frames(5);
    // The union is joined before the points are paid: the regatta's board lists unions, and the
    // score is read from the row of his.
    Task<bool> joining = game.Get<UnionController>().JoinUnionAsync({.ID = "sunny"});
    Frames(3);
    regatta.SetAnnounceShown();
    wallet.Payroll({{ItemIds::RegataPoints, 30}}, {"test"});
    Frames(3);
    windows.ShowWindow<RegataMainWindow>("test");
    Frames(2);
    const Ref<RegataMainWindow> window = windows.CurrentWindow<RegataMainWindow>();
    ASSERT_TRUE(window && window->IsOpen(ContestTab::Task));
    const std::vector<Ranking::Row> board = regatta.Rows(*regatta.Current());
    const int together = board.at(IndexOfMe(board)).score;
    // His own 30 are just a part: the row holds what the union has together.
    EXPECT_GT(together, 30);
    EXPECT_EQ(window->node->FindNode("scoreWidget")->FindNode("amountText")->Get<Text>()->GetText(), std::to_string(together));

    time.DebugMove(regatta.TournamentTimeLeft() + TimeSpan::FromMinutes(1));
    Frames(2);
    ASSERT_EQ(regatta.Phase(), ContestPhase::Calculation);
    // With no time left the tasks close and Refresh asks for Race, which stays open here while the
    // result is counted. Ten minutes later that is closed too, and the window falls back to
    // Rating.
    EXPECT_TRUE(window->IsOpen(ContestTab::Race));
    time.DebugMove(TimeSpan::FromMinutes(10));
    Frames(2);
    EXPECT_TRUE(window->IsOpen(ContestTab::Rating));

    Task<bool> leaving = game.Get<UnionController>().LeaveUnionAsync();
    Frames(2);
    EXPECT_TRUE(windows.IsFree()) << "without a union there is nothing to see";
}

TEST_F(ContestInLobby, PrizesInAUnionStandBesideThoseWhoHelpedIt) {
    Frames(2);
    const std::string me = game.Get<GameServerAuth>().UserId();
    ContestState state = Invented(&ContestState::UnionsLeaderboard, "", 0);
    // Bo alone has points. There are prizes for all three places, so what tells the rows apart
    // below is whether they have helped.
    state.UnionUsersLeaderboard = {{"bo", "Bo", "", 15}, {me, "Ada", "", 0}, {"yuki", "Yuki", "", 0}};
    state.PersonalRewards.resize(3, {{{std::string(ItemIds::Crystals), 5}}});
    windows.ShowWindow<RegataMainWindow>("test", ContestEnd{state, {}});
    Frames(0.5);
    windows.CurrentWindow<RegataMainWindow>()->Open(ContestTab::Rating);
    Frames(1);
    const std::vector<Ref<Leaderboard>> boards = scenes.Stage().FindAll<Leaderboard>();
    // The unions' board has ten rows, so a count of three picks out the members' board.
    const auto members = std::ranges::find_if(boards, [](const Ref<Leaderboard>& board) { return board->Rows().size() == 3; });
    ASSERT_NE(members, boards.end());
    EXPECT_TRUE((*members)->RowAt(0)->Prize().IsActive());
    EXPECT_FALSE((*members)->OwnRow()->Prize().IsActive());
}

/// The tile and the board go on from what the player saw last, each once.
TEST_F(RaceInLobby, TasksAreTakenFromTheBoardAndTheirEndIsToldOnce) {
    // Leads one task from the board to its end, with the tile in the lobby played in between, and
    // then gives a second one up.
    RaceTournamentQuestController& tasks = game.Get<RaceTournamentQuestController>();
    race.SetAnnounceShown();
    Frames(2);
    LobbyStep& tile = Step("RaceLobbyActivity");
    const auto watch = [&] {
        // Three goes at most, each played to its end; a tile that is still wanted then fails the
        // check below.
        for (int i = 0; i < 3 && tile.IsWanted(); ++i)
            for (Task<> playing = tile.Show(); !playing.IsDone();) Frames(0.5);
        EXPECT_FALSE(tile.IsWanted()) << "the lobby comes to rest";
    };
    watch();

    windows.ShowWindow<RaceTournamentMainWindow>("test");
    Frames(2);
    EXPECT_TRUE(Tap("firstTask"));
    Frames(0.5);
    EXPECT_TRUE(Tap("startButton"));
    Frames(1);
    ASSERT_TRUE(tasks.GetActiveQuest());
    const std::string first = tasks.GetActiveQuest()->Id();
    EXPECT_TRUE(Tap("task"));
    Frames(0.5);
    windows.HideAllWindows();
    Frames(2);
    ASSERT_TRUE(tile.IsWanted());
    watch();

    tasks.quests.ChangeStepStatus(first, 0, true);
    Frames(0.2);
    ASSERT_TRUE(tile.IsWanted());
    // Broken off on purpose: hiding the tile's parent must end the task, and once it is back the
    // tile has to come to rest as usual.
    Task<> cutOff = tile.Show();
    Frames(0.2);
    const Ref<Node> place = scenes.Stage().FindNode("raceButton")->Parent();
    place->SetActive(false);
    Frames(0.2);
    EXPECT_TRUE(cutOff.IsDone()) << "the lobby waits for no tile that is hidden";
    place->SetActive(true);
    watch();

    // Opened at the race, so the ended task isn't played yet: the tasks' page begins when its tab
    // is opened below.
    windows.ShowWindow<RaceTournamentMainWindow>("test", ContestTab::Race);
    Frames(3);
    const Ref<RaceTournamentMainWindow> window = windows.CurrentWindow<RaceTournamentMainWindow>();
    ASSERT_TRUE(window && window->IsOpen(ContestTab::Race));
    window->Open(ContestTab::Task);
    Frames(0.2);
    EXPECT_TRUE(window->node->FindNode("scoreWidget")->IsActive()) << "there the points fly";
    // PlayEnds holds the window until the ended task has been played, so the button can't be used.
    EXPECT_FALSE(Tap("HideButton")) << "they are on their way";
    Frames(5);
    EXPECT_TRUE(tasks.Seen().Data().shownQuestDeactivations.empty());
    EXPECT_FALSE(tasks.GetActiveQuest());

    EXPECT_TRUE(Tap("firstTask"));
    Frames(0.5);
    EXPECT_TRUE(Tap("startButton"));
    Frames(1);
    // The first answer leaves the task running, as the next round asserts; the second gives it up.
    for (const char* answer : {"firstButton", "secondButton"}) {
        ASSERT_TRUE(tasks.GetActiveQuest()) << "he is asked first";
        EXPECT_TRUE(Tap("deleteTaskButton"));
        Frames(1.5);
        EXPECT_TRUE(Tap(answer));
        Frames(1.5);
    }
    EXPECT_FALSE(tasks.GetActiveQuest());
    // The finished task and the one given up both count as used.
    EXPECT_EQ(tasks.GetUsedQuestCount(QuestPoolType::Free), 2);
}

}
