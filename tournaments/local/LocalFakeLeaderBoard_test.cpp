/*
 * Moves a clock by hand and checks how many points four opponents have together. The fixture gives
 * the board its config, its saved data and its clock. Wait jumps ahead and calls Advance once, so
 * one long Wait stands for a closed game and many short ones for a player who stays. Nothing is
 * scored before SetLocalPlayerScore, so each test begins with it or checks that very rule.
 */
#include "tournaments/local/LocalFakeLeaderBoard.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "messages/LocalTournamentData.h"
#include "people/profile/ProfileController.h"
#include "shop/TestShop.h"

namespace velmora {

namespace {

constexpr std::int64_t hour = TimeSpan::PerHour;

/// Nobody loses, and each level brings 8, or now and then 10.
LocalLeaderBoardConfig Eager() {
    LocalLeaderBoardConfig config;
    config.onlineAttemptsInterval = hour / 6;
    config.offlineAttemptsInterval = hour;
    config.dayStartHour = 9;
    config.dayEndHour = 21;
    config.maxScoreEvaloFormula = "minScore + 4 * difficulty + 2";
    config.targetRegion = 9000;   // no house stands there
    config.lastLevel = 9;
    config.participantsCount = 5;
    config.levelMinScore = 8;
    config.levelScoreMultiplicity = 2;
    // The one entry serves every place, since the last one stands for all who come after. Its 40
    // points a day are five wins of 8.
    config.participantGroups = {{0, {{0, false, 0, 0, 40}}}};
    config.hasNoLiveAttemptInterval = hour * 3;
    config.pauseBySecondChanceSpanTicks = hour / 2;
    return config;
}

struct OpponentsTest : testing::Test {
    OpponentsTest() {
        // The clock is shared by all tests, so it is set anew for each, and before Start, which
        // reads it.
        Clock::SetUtcNow(DateTime(2027, 5, 10, 13, 30).ToUtc());
        board.emplace(config, LeaderBoardOwner{[this]() -> FakeLeaderboardData& { return saved; }, &Clock::UtcNow,
                                               [this] { return hasLives; }, "Test"});
        board->Start(Clock::UtcNow() + TimeSpan::FromDays(3));
    }
    void Wait(double hours) {
        Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromHours(hours));
        board->Advance();
    }
    int ScoreOfOthers() {
        int sum = 0;
        for (const FakeLeaderboardParticipantData& each : saved.participants) sum += each.isLocalPlayer ? 0 : each.score;
        return sum;
    }

    // The board keeps a reference to config and calls back into saved and hasLives. It is declared
    // last, so it goes first.
    TestShop shop;
    LocalLeaderBoardConfig config = Eager();
    FakeLeaderboardData saved;
    bool hasLives = true;
    std::optional<LocalFakeLeaderBoard> board;
};

}

TEST_F(OpponentsTest, BeginWithThePlayerAndRestWhenTheyLeadByADaysWork) {
    Wait(0.3);
    EXPECT_EQ(ScoreOfOthers(), 0);
    EXPECT_TRUE(board->GetOrderedParticipants().empty());
    board->SetLocalPlayerScore(3);
    EXPECT_EQ(ScoreOfOthers(), 4 * 8);
    EXPECT_EQ(PlaceOfMe(board->GetOrderedParticipants()), 1) << "four others share the first place";
    // These steps reach into the second day. With 40 points they lead by 37 and still play; with
    // 48 they lead by 45, more than the 40 of maxDailyScore, and rest.
    for (int i = 0; i < 200; ++i) Wait(1.0 / 6);
    EXPECT_EQ(ScoreOfOthers(), 4 * 48) << "so much is more than a day's work ahead";
    board->SetLocalPlayerScore(48);
    EXPECT_EQ(PlaceOfMe(board->GetOrderedParticipants()), 0) << "the first among equals";
}

TEST_F(OpponentsTest, PlayWhileTheGameIsClosedButNotAtNightNorAfterTheEnd) {
    // This reaches the running board, which holds the config by reference.
    config.participantGroups[0].participants[0].maxDailyScore = 1000;
    board->SetLocalPlayerScore(1);
    const int before = ScoreOfOthers();
    Wait(10);   // until half past eleven at night
    // From 13:30 there is one round an hour, at 14:30 and so on until 20:30: seven rounds before
    // dayEndHour.
    EXPECT_EQ(ScoreOfOthers() - before, 7 * 4 * 8);
    Wait(0.1);
    EXPECT_EQ(ScoreOfOthers() - before, 7 * 4 * 8) << "nobody makes up for the night";
    Wait(24 * 30);
    const int all = ScoreOfOthers();
    EXPECT_LE(all, (7 + 3 * 12 + 1) * 4 * 8);
    Wait(24 * 3000);
    EXPECT_EQ(ScoreOfOthers(), all);
}

TEST_F(OpponentsTest, BeginEachDayAnewAlsoWhenThePlayerComesBeforeThem) {
    board->SetLocalPlayerScore(1000);
    Wait(10);   // half past eleven at night
    EXPECT_EQ(ScoreOfOthers(), 4 * 40) << "a day's work";
    Wait(8);   // half past seven
    EXPECT_EQ(ScoreOfOthers(), 4 * 40);
    // At 7:42 it is still before dayStartHour, but the player is there, so the short interval
    // counts and not the hours of the day.
    Wait(0.2);
    EXPECT_EQ(ScoreOfOthers(), 4 * 48);
}

TEST_F(OpponentsTest, WaitForWhoHasNoLuck) {
    board->SetLocalPlayerScore(1);
    const int before = ScoreOfOthers();
    EventManager::Fire(Game_SecondChanceUsed{});
    Wait(0.2);
    EXPECT_EQ(ScoreOfOthers(), before);
    hasLives = false;
    // Now 2.7 hours have passed, less than the 3 of hasNoLiveAttemptInterval; the next Wait makes
    // it 3.2.
    Wait(2.5);
    EXPECT_EQ(ScoreOfOthers(), before);
    Wait(0.5);
    EXPECT_EQ(ScoreOfOthers(), before + 4 * 8);
}

TEST_F(OpponentsTest, GoOnWhenAClockWasSetBack) {
    board->SetLocalPlayerScore(1);
    const int before = ScoreOfOthers();
    Wait(-24 * 300);
    Wait(0.2);
    EXPECT_EQ(ScoreOfOthers(), before + 4 * 8);
}

}
