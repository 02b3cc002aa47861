/*
 * Plays the race, the regatta and the unions' tournament against a server world in a temporary
 * folder. RacePlayer and UnionPlayer run a whole game, with frames and a clock that can be moved;
 * TestCaller and Other speak to the server directly, which is quick enough for many weeks or
 * several players. Most effects need some played frames or a finished refresh before they can be
 * checked. What is tested above all is that points and prizes count once, whatever answer is lost,
 * and that tasks, leagues and prizes follow the calendar and the union.
 */
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/network/RpcException.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Random.h"
#include "engine/file/File.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "people/unions/TestUnion.h"
#include "platform/server/ServerWorld.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tournaments/contest/TestWeek.h"
#include "tournaments/contest/UnionContests.h"
#include "tournaments/tasks/TournamentQuestController.h"
#include "ui/external/ExternalWidgets.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <set>
#include <sstream>

namespace velmora {

namespace {

/// A game whose player has got as far as the race.
struct RacePlayer : TestWeek, OnlinePlayer {
    explicit RacePlayer(const std::string& saves) : OnlinePlayer(saves) {
        game->Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 1, 8});
    }
    void Pass(TimeSpan span) {
        // The jump alone changes nothing that is worked out in frames, so two seconds are played
        // after it.
        time.DebugMove(span);
        Play(2);
    }
    void Play(double seconds) {
        // Sixty frames make a second: Play(2) runs 120 of them.
        for (int i = 0; i < seconds * 60; ++i) Frame();
    }
    void Join() {
        GoTo(0, 10);
        // Gives the game time to hear of the race before its announcement is marked as shown.
        Play(3);
        race.SetAnnounceShown();
        Play(1);
    }
    void JoinUnion(std::string id) {
        // A failed ASSERT leaves this helper but not the test that has called it, so the test goes
        // on without a union.
        ASSERT_TRUE(Wait(game->Get<UnionController>().JoinUnionAsync({.ID = std::move(id)})));
        Play(5);
    }
    /// As the game does, but nobody here hears of it.
    bool Report(int points) {
        // Goes past the controller: the server's score rises while the save knows nothing of it. A
        // race has to be running, since Current() is not checked.
        const WriteTournamentRecordPayload asked{race.Current()->Id, points};
        return Wait(server.Send("write_race_tournament_record", asked)).IsSuccess();
    }
    int Crystals() { return wallet.GetItemCount(ItemIds::Crystals); }

    // These are bound before the constructor's body runs, which works because the bases, and the
    // game with them, are built first.
    RaceTournamentFacade& race = game->Get<RaceTournamentFacade>();
    RaceTournamentQuestController& tasks = game->Get<RaceTournamentQuestController>();
    WalletController& wallet = game->Get<WalletController>();
    TimeController& time = game->Get<TimeController>();
    ServerCalls server;
};

/// One who has got as far as the contests of unions, but is in none yet.
struct UnionPlayer : RacePlayer {
    explicit UnionPlayer(const std::string& saves) : RacePlayer(saves) {
        // The constructor of RacePlayer has already set its own level, and this one replaces it.
        game->Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 2, 5});
    }

    UnionController& unions = game->Get<UnionController>();
    RegataTournamentController& regatta = game->Get<RegataTournamentController>();
    RegataTournamentQuestController& regattaTasks = game->Get<RegataTournamentQuestController>();
    UnionsTournamentController& cup = game->Get<UnionsTournamentController>();
};

/// Keeps the disk as it is when the server has just answered, as if the game were killed then.
struct KilledAfter : Object {
    KilledAfter(std::string call, TemporaryFolder& folder) : call(std::move(call)), folder(folder) { Listen<&KilledAfter::OnCall>(); }
    void OnCall(const GameServerCallFinished& finished) {
        // The copy is made while the event is being handled, so it holds what the game had on disk
        // at that moment. The call may finish just once, because this copy throws when a file is
        // already there.
        if (finished.MethodFullName.ends_with(call))
            std::filesystem::copy(folder / "", disk / "", std::filesystem::copy_options::recursive);
    }
    const std::string call;
    // The & belongs to the first name alone: folder is the test's, while disk is a folder of this
    // object's own.
    TemporaryFolder &folder, disk;
};

/// Nobody earns more in a day.
int MostOf(const ContestState& cup) { return cup.Goal == "Cups" ? 36 : cup.Goal == "Likes" ? 960 : 240; }

CashData Points(int amount) { return {{ItemIds::RaceTournamentPoints, amount}}; }

}

