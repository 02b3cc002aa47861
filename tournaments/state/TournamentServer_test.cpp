/*
 * Plays tournament rounds against a server that keeps its data in a file of a temporary folder.
 * Each request goes out as snake-case JSON in a player's name and at the moment held in now, so a
 * test passes days by moving that field on or back. The answer is parsed into a state, and the
 * tests compare its scores, boards, statuses and prizes. The status of the last call stays in the
 * fixture, for the cases where the server refuses.
 */
#include "engine/Format.h"
#include "engine/file/TemporaryFolder.h"
#include "messages/tournament-grpc-model/commons.h"
#include "messages/tournament-grpc-model/service.h"
#include "meta/ranking/League.h"
#include "platform/server/ServerWorld.h"
#include "platform/server/TestCaller.h"
#include "tournaments/state/TournamentRounds.h"
#include <gtest/gtest.h>

namespace velmora {

using namespace tournaments;

namespace {

constexpr std::int64_t monday = 1767571200;   // a public round for likes begins
constexpr int minute = 60, day = 86400;

struct TournamentServerTest : testing::Test {
    // Overwrites status with every call. A refused call gives a default answer instead of a parsed
    // one, so only status says anything then.
    template <class Answer = TournamentState> Answer Ask(const std::string& call, const Message& asked, const std::string& player = "Ada") {
        const ServerReply reply = TestCaller(server, player, now).Call(call, asked.ToSnakeCaseJson());
        status = reply.status;
        Answer answer;
        if (status == RpcStatus::OK) FromJson(reply.body, answer);
        return answer;
    }
    TournamentState State(const std::string& player = "Ada") {
        return Ask("playertournaments_get_state", ApiGetTournamentStateRequest(), player);
    }
    TournamentState Earn(int score, const std::string& player = "Ada", const TournamentMode& mode = TournamentMode::Regular) {
        ApiCompleteLevelRequest level;
        level.score = score;
        return Ask(mode.report, level, player);
    }
    TournamentState Take(const Tournament& tournament, const RewardList& prize) {
        ApiActivateRewardsRequest asked;
        asked.tournamentId = tournament.id;
        for (const Reward& reward : prize.rewards) asked.reward.Add(reward.Clone());
        return Ask("playertournaments_activate_rewards", asked);
    }

