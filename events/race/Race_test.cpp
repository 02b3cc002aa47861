/*
 * Drives a Race through small rule rows and checks ranking, prizes, presents on the way, the moves
 * of the bots, the start of a sprint and the news for the player. The fixture keeps one SprintData
 * record, and Now() wraps it in a new Race for the moment of a call, so what one step leaves for
 * the next lies in that record. Put sets levels directly, Play ends levels as the player would,
 * and both then call Judge, which settles the places. Tests also change the rule rows midway and
 * expect the next Race to follow them.
 */
#include "events/race/Race.h"
#include "engine/Format.h"
#include "events/race/RaceNews.h"
#include "messages/BotData.h"
#include "messages/IntermediateRewardData.h"
#include "messages/PetShowBotData.h"
#include "messages/PetShowPlayerData.h"
#include "messages/PetShowResultSprintRewardData.h"
#include "messages/PetShowSkipData.h"
#include "messages/PetShowSprintData.h"
#include "messages/PlayerData.h"
#include "messages/ResultSprintRewardData.h"
#include "messages/SkipData.h"
#include "messages/SprintData.h"
#include <gtest/gtest.h>

namespace velmora {

/// Five points, a present at the second one, and three opponents who move only as a test says.
struct RaceTest : testing::Test {
    RaceTest() {
        data.mapConfigCollection = {{.MapId = 1, .LevelCount = 5}, {.MapId = 2, .LevelCount = 7, .SprintWinCount = 2}};
        data.sprintConfigCollection = {{"easy", 1, "gold", "silver", "bronze"}, {"easy", 2, "gold", "silver", "bronze"}};
        data.intermediateRewardConfigCollection = {{"easy", 1, 1, 2, "gift"}};
        for (const char* id : {"gold", "silver", "bronze", "gift"}) data.rewardCollection.emplace_back().CashId = id;
        // A hundred wins for one step is more than any test plays, so a bot stands still until a
        // test changes his row.
        for (int id : {1, 2, 3}) data.botConfigCollection.push_back({.SettingId = "easy", .BotId = id, .WinLevelCount = 100});
        data.Check();
        sprint = Race::Begin<SprintData>(rules, 1, 0);
    }

    Race Now() { return Race(*sprint, rules); }
    void Put(std::vector<int> levels) {   // the player first
        // Judging waits until everybody has moved, so racers moved by one Put arrive in the same
        // moment. Levels go by position but Race::Put takes the id, which for the player is -1.
        for (std::size_t i = 0; i < levels.size(); ++i)
            if (sprint->players[i].sprintLevel != levels[i]) Now().Put(sprint->players[i].id, levels[i]);
        Now().Judge(false);
    }
    // Unlike Put, this judges after every single level, so arrivals follow one another.
    void Play(std::string_view levels) {   // "LW": one lost, one won
        for (char level : levels) {
            Now().EndLevel(level == 'W');
            Now().Judge(false);
        }
    }
    std::string Winners() {   // of the three places
        std::string winners;
        // The race needs a name: before C++23 a temporary inside the range expression is destroyed
        // before the loop body runs.
        Race race = Now();
        for (const RacePresent& prize : race.Prizes()) winners += Format("{0} ", prize.racerId);
        return winners;
    }
    std::string Levels() {
        std::string levels;
        for (auto& racer : sprint->players) levels += Format("{0} ", racer.sprintLevel);
        return levels;
    }