TEST(Race, CountsEachPointOnceWhateverAnswerIsLost) {
    TemporaryFolder folder;
    RacePlayer player(folder / "");
    player.GoTo(0, 10);
    player.Play(3);
    ASSERT_EQ(player.race.Phase(), ContestPhase::Running);
    player.wallet.Payroll(Points(5), {"test"});
    EXPECT_EQ(player.race.Score(), 5) << "whether or not somebody has told him of the race";

    player.race.SetAnnounceShown();
    player.wallet.Payroll(Points(25), {"test"});
    EXPECT_EQ(player.race.Score(), 30) << "at once";
    player.Play(3);
    EXPECT_EQ(player.race.Score(), 30) << "and when the server knows them";
    EXPECT_TRUE(player.race.IsQualified());
    EXPECT_EQ(player.race.Rows(*player.race.Current()).size(), 10u);

    // Stands for both ways to lose an answer. With true the server has the 20 points, with false
    // it never got them, and the save looks the same in both cases. From 30 points the score has
    // to reach 50 after the first round and 70 after the second.
    for (const bool hasArrived : {true, false}) {
        const int before = player.race.Score();
        if (hasArrived) EXPECT_TRUE(player.Report(20));
        ContestPointsData& points = player.race.Saved().points;
        // The score before the report is what the server's score can be compared with: unchanged
        // means that the 20 have to be sent again, 20 more means that they have arrived.
        points.before = before;
        points.sent = 20;
        points.isAccepted = false;   // the game ended before the answer
        EXPECT_EQ(player.race.Score(), before + 20);
        // Until here the points on their way were part of the score. The refresh has to settle
        // them without counting them twice or dropping them.
        player.Wait(player.race.Refresh());
        player.Play(3);
        EXPECT_EQ(player.race.Score(), before + 20) << hasArrived;
        EXPECT_EQ(player.race.PointsOnTheirWay(), 0);
    }
    struct Calls : Object {
        Calls() { Listen<&Calls::OnCall>(); }
        // Adds 1 for each call that was refused as invalid. It listens from here on, so the calls
        // above are not counted.
        void OnCall(const GameServerCallFinished& call) { refused += call.StatusCode == RpcStatus::InvalidArgument; }
        int refused = 0;
    } calls;
    // Far more than mostADay allows in any league. Twenty seconds of frames would show a second
    // refusal if the game kept on sending.
    player.wallet.Payroll(Points(9999), {"test"});
    player.Play(20);
    EXPECT_EQ(calls.refused, 1) << "nobody earns so much on the first day, and the server isn't asked all the time";
}

TEST(Race, PaysEachPresentOnceAlsoWhenTheGameEndsInBetween) {
    TemporaryFolder folder;
    // Made before the player, so that it hears his calls, and outside his block, so that its copy
    // outlives the first game.
    KilledAfter killed("collect_race_tournament_reward", folder);
    TemporaryFolder killedLater;
    int crystals = 0;
    {
        RacePlayer player(folder / "");
        player.Join();
        // Enough for three presents. The fourth has to stay out of reach until the next 30 points.
        player.wallet.Payroll(Points(130), {"test"});
        player.Play(3);
        EXPECT_EQ(player.race.MilestonesToTake().size(), 3u);
        crystals = player.Crystals();
        EXPECT_EQ(player.Wait(player.race.TakeMilestones()).GetCrystals(), 4);
        EXPECT_TRUE(player.Wait(player.race.TakeMilestones()).IsEmpty());
        EXPECT_EQ(player.Crystals(), crystals + 4);
        EXPECT_FALSE(player.race.Owed());

        // A week back and forth makes the server tell of another week and then of this one again.
        // The notes of what was paid have to outlive that.
        player.Pass(TimeSpan::FromDays(-7));
        player.Wait(player.race.Refresh());
        player.Pass(TimeSpan::FromDays(7));
        player.Wait(player.race.Refresh());
        EXPECT_FALSE(player.race.Owed()) << "they were paid, wherever his clock has been";
        player.race.SetAnnounceShown();

        // The server opens one, but its answer is lost.
        player.wallet.Payroll(Points(30), {"test"});
        player.Play(3);
        // The fourth present, which 160 points have to reach. The reference points into the
        // current state, so it is not used after the refresh below.
        const TournamentIntermediateRewards& next = player.race.Current()->IntermediateRewards.at(3);
        ASSERT_TRUE(next.Available);
        const ActivateRaceTournamentRewardsPayload asked{player.race.Current()->Id, {{next.Items[0].Id, next.Items[0].CashId}}};
        // Sent directly, so the controller does not hear that the present is open. It learns that
        // from the next refresh, which notes it as due.
        player.Wait(player.server.Send("activate_race_tournament_rewards", asked));
        player.Wait(player.race.Refresh());
        ASSERT_TRUE(player.race.Owed());
        player.race.Owed()->pay();
        EXPECT_FALSE(player.race.Owed());

        // Its end: the game is killed with the server's answer, or before what that has changed is saved.
        player.Pass(TimeSpan::FromDays(4));
        player.Wait(player.race.Refresh());
        ASSERT_EQ(player.race.Completed().size(), 1u);
        EXPECT_EQ(player.race.Phase(), ContestPhase::None);
        // Taken before the end is paid: both copies of the disk are measured against it.
        crystals = player.Crystals();
        // While this runs, the listener makes the first copy, at the moment when the server has
        // answered the collecting call.
        EXPECT_TRUE(player.Wait(player.race.Finish()));
        player.Wait(player.race.Refresh());
        // Saves the race's own file by hand, so the second copy has the race closed there,
        // whatever the rest of the save has got to.
        player.Wait(player.race.File().SaveData());
        std::filesystem::copy(folder / "", killedLater / "", std::filesystem::copy_options::recursive);
    }
    // Each copy starts a new game of its own, and both have to come to the same result.
    for (TemporaryFolder* disk : {&killed.disk, &killedLater}) {
        RacePlayer later(*disk / "");
        later.Play(3);
        later.Wait(later.race.Refresh());
        // The server has closed the race and offers it no more, so the prizes can come just from
        // what was noted on the disk.
        EXPECT_TRUE(later.race.Completed().empty());
        EXPECT_FALSE(later.race.Owed()) << "its end shows them";
        const std::optional<Contest::End> end = later.race.TakeUnseenEnd();
        ASSERT_TRUE(end);
        EXPECT_GT(end->prizes.GetCrystals(), 0) << "130 points are worth a place with crystals";
        // Neither less nor more than the end shows: a prize that was lost or paid twice would
        // break the sum.
        EXPECT_EQ(later.Crystals(), crystals + end->prizes.GetCrystals());
        EXPECT_FALSE(later.race.Owed() || later.race.TakeUnseenEnd() || later.Wait(later.race.Finish()));

        // Back to the days of the race, where the server may list it once more.
        later.Pass(TimeSpan::FromDays(-4));
        later.Wait(later.race.Refresh());
        EXPECT_FALSE(later.race.Owed()) << "his clock goes back, and all is paid";
    }
}