    TemporaryFolder folder;
    // Needs folder, which must stay declared above: it is made first and destroyed last.
    GameServer server{GameServer::FileIn(folder / "")};
    std::int64_t now = monday;
    RpcStatus status{};
};

// Points into the tournament's own board, so it lasts no longer than the tournament does. Null
// when the player has no place there, as before he has qualified.
const LeaderboardUserInfo* Me(const Tournament& tournament) {
    for (const auto& [order, user] : tournament.leaderBoard->board)
        if (user.me) return &user;
    return nullptr;
}

}

TEST_F(TournamentServerTest, LeadsFromTheFirstPointsToThePrize) {
    TournamentState state = State();
    ASSERT_EQ(state.activeTournaments.size(), 1);
    const std::string id = state.activeTournaments[0].id->value;
    EXPECT_EQ(state.activeTournaments[0].meta->type, TournamentType::Public);
    EXPECT_TRUE(state.activeTournaments[0].leaderBoard->board.empty());
    EXPECT_TRUE(state.completedTournaments.empty());

    now += 10 * minute;
    // 29 points are not enough to qualify; 29 + 5 = 34 are, and from then on he has a board of 50.
    state = Earn(29);
    EXPECT_FALSE(state.profile->completeQualification);
    now += 10 * minute;
    state = Earn(5);
    EXPECT_TRUE(state.profile->completeQualification);
    EXPECT_EQ(state.activeTournaments[0].leaderBoard->board.size(), 50);
    EXPECT_EQ(Me(state.activeTournaments[0])->score, 34);
    EXPECT_EQ(state.activeTournaments[0].result->rewards->rewards.size(), 2);

    now += 3 * day;
    state = Earn(2000);   // surely the first
    EXPECT_EQ(&state.activeTournaments[0].leaderBoard->board.At(0), Me(state.activeTournaments[0]));
    EXPECT_GT(state.activeTournaments[0].result->rewards->rewards.size(), 4) << "all together have earned gifts";
    EXPECT_TRUE(state.activeTournaments[0].result->leaderRewards.empty());

    // A quarter of an hour before the fourth day ends a report is still taken, though the status
    // is already Collect. Ten minutes later it is refused and the status is Calculation.
    now = monday + 4 * day - 15 * minute;
    EXPECT_EQ(Earn(1).activeTournaments[0].status, TournamentStatus::Collect);
    now += 10 * minute;
    Earn(1);
    EXPECT_EQ(status, RpcStatus::FailedPrecondition);
    EXPECT_EQ(State().activeTournaments[0].status, TournamentStatus::Calculation);

    now += 20 * day;   // whenever he comes back
    state = State();
    ASSERT_EQ(state.completedTournaments.size(), 1);
    const Tournament& over = state.completedTournaments[0];
    EXPECT_EQ(over.id->value, id);
    EXPECT_EQ(over.status, TournamentStatus::Completed);
    // 29 + 5 + 2000 + 1; the last report was refused and adds nothing.
    EXPECT_EQ(Me(over)->score, 2035);
    EXPECT_EQ(over.result->resultLeague, League::Bronze);
    EXPECT_EQ(state.profile->likesLeague, League::Bronze);
    EXPECT_EQ(state.profile->keysLeague, League::Iron);
    ASSERT_TRUE(over.result->leaderRewards.Contains(0));

    const auto isOpen = [](const Reward& reward) { return !reward.activated; };
    // over refers into state, which this assignment replaces, so the checks below look the
    // tournament up again. Only the prize for the place is sent, and the gifts stay open.
    state = Take(over, over.result->leaderRewards.At(0));
    EXPECT_FALSE(state.completedTournaments[0].result->leaderRewards.At(0).rewards.Find(isOpen));
    EXPECT_TRUE(state.completedTournaments[0].result->rewards->rewards.Find(isOpen));
    EXPECT_FALSE(State("Bob").profile->completeQualification);
}

TEST_F(TournamentServerTest, LetsPlayersMeetAndRegularRoundsTakeTurnsWithThoseOfTheLastHotel) {
    now += day;
    Earn(100, "Ada");
    const TournamentState state = Earn(120, "Bob");
    int players = 0;
    // Bob counts as the asking player and Ada by her 100 points. Someone else on the board may
    // have 100 as well, hence at least two.
    for (const auto& [order, user] : state.activeTournaments[0].leaderBoard->board) players += user.score == 100 || user.me;
    EXPECT_GE(players, 2);
    EXPECT_EQ(state.activeTournaments[0].leaderBoard->board.size(), 50);

    std::string turns;
    for (int week = 0; week < 2; ++week)
        for (int weekday : {1, 5}) {
            // Days 1, 5, 8 and 12 after the first Monday: two Tuesdays and two Saturdays. The
            // expected string has an extra round on the Saturdays only, letters in the first week
            // and voyage in the second, while a regular round runs on all four days.
            now = monday + (week * 7 + weekday) * day;
            const TournamentState then = State();
            EXPECT_EQ(then.activeTournaments.size(), 1);
            turns += then.highClassActiveTournaments.size() ? "letters " : then.skyVoyageActiveTournaments.size() ? "voyage " : "- ";
        }
    EXPECT_EQ(turns, "- letters - voyage ");
}

TEST_F(TournamentServerTest, PaysWhoeverComesBackLateOrHasSetHisClockAhead) {
    for (const int awayFor : {95, 365, 5}) {   // the second one with a clock that is right again afterwards
        // A player for each case, so that the rounds of one do not show up among the completed
        // ones of the next.
        const std::string player = Format("Ada{0}", awayFor);
        now = monday + minute;
        Earn(100, player);
        now = monday + awayFor * day;
        State(player);
        // The look from day 365 must not have ended the round for good: back on day 2 his 100
        // points still count.
        if (awayFor == 365) {
            now = monday + 2 * day;
            EXPECT_EQ(State(player).profile->currentScore, 100) << "and it goes on";
        }
        now = monday + std::min(awayFor, 95) * day;
        const TournamentState state = State(player);
        ASSERT_FALSE(state.completedTournaments.empty()) << awayFor;
        EXPECT_FALSE(state.completedTournaments[0].result->leaderRewards.empty()) << awayFor;
    }
}

/// A year of prizes would never end otherwise.
TEST_F(TournamentServerTest, ForgetsPaidPrizesWithTheirRounds) {
    for (int week = 0; week < 40; ++week) {
        Earn(2000);
        now += 5 * day;
        const TournamentState state = State();
        ASSERT_FALSE(state.completedTournaments.empty());
        Take(state.completedTournaments[0], *state.completedTournaments[0].result->rewards);
        now += 2 * day;
    }
    ServerWorld world(GameServer::FileIn(folder / ""));
    // Of 40 weeks, between 20 and 31 tournaments may still have prizes stored: old ones go, recent
    // ones stay.
    EXPECT_GE(*world.First<int>("SELECT count(DISTINCT tournament) FROM tournamentprize"), 20);
    EXPECT_LE(*world.First<int>("SELECT count(DISTINCT tournament) FROM tournamentprize"), 31);
}

TEST_F(TournamentServerTest, BelievesNobodyWhoEarnsMoreThanADayGives) {
    now += 5 * minute;
    struct {
        int score;
        int seconds;
        int expected;
    } reports[] = {{1'000'000, 0, 800}, {1'000'000, 0, 800}, {-50, 60, -1}, {50, day, 850}, {1'000'000, 0, 1600}};
    // The first million is cut to 800 and the second, at the same moment, adds nothing. The
    // negative score is refused, which -1 stands for. A day later 50 make 850, and another million
    // fills up only to 1600, which is 800 for each of the two days.
    for (const auto& [score, seconds, expected] : reports) {
        now += seconds;
        const TournamentState state = Earn(score);
        EXPECT_EQ(status, expected < 0 ? RpcStatus::InvalidArgument : RpcStatus::OK);
        if (expected >= 0) EXPECT_EQ(state.profile->currentScore, expected);
    }
    now = monday + 5 * day;   // letters: the best run counts
    Earn(70, "Ada", TournamentMode::TopGrade);
    // 60 after 70 leaves 70; summing up would give 130.
    EXPECT_EQ(Earn(60, "Ada", TournamentMode::TopGrade).highClassProfile->currentScore, 70);
}

TEST_F(TournamentServerTest, DrivesAGrandPrixAtItsDatesInAHouseOfItsOwn) {
    // Noon of a day in 2026; half a day less is its midnight, when the grand prix is expected to
    // begin.
    const auto at = [](int month, int date) { return DateTime(2026, month, date, 12).UnixSeconds(); };
    now = at(1, 27);
    TournamentState state = State();
    EXPECT_TRUE(state.activeGrandPrixTournaments.empty());
    EXPECT_EQ(state.nextGrandPrixTournamentTime->seconds, at(1, 28) - day / 2);
    EXPECT_EQ(state.nextGrandPrixTournamentMeta->minUserLevel->level, 18);

    now = at(1, 28);
    Earn(40, "Ada", TournamentMode::GrandPrix);
    now += day;
    state = Earn(2000, "Ada", TournamentMode::GrandPrix);
    const Tournament& running = state.activeGrandPrixTournaments[0];
    EXPECT_EQ(running.targetLevelName, "HairpinInn");
    EXPECT_EQ(state.grandPrixProfile->currentScore, 2040);
    EXPECT_EQ(running.leaderBoard->board.size(), 50);

    now = at(2, 12);
    state = State();
    EXPECT_TRUE(state.activeGrandPrixTournaments.empty());
    ASSERT_EQ(state.completedGrandPrixTournaments.size(), 1);
    const Tournament& over = state.completedGrandPrixTournaments[0];
    EXPECT_EQ(over.result->resultLeague, over.result->previousLeague);
    ASSERT_EQ(over.result->leaderRewards.size(), 1);
    const Reward& first = (*over.result->leaderRewards.begin()).second.rewards[0];
    EXPECT_EQ(first.id->value, "CrystalCurrency");
    EXPECT_NE(first.rewardSetId->value.find("_Place"), std::string::npos);
    // So late in the year the next date lies in the following one, on 28 January 2027.
    now = at(12, 30);
    EXPECT_EQ(State().nextGrandPrixTournamentTime->seconds, DateTime(2027, 1, 28).UnixSeconds());
}
}