    // Must stay above the rules, which are built from it while it is still empty. The constructor
    // fills it afterwards and tests go on editing it, so the rules have to see later changes.
    RaceDataSet data;
    RaceRules rules{data, "easy"};
    Shared<SprintData> sprint;
};

TEST_F(RaceTest, WhoeverComesFirstStandsBeforeThoseWhoComeLaterAndThePlayerBeforeThoseWhoComeWithHim) {
    auto ranking = [this] {
        std::string ids;
        Race race = Now();
        for (const Racer* racer : race.Ranking()) ids += Format("{0} ", racer->id);
        return ids;
    };
    EXPECT_EQ(ranking(), "-1 1 2 3 ");
    Put({0, 0, 3, 0});
    // Bot 2 stood on level 3 before the player and bot 1 get there together, so he stays ahead of
    // both. Between those two the player goes first, which gives 2, -1, 1 and then bot 3 on level
    // 0.
    Put({3, 3, 3, 0});
    EXPECT_EQ(ranking(), "2 -1 1 3 ");
    Put({3, 3, 3, 4});
    EXPECT_EQ(ranking(), "3 2 -1 1 ");
}

TEST_F(RaceTest, TheFirstThreeAtTheFinishHaveAPrize) {
    struct Case {
        std::vector<std::vector<int>> moves;
        std::string winners, levels;
        SprintState state;
    };
    // A place that nobody has taken reads 0. In the third row the player and bot 3 reach the
    // finish together with one place left: the bot gets it and the player is put back from 5 to 4.
    // In the fourth the places are gone before he arrives, so his step to 5 stays but alters
    // neither prizes nor state.
    const Case cases[] = {
        {{{5, 0, 0, 0}}, "-1 0 0 ", "5 0 0 0 ", SprintState::Win},
        {{{0, 5, 0, 0}, {5, 5, 5, 0}}, "1 -1 2 ", "5 5 5 0 ", SprintState::Win},   // they come together: he is served first
        {{{0, 5, 5, 0}, {5, 5, 5, 5}}, "1 2 3 ", "4 5 5 5 ", SprintState::Lose},   // but the last place is not his
        {{{4, 5, 5, 5}, {5, 5, 5, 5}}, "1 2 3 ", "5 5 5 5 ", SprintState::Lose},   // nothing happens after that
        {{{4, 5, 5, 4}}, "1 2 0 ", "4 5 5 4 ", SprintState::InProcess},
    };
    for (const Case& c : cases) {
        sprint = Race::Begin<SprintData>(rules, 1, 0);
        for (const auto& move : c.moves) Put(move);
        EXPECT_EQ(Winners(), c.winners);
        EXPECT_EQ(Levels(), c.levels);
        EXPECT_EQ(Now().State(), c.state);
    }
}

TEST_F(RaceTest, APresentOnTheWayIsForWhoComesFirstAndStaysHis) {
    Put({0, 0, 2, 0});
    // Everybody jumps over level 2 here, yet the present remains with bot 2, who reached it first.
    // Nothing is owed, because Owed lists only what the player himself has won.
    Put({3, 3, 3, 3});
    EXPECT_EQ(Now().PresentsOnTheWay()[0].racerId, 2);
    EXPECT_TRUE(Now().Owed().empty());

    sprint = Race::Begin<SprintData>(rules, 1, 0);
    // Bot 1 gets farther in the same move, but both pass the present at once and the tie goes to
    // the player.
    Put({2, 3, 0, 0});   // in the same moment
    Race race = Now();
    ASSERT_EQ(race.Owed().size(), 1u);
    EXPECT_EQ(race.Owed()[0]->reward->CashId, "gift");
    // Nobody is at the finish, so true is what ends the sprint here. A lost sprint does not take
    // away a present won on the way.
    race.Judge(true);
    EXPECT_EQ(race.State(), SprintState::Lose);
    EXPECT_EQ(race.Owed().size(), 1u);
    race.Owed()[0]->isReceived = true;
    EXPECT_TRUE(race.Owed().empty());
}

TEST_F(RaceTest, OpponentsGoOnWithThePlayersWinsAndWhileHeIsAway) {
    data.botConfigCollection[0].WinLevelCount = 3;
    data.botConfigCollection[0].ChangeLevelProgressForWinsCondition = 1;
    data.botConfigCollection[1].ChangeLevelProgressForFirstWin = 2;
    data.botConfigCollection[2].TimeInterval = TimeSpan::FromHours(1);
    // The first win moves bot 2 by two levels, while bot 1 needs three wins for one level and so
    // moves only after the next two.
    Play("LW");
    EXPECT_EQ(Levels(), "1 0 2 0 ");
    Play("WW");
    EXPECT_EQ(Levels(), "3 1 2 0 ");
    // Bot 3 stands on 0 and the player on 3, so passing him takes four levels of one hour each.
    EXPECT_EQ(Now().UntilOvertaken()->TotalHours(), 4);
    // Less than a whole interval moves nobody, and neither does a negative time, as after a clock
    // set back.
    Now().Away(TimeSpan::FromMinutes(59));
    Now().Away(TimeSpan::FromHours(-5));
    EXPECT_EQ(Levels(), "3 1 2 0 ");
    // Only whole hours of one absence count: 3.9 hours give three levels. The 59 minutes from
    // before are not carried over, or it would be four.
    Now().Away(TimeSpan::FromHours(3.9));
    EXPECT_EQ(Levels(), "3 1 2 3 ");
    // A huge absence stops at the finish, level 5.
    Now().Away(TimeSpan::FromDays(100'000));
    EXPECT_EQ(Levels(), "3 1 2 5 ");
    data.botConfigCollection.erase(data.botConfigCollection.begin());   // his row is gone: he stands still, the others don't care
    Play("W");
    EXPECT_EQ(Levels(), "4 1 2 5 ");
}

TEST_F(RaceTest, WhoeverHasAHardTimeEarnsWinsWithoutHisOpponents) {
    struct Case {
        RaceDataSet::SkippingProgressBotConfig row;
        std::string levels;   // a second chance is S, a booster B
        int opponent;         // where he then is, with a point for each win
    };
    // In LLWW two losses in a row earn one win that the bot does not follow, so he ends at 1; in
    // LWLW the losses are apart and he follows both wins. For wins in a row, one loss in between
    // changes nothing (WLWW ends at 2, as WWW does), but two losses break the row, and WLLWW ends
    // at 3.
    const Case cases[] = {
        {{.SkipperType = SkipperType::SessionLooseSkipper, .SkipWinCount = 1, .LoseLevelCountForSkipBotsProgress = 2}, "LLWW", 1},
        {{.SkipperType = SkipperType::SessionLooseSkipper, .SkipWinCount = 1, .LoseLevelCountForSkipBotsProgress = 2}, "LWLW", 2},
        {{.SkipperType = SkipperType::SessionWinsSkipper, .SkipWinCount = 1, .WinCountInRow = 2}, "WWW", 2},
        {{.SkipperType = SkipperType::SessionWinsSkipper, .SkipWinCount = 1, .WinCountInRow = 2}, "WLWW", 2},
        {{.SkipperType = SkipperType::SessionWinsSkipper, .SkipWinCount = 1, .WinCountInRow = 2}, "WLLWW", 3},
        {{.SkipperType = SkipperType::SecondChanceSkipper, .SkipWinCount = 1, .SecondChanceCountForSkipBotsProgress = 1}, "SWW", 1},
        {{.SkipperType = SkipperType::BoostersSkipper, .SkipWinCount = 2, .UseBoosterCountForSkipBotsProgress = 2}, "BBWWW", 1},
    };
    data.botConfigCollection[0].WinLevelCount = data.botConfigCollection[0].ChangeLevelProgressForWinsCondition = 1;
    for (const Case& c : cases) {
        data.skippingProgressBotConfigCollection = {c.row};
        sprint = Race::Begin<SprintData>(rules, 1, 0);
        for (char happening : c.levels) {
            if (happening == 'S') Now().Help(SkipperType::SecondChanceSkipper);
            else if (happening == 'B') Now().Help(SkipperType::BoostersSkipper);
            else Play({&happening, 1});
        }
        EXPECT_EQ(sprint->players[1].sprintLevel, c.opponent) << c.levels;
    }
}

TEST_F(RaceTest, ASprintBeginsByItsRowsAndRestsWhileTheyAreGone) {
    // Neither map 9 nor sprint 5 has a row, so the last map and the last sprint stand in for them.
    EXPECT_EQ(Race::Begin<PetShowSprintData>(rules, 9, 5)->mapId, 2);
    EXPECT_EQ(Race::Begin<PetShowSprintData>(rules, 9, 5)->sprintNumber, 2);   // the last one comes again
    EXPECT_FALSE(Race::Begin<SprintData>({data, "hard"}, 1, 0));
    Put({2, 0, 0, 0});
    // With its rows gone the sprint is not sound, but the record is kept: once they are back, the
    // present won at level 2 is still owed.
    const auto sprints = std::exchange(data.sprintConfigCollection, {});
    EXPECT_FALSE(Now().IsSound());
    data.sprintConfigCollection = sprints;
    EXPECT_EQ(Now().Owed().size(), 1u);
}

TEST_F(RaceTest, TellsTheMostImportantOfWhatHasHappenedSinceThePlayerLooked) {
    struct Case {
        std::vector<int> before, now;
        RaceNews news;
    };
    // Several things can be true at once, and the table fixes which is told. In the sixth row bot
    // 3 catches up while bot 2 overtakes, and overtaking wins; in the seventh bot 1 overtakes and
    // takes the present, and the present wins.
    const Case cases[] = {
        {{1, 0, 0, 0}, {1, 0, 0, 0}, RaceNews::None},
        {{1, 0, 0, 0}, {2, 0, 0, 0}, RaceNews::WeReachedIntermediateReward},
        {{2, 0, 0, 0}, {3, 0, 0, 0}, RaceNews::TwoLevelsToFinish},
        {{2, 0, 0, 0}, {4, 0, 0, 0}, RaceNews::OneLevelToFinish},
        {{1, 0, 0, 0}, {1, 1, 0, 0}, RaceNews::WeWereCaughtUp},
        {{2, 1, 0, 0}, {2, 1, 3, 2}, RaceNews::WeWereOvertaken},
        {{1, 1, 0, 0}, {1, 2, 0, 0}, RaceNews::OurIntermediateRewardHasBeenTaken},
        {{3, 4, 0, 0}, {3, 5, 0, 0}, RaceNews::OurGoldResultRewardHasBeenTaken},
        {{3, 5, 4, 0}, {3, 5, 5, 0}, RaceNews::OurSilverResultRewardHasBeenTaken},
    };
    for (const Case& c : cases) {
        sprint = Race::Begin<SprintData>(rules, 1, 0);
        Put(c.before);
        const RaceSeen seen = RaceSeen::Of(Now());
        Put(c.now);
        EXPECT_EQ(FindRaceNews(Now(), seen), c.news) << ToText(c.news);
        // Compared with a look taken just now there is nothing to tell, so news does not repeat
        // itself.
        EXPECT_EQ(FindRaceNews(Now(), RaceSeen::Of(Now())), RaceNews::None);
    }
}

}