/// Races once had tables of their own.
TEST(Race, GoesOnInAWorldOfAnEarlierGame) {
    TemporaryFolder folder;
    const std::string file = folder / "World.db";
    {
        // The first opening creates the present tables, which are then taken away and replaced by
        // the old ones. Setting the steps to 0 makes the next opening build that part again. The
        // block closes this world before the file is opened anew.
        ServerWorld old(file);
        for (const Sql sql :
             {Sql("DROP TABLE contestRecord"), Sql("DROP TABLE contestLeague"), Sql("DROP TABLE unionTask"),
              Sql("UPDATE built SET steps = 0 WHERE name = 'unionContest'"),
              Sql("CREATE TABLE race_record (race INTEGER, player TEXT, room TEXT, score INTEGER, taken INTEGER, closed INTEGER)"),
              Sql("INSERT INTO race_record VALUES (2950, 'Ada', 'race_2950/0', 70, 3, 0)"),
              Sql("CREATE TABLE race_league (player TEXT, league INTEGER)"), Sql("INSERT INTO race_league VALUES ('Ada', 2)")})
            old.Do(sql);
    }
    ServerWorld world(file);
    EXPECT_EQ(world.First<int>("SELECT league FROM contestLeague WHERE contest = 'race' AND who = 'Ada'"), 2);
    // The number 2950 turns into the id "race_2950", the room becomes the team, and score and
    // taken go over unchanged. A taken of 3 has the bits of the first two presents.
    EXPECT_EQ(
        (world.First<std::string, std::string, int, int>("SELECT contest, team, score, taken FROM contestRecord WHERE player = 'Ada'")),
        std::tuple("race_2950", "race_2950/0", 70, 3));
}

TEST(RaceTasks, GoOnOverMidnightAndTellWhoComesBackTooLate) {
    TemporaryFolder folder;
    std::string running;
    {
        RacePlayer player(folder / "");
        player.Join();
        ASSERT_TRUE(player.tasks.IsActivate());
        ASSERT_EQ(player.tasks.GetAvailableQuestsConfigs().size(), 3u);
        const QuestData* first = player.tasks.GetAvailableQuestsConfigs().front();
        EXPECT_TRUE(player.tasks.StartQuest(first->id));
        EXPECT_FALSE(player.tasks.StartQuest(player.tasks.GetAvailableQuestsConfigs().front()->id)) << "one at a time";
        // Completes the step directly instead of playing levels; the task's points have to be in
        // the score at once.
        player.tasks.quests.ChangeStepStatus(first->id, 0, true);
        EXPECT_EQ(player.race.Score(), first->reward.GetItemAmount(ItemIds::RaceTournamentPoints));
        EXPECT_EQ(player.tasks.Seen().Data().shownQuestDeactivations.size(), 1u);
        // Clears the list of ended tasks, so that the single entry found after the restart can be
        // just the one whose time ran out.
        player.tasks.ForgetChange(first->id);

        // From ten o'clock this leads to 23:54, and the twelve minutes below to 0:06 on the next
        // day.
        player.time.DebugMove(TimeSpan::FromHours(13.9));
        player.Play(2);
        running = player.tasks.GetAvailableQuestsConfigs().front()->id;
        ASSERT_TRUE(player.tasks.StartQuest(running));
        player.Pass(TimeSpan::FromMinutes(12));
        ASSERT_TRUE(player.tasks.GetActiveQuest()) << "it is past midnight";
        EXPECT_EQ(player.tasks.GetActiveQuest()->Id(), running);
        EXPECT_EQ(player.tasks.GetAvailableQuestsConfigs().size(), 3u) << "beside the new ones";
        EXPECT_EQ(player.tasks.GetArchiveQuests().size(), 1u);
        player.Save();
        // Moved after the save and without another frame, so this game does not notice that the
        // task has run out. The next one has to find out when it starts.
        player.time.DebugMove(TimeSpan::FromHours(30));
    }
    RacePlayer later(folder / "");
    later.Play(3);
    EXPECT_FALSE(later.tasks.GetActiveQuest());
    ASSERT_EQ(later.tasks.Seen().Data().shownQuestDeactivations.size(), 1u) << "its time ran out while the game was closed";
    EXPECT_EQ(later.tasks.Seen().Data().shownQuestDeactivations[0].questId, running);
    EXPECT_EQ(later.tasks.Seen().Data().shownQuestDeactivations[0].status, QuestStatus::Failed);
    EXPECT_EQ(later.tasks.GetAvailableQuestsConfigs().size(), 3u);

    const int crystals = later.Crystals();
    // More tasks cost ten crystals; a player who has fewer skips this part.
    if (crystals >= 10) {
        EXPECT_TRUE(later.tasks.TryPayAdditionalQuestPool());
        EXPECT_EQ(later.Crystals(), crystals - 10);
        EXPECT_TRUE(later.tasks.GetActiveQuest()) << "it begins at once";
    }
    later.Pass(TimeSpan::FromDays(3));
    EXPECT_TRUE(later.tasks.quests.GetAllQuests().empty()) << "they end with the race";

    later.tasks.Seen().Data().shownQuestDeactivations = {{"race_elsewhere", QuestStatus::Completed}};
    // Even his own state counts as another player's when it is taken over, so the entry planted
    // above has to go.
    const PlayerState other = later.game->Get<IStateProvider>().State();
    EXPECT_TRUE(later.Wait(later.game->Get<GameState>().TakeOver(other)));
    EXPECT_TRUE(later.tasks.Seen().Data().shownQuestDeactivations.empty()) << "that was another player's";
}

/// Somebody who does three of four tasks, each day of each race.
TEST(Race, IsWonInOneOfThreeByWhoDoesMostOfHisTasks) {
    TemporaryFolder folder;
    GameServer server(GameServer::FileIn(folder / ""));
    RaceTournamentQuestConfig tasks;
    FromJson(ReadWhole(Folders::Assets() + "/Configs/RaceTournamentQuestConfig.json").value(), tasks);
    // These point into the config above, which has to live as long as the list.
    std::vector<const QuestData*> daily;
    for (const QuestData& quest : tasks.questData)
        if (quest.poolType == QuestPoolType::Free && quest.difficulty == QuestDifficulty::Easy) daily.push_back(&quest);

    // A fixed seed gives the same draws in each run, so the share of wins below does not waver.
    Random random(7);
    const int races = 120;
    // Day 0 of 1970 was a Thursday, so day 4 and whole weeks after it are Mondays.
    const std::int64_t day = 86400, monday = 2900 * 7 * day + 4 * day;
    int won = 0, lastLeague = 0;
    for (int race = 0; race < races; ++race) {
        int points = 0;
        // He reports twice: on Monday evening for one day, and on Thursday evening for the three
        // days since.
        for (const int weekday : {0, 3}) {
            TestCaller player(server, "Ada", monday + (race * 7 + weekday) * day + 20 * 3600);
            const ContestState today = player.Ask<GetTournamentsStateResponse>("get_race_tournament_state").ActiveTournaments.at(0);
            // The number of tasks depends on the league, which rises as he wins, so it is read
            // anew each time.
            const int tasksToday = tasks.LimitOf(today.LeagueType());
            // Each task is done with a chance of three in four, and brings the points of a random
            // easy one.
            for (int task = 0; task < tasksToday * (weekday == 0 ? 1 : 3); ++task)
                if (random.Float() < 0.75f) points += random.ElementOf(daily)->reward.GetItemAmount(ItemIds::RaceTournamentPoints);
            // A record holds what was gained since the last one, so the count goes back to 0 and
            // Thursday does not report Monday's points again.
            const WriteTournamentRecordPayload record{today.Id, std::exchange(points, 0)};
            if (record.Score > 0) EXPECT_EQ(player.Try("write_race_tournament_record", record), RpcStatus::OK);
        }
        // The first second of Friday, when the race is over and waits to be closed.
        TestCaller player(server, "Ada", monday + (race * 7 + 4) * day);
        const ContestState ended = player.Ask<GetTournamentsStateResponse>("get_race_tournament_state").CompletedTournaments.at(0);
        won += ended.UsersLeaderboard.at(0).Id.find('/') == std::string::npos;   // no invented one
        lastLeague = std::max(lastLeague, int(ended.LeagueType()));
        EXPECT_EQ(player.Try("collect_race_tournament_reward", CollectTournamentRewardPayload{ended.Id}), RpcStatus::OK);
    }
    // Of 120 races he may win between about 28 and 52.
    EXPECT_NEAR(won / double(races), 1 / 3., 0.1);
    // Winning a third of the races has to be enough to get to the top at some time.
    EXPECT_EQ(lastLeague, int(League::Brilliant));
}

/// Members bring the union's points together; each has presents and prizes of his own.
TEST(Regatta, PaysTheUnionsPlaceAndOnesOwn) {
    TemporaryFolder folder;
    UnionPlayer player(folder / "");
    RegataTournamentController& regatta = player.regatta;
    player.GoTo(4, 10);
    player.Play(5);
    // The regatta runs already, but he is in no union. Marking the announcement as shown below
    // must not change that.
    EXPECT_EQ(regatta.Phase(), ContestPhase::WithoutMe);
    regatta.SetAnnounceShown();
    EXPECT_EQ(regatta.Phase(), ContestPhase::WithoutMe) << "only unions race";
    player.JoinUnion("sunny");
    ASSERT_EQ(regatta.Phase(), ContestPhase::Running);

    player.wallet.Payroll({{ItemIds::RegataPoints, 280}}, {"test"});
    EXPECT_EQ(regatta.Score(), 280);
    // Lets the points reach the server. The score has to stay at 280, or they would be counted
    // both as sent and as known.
    player.Play(5);
    EXPECT_EQ(regatta.Score(), 280);
    EXPECT_TRUE(regatta.IsQualified());
    const std::vector<Ranking::Row> board = regatta.Rows(*regatta.Current());
    ASSERT_EQ(board.size(), 10u);
    // At least his own points, since other members may have added theirs.
    EXPECT_GE(board.at(IndexOfMe(board)).score, 280);
    EXPECT_EQ(PlaceOfMe(regatta.OwnRows(*regatta.Current())), 0) << "nobody has helped more";
    const std::optional<ContestLists::Rating> rating = player.Wait(regatta.lists.GetGlobalRating());
    ASSERT_TRUE(rating);
    // The union's board and the world's list have to show the same scores for the same rivals. The
    // pointer is checked first, because a rival who is not listed gives null.
    for (const ContestRacer& rival : regatta.Current()->UnionsLeaderboard) {
        const auto* listed = FindBy(rating->Records, rival.Id, &ContestRacer::Id);
        EXPECT_TRUE(listed && listed->Score == rival.Score) << rival.DisplayName;
    }
    EXPECT_FALSE(regatta.MilestonesToTake().empty());
    EXPECT_FALSE(player.Wait(regatta.TakeMilestones()).IsEmpty());
    EXPECT_TRUE(regatta.MilestonesToTake().empty());

    RegataTournamentQuestController& tasks = player.regattaTasks;
    ASSERT_TRUE(tasks.StartQuest(tasks.GetAvailableQuestsConfigs().front()->id));
    player.Play(1);
    std::set<std::string> helpers;
    // Looks in every three hours, four times, because members start and end tasks in the course of
    // the day. Over all looks at least two different helpers have to turn up.
    for (int hours = 0; hours < 12; hours += 3) {
        player.Pass(TimeSpan::FromHours(3));
        // Asks at once instead of waiting for the game to do so; the second of frames below leaves
        // time for the answer.
        regatta.TryUpdateServeActiveQuests();
        player.Play(1);
        for (const RegataQuestResponseData& task : regatta.ServerActiveQuestsCache()) {
            EXPECT_NE(task.UserId, player.unions.UserId()) << "his own one he knows";
            // A task that the config does not know could not be shown.
            EXPECT_TRUE(tasks.config.Find(task.Id)) << task.Id;
            helpers.insert(task.UserId);
        }
        EXPECT_EQ(tasks.GetTasksOfMembers().size(), regatta.ServerActiveQuestsCache().size()) << "each with a name and a face";
    }
    EXPECT_GT(helpers.size(), 1u);

    // Friday evening has come by now, so three more days lead past the end of the regatta.
    player.Pass(TimeSpan::FromDays(3));
    player.Wait(regatta.Refresh());
    EXPECT_FALSE(tasks.GetActiveQuest());
    const int before = player.Crystals();
    const std::optional<Contest::End> end = player.Wait(regatta.Finish());
    ASSERT_TRUE(end);
    // A lower bound, as the union's place and presents not yet taken may add to it.
    EXPECT_GE(end->prizes.GetCrystals(), 8) << "for the best member, whatever place the union has";
    // Finish pays by itself and once: the second call below finds nothing to close.
    EXPECT_EQ(player.Crystals(), before + end->prizes.GetCrystals());
    EXPECT_FALSE(player.Wait(regatta.Finish()));
    EXPECT_FALSE(regatta.Owed());
}

TEST(Regatta, WhoMovesKeepsHisTaskAndIsPaidForTheUnionThatHeHasHelpedMost) {
    TemporaryFolder folder;
    UnionPlayer player(folder / "");
    RegataTournamentController& regatta = player.regatta;
    RegataTournamentQuestController& tasks = player.regattaTasks;
    player.GoTo(4, 10);
    player.Play(5);
    regatta.SetAnnounceShown();
    player.JoinUnion("sunny");
    player.wallet.Payroll({{ItemIds::RegataPoints, 280}}, {"test"});
    player.Play(5);
    ASSERT_FALSE(player.Wait(regatta.TakeMilestones()).IsEmpty());
    // Counts the presents that he has not reached in his first union. The second union may offer
    // him no more than these.
    const std::size_t untaken =
        std::ranges::count(regatta.Current()->IntermediateRewards, false, &TournamentIntermediateRewards::Available);
    // Started straight from the config, whether or not it is on today's list, so that the test
    // knows how to complete it.
    tasks.quests.RunQuest(*tasks.config.Find("regata_win"), true);
    const std::vector<const QuestData*> list = tasks.GetAvailableQuestsConfigs();

    ASSERT_TRUE(player.Wait(player.unions.LeaveUnionAsync()));
    player.Play(5);
    EXPECT_EQ(regatta.Phase(), ContestPhase::WithoutMe);
    // Enough wins to complete the task, but it has to stay open while he is in no union.
    for (int i = 0; i < 3; ++i) EventManager::Fire(Level_End{.Win = true, .LevelInfo = LevelInfo()});
    ASSERT_TRUE(tasks.GetActiveQuest()) << "nobody would count its points";
    player.JoinUnion("bells");
    player.Play(5);
    EXPECT_FALSE(tasks.GetActiveQuest());
    // The task ends as soon as he is in a union again, and its 20 points go there. The 280 from
    // before stay with "sunny".
    EXPECT_EQ(regatta.Score(), 20);
    // Compares pointers into the config, so the same tasks have to come in the same order.
    EXPECT_EQ(tasks.GetAvailableQuestsConfigs(), list) << "nor are there others on the same day";
    EXPECT_LE(regatta.Current()->IntermediateRewards.size(), untaken) << "each present once, not once in each union";

    player.Pass(TimeSpan::FromDays(3));
    player.Wait(regatta.Refresh());
    const std::optional<Contest::End> end = player.Wait(regatta.Finish());
    ASSERT_TRUE(end);
    // He brought 280 points to "sunny" and 20 to "bells", so the end is described for the first,
    // although he is now in the second.
    EXPECT_EQ(end->state.Home, "sunny");
    EXPECT_EQ(regatta.Rows(end->state).at(IndexOfMe(regatta.Rows(end->state))).id, "sunny");
    EXPECT_GE(end->prizes.GetCrystals(), 8);
}

TEST(Regatta, BringsTheTasksOfTheUnionsLeagueAndTellsItWhenOneIsOver) {
    TemporaryFolder folder;
    const auto countTasks = [&] {
        // Opens the server's file a second time for each count, beside the running game, and
        // closes it again on return.
        ServerWorld world(GameServer::FileIn(folder / ""));
        return *world.First<int>("SELECT count(*) FROM unionTask");
    };
    {
        UnionPlayer player(folder / "");
        player.GoTo(4, 10);
        player.Play(5);
        player.regatta.SetAnnounceShown();
        // Written before he joins, so that the union is in a higher league from the start. The
        // temporary world is closed at the end of this line.
        ServerWorld(GameServer::FileIn(folder / "")).Do("INSERT INTO contestLeague VALUES ('regata', 'sunny', 3)");
        // Not with JoinUnion, which plays five seconds: the change below has to come before any
        // frame does.
        ASSERT_TRUE(player.Wait(player.unions.JoinUnionAsync({.ID = "sunny"})));
        player.regatta.OnChanged();   // before the server has told of the union's regatta
        player.Play(5);
        // The number of tasks in the union's league. A list made too early for a lower one would
        // not have six.
        ASSERT_EQ(player.regattaTasks.GetAvailableQuestsConfigs().size(), 6u);
        ASSERT_TRUE(player.regattaTasks.StartQuest(player.regattaTasks.GetAvailableQuestsConfigs().front()->id));
        player.Play(1);
        EXPECT_EQ(countTasks(), 1);
        player.Save();
        // After the save and without a frame, so the task is still on the server when the game
        // closes.
        player.time.DebugMove(TimeSpan::FromHours(10));
    }
    UnionPlayer later(folder / "");
    later.Play(5);
    EXPECT_FALSE(later.regattaTasks.GetActiveQuest());
    // The next game has to end the task by itself and tell the server, or the other members would
    // go on seeing it.
    EXPECT_EQ(countTasks(), 0) << "its time ran out while the game was closed";
}

TEST(Regatta, ForgetsTheTaskOfWhoStaysAway) {
    TemporaryFolder folder;
    GameServer server(GameServer::FileIn(folder / ""));
    Other ada(server, "Ada"), bob(server, "Bob");
    const std::string home = ada.Create("Porters", true).own.own.ID;
    ASSERT_EQ(bob.Try("union_join", JoinUnionPayload{home, 0, 5}), RpcStatus::OK);
    // Asks as Bob each time, at his present time, so the same call shows what has changed for him.
    const auto others = [&] { return bob.Ask<RegataGetQuestsResponse>("regata_get_quests", RegataGetQuestsPayload{home}).Quests; };
    // The 7 is the progress that Bob has to see below.
    ASSERT_EQ(ada.Try("regata_update_quests", RegataUpdateQuestsPayload{home, {{"some_task", 7}}}), RpcStatus::OK);
    ASSERT_EQ(others().size(), 1u);
    EXPECT_EQ(others()[0].UserId, ada.id);
    EXPECT_EQ(others()[0].Progress, 7);
    // Seven hours pass for Bob while Ada sends nothing, so the server has to drop her task without
    // her help.
    bob.Wait(7 * 60 * 60);
    EXPECT_TRUE(others().empty()) << "its time ran out while her game was closed";
}

TEST(UnionsTournament, CountsWonLevelsOfTheNewestHotel) {
    TemporaryFolder folder;
    UnionPlayer player(folder / "");
    UnionsTournamentController& cup = player.cup;
    player.GoTo(1, 10);
    player.Play(5);
    player.JoinUnion("sunny");
    cup.SetAnnounceShown();
    ASSERT_EQ(cup.Phase(), ContestPhase::Running);
    LevelInfo level;
    level.Likes = 30;
    level.IsHard = true;
    // The goal changes by the week, so the test works with whichever is on: 30 likes, 2 cups for a
    // hard level, or 7 cleaned suites.
    const int worth = cup.Goal() == TournamentGoalType::Likes ? 30 : cup.Goal() == TournamentGoalType::Cups ? 2 : 7;
    const auto play = [&](bool isWon, bool isOnLastLocation) {
        EventManager::Fire(Level_End{.Win = isWon, .LevelInfo = level, .SuiteCleanCount = 7, .IsOnLastLocation = isOnLastLocation});
    };
    // Asks the widget itself whether it would appear in the window after a lost level. False also
    // when there is no such widget.
    const auto tellsOfLoss = [] {
        All<IExternalWidget> widgets = Inject();
        for (IExternalWidget& widget : widgets)
            if (widget.WidgetType() == "UnionsTournament") return widget.CheckCanBeShowed(WidgetPlace::RetryLevelWindow);
        return false;
    };
    // The order matters: the loss comes before he has any points, then a win in an older hotel
    // that counts nothing, then one that counts.
    play(false, true);
    EXPECT_FALSE(tellsOfLoss()) << "he has not helped yet";
    play(true, false);
    EXPECT_EQ(cup.Score(), 0);
    play(true, true);
    EXPECT_EQ(cup.Score(), worth);
    // Time for the server to take the points over; they must not count twice.
    player.Play(5);
    EXPECT_EQ(cup.Score(), worth);
    play(false, true);
    EXPECT_TRUE(tellsOfLoss());
    play(false, false);
    EXPECT_FALSE(tellsOfLoss()) << "there it would have counted nothing";
}

/// Each of its members closes it when he comes back, but the next one begins for all.
TEST(UnionsTournament, LeadsTheUnionToItsNextLeagueWhoeverComesFirst) {
    TemporaryFolder folder;
    GameServer server(GameServer::FileIn(folder / ""));
    const int week = 7 * 86400;
    // Nine days after a Thursday is a Saturday, well into the week's contest. Bob begins at the
    // same time, but each of the two has a clock of his own.
    Other ada(server, "Ada", 2900LL * week + 9 * 86400), bob(server, "Bob", ada.now);
    const std::string home = ada.Create("Porters", true).own.own.ID;
    ASSERT_EQ(bob.Try("union_join", JoinUnionPayload{home, 0, 5}), RpcStatus::OK);
    const auto play = [](Other& member) {
        const ContestState now = member.Ask<GetTournamentsStateResponse>("get_tournaments_state").ActiveTournaments.at(0);
        // As much as three full days give, which the server accepts this late in the week. The
        // state is asked for again afterwards, so the caller sees it with the points in it.
        EXPECT_EQ(member.Try("write_tournament_record", WriteTournamentRecordPayload{now.Id, 3 * MostOf(now)}), RpcStatus::OK);
        return member.Ask<GetTournamentsStateResponse>("get_tournaments_state");
    };
    EXPECT_EQ(play(ada).ActiveTournaments[0].League, "iron");
    // Bob alone comes back in the second and the third week, and the union has to rise all the
    // same.
    bob.Wait(week);
    EXPECT_EQ(play(bob).ActiveTournaments[0].League, "bronze");
    bob.Wait(week);
    EXPECT_EQ(play(bob).ActiveTournaments[0].League, "silver");
    // Her clock still stands in the first week; two weeks bring her to where Bob is.
    ada.Wait(2 * week);
    const GetTournamentsStateResponse late = play(ada);
    ASSERT_EQ(late.CompletedTournaments.size(), 1u);
    EXPECT_EQ(ada.Try("collect_reward", CollectTournamentRewardPayload{late.CompletedTournaments[0].Id}), RpcStatus::OK);
    bob.Wait(week);
    // Closing that old contest must neither lead the union up once more nor set it back: after
    // silver comes gold.
    EXPECT_EQ(play(bob).ActiveTournaments[0].League, "gold") << "what she closes is two weeks old";
}

TEST(UnionsTournament, BelievesNobodyWhoEarnsMoreThanADayGives) {
    TemporaryFolder folder;
    GameServer server(GameServer::FileIn(folder / ""));
    // The first second of a Monday, so one day's points are all that anybody can have.
    Other ada(server, "Ada", 2900LL * 7 * 86400 + 4 * 86400);
    ada.Create("Porters", true);
    std::string goals;
    for (int week = 0; week < 3; ++week) {
        const ContestState now = ada.Ask<GetTournamentsStateResponse>("get_tournaments_state").ActiveTournaments.at(0);
        goals += now.Goal + " ";
        const int most = MostOf(now);
        const auto report = [&](int points) { return ada.Try("write_tournament_record", WriteTournamentRecordPayload{now.Id, points}); };
        // The refused report must leave no trace, or the full amount in the next line would be too
        // much. After that a single point is too many until the next day.
        EXPECT_EQ(report(most + 1), RpcStatus::InvalidArgument) << now.Goal;
        EXPECT_EQ(report(most), RpcStatus::OK) << now.Goal;
        EXPECT_EQ(report(1), RpcStatus::InvalidArgument) << now.Goal;
        ada.Wait(86400);
        EXPECT_EQ(report(1), RpcStatus::OK) << now.Goal;
        // Together with the day above this makes a week, so each round begins on a Monday again,
        // with the next goal.
        ada.Wait(6 * 86400);
    }
    // Compares just the length, so the order is free. With a blank each the names take 9, 5 and 6
    // characters, and three of them make 20 only when each comes once.
    EXPECT_EQ(goals.size(), std::string("Cleaning Cups Likes ").size()) << goals;
}

TEST(UnionsTournament, CountsAlsoWhereNothingOfItCanBeSeen) {
    TemporaryFolder folder;
    UnionPlayer player(folder / "");
    player.GoTo(1, 10);
    player.Play(5);
    player.JoinUnion("sunny");
    struct Settings : RemoteSettingsProvider {
        Task<std::string> GetStringAsync(std::string) override { co_return R"({"Enabled": true, "UIEnabled": false})"; }
    } settings;
    // The settings have to be in place before the controller below is made. That one is a second
    // controller beside the game's own.
    Container doubles;
    doubles.Single(settings).As<IRemoteSettingsProvider>();
    UnionsTournamentController hidden;
    player.Play(5);
    // Nothing of it is shown, yet the win below has to bring points.
    ASSERT_EQ(hidden.Phase(), ContestPhase::Off);
    LevelInfo level;
    level.Likes = 30;
    EventManager::Fire(Level_End{.Win = true, .LevelInfo = level, .SuiteCleanCount = 7, .IsOnLastLocation = true});
    EXPECT_GT(hidden.Score(), 0);
}

TEST(UnionsTournament, BringsTheUnionOntoTheBoardAlsoWithoutPoints) {
    TemporaryFolder folder;
    UnionPlayer player(folder / "");
    UnionsTournamentController& cup = player.cup;
    player.GoTo(1, 10);
    player.Play(5);
    while (cup.Goal() == TournamentGoalType::Cups) player.Pass(TimeSpan::FromDays(7));   // then each level has some
    player.JoinUnion("sunny");
    cup.SetAnnounceShown();
    EXPECT_FALSE(cup.IsQualified());
    // A won level without likes or cleaned suites, so it is worth nothing under the goals that are
    // left. It still has to tell the server that he has taken part.
    EventManager::Fire(Level_End{.Win = true, .LevelInfo = LevelInfo(), .IsOnLastLocation = true});
    player.Play(5);
    EXPECT_TRUE(cup.IsQualified() && cup.HasPlayed());
    EXPECT_EQ(cup.Score(), 0);
}

/// A contest of unions begins for its statistics with the first points, and ends with two places.
TEST(UnionsTournament, TellsStatisticsWhatTheUnionAndThePlayerHaveReached) {
    TemporaryFolder folder;
    UnionPlayer player(folder / "");
    const auto heard = [&](std::string_view event) {
        std::vector<std::string> all;
        // Reads the whole file anew at each call; a file that is not there yet counts as empty.
        std::istringstream file(ReadWhole(folder / "analytics.txt").value_or(""));
        for (std::string line; std::getline(file, line);)
            if (line.starts_with(Format("RemoteAnalytics {0} ", event)) && line.find("union_tournament") != line.npos) all.push_back(line);
        return all;
    };
    player.GoTo(1, 10);
    player.Play(5);
    // The qualification begins for the statistics before he is in a union, and must not be told
    // again later.
    EXPECT_EQ(heard("qualification_start").size(), 1u);
    player.JoinUnion("sunny");
    player.cup.SetAnnounceShown();
    LevelInfo level;
    level.Likes = 30;
    // The first round expects no start before the first win, the second expects one after it. The
    // check behind the loop makes sure that the second win has not told of another.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(heard("tournament_start").size(), std::size_t(i));
        EventManager::Fire(Level_End{.Win = true, .LevelInfo = level, .SuiteCleanCount = 7, .IsOnLastLocation = true});
        player.Play(5);
    }
    EXPECT_EQ(heard("tournament_start").size(), 1u);
    EXPECT_EQ(heard("qualification_start").size(), 1u);
    player.Pass(TimeSpan::FromDays(7));
    player.Wait(player.cup.Refresh());
    const std::optional<Contest::End> end = player.Wait(player.cup.Finish());
    ASSERT_TRUE(end);
    ASSERT_EQ(heard("tournament_finish").size(), 1u);
    const std::string told = heard("tournament_finish").front();
    // Two boards: his place among the members of his union, and the union's among its rivals. Both
    // are counted from 0 and told from 1.
    for (const auto& [name, value] : {std::pair("place", PlaceOfMe(player.cup.OwnRows(end->state)) + 1),
                                      std::pair("union_place", PlaceOfMe(player.cup.Rows(end->state)) + 1)})
        EXPECT_NE(told.find(Format("\"{0}\":\"{1}\"", name, value)), told.npos) << told;
}

}
