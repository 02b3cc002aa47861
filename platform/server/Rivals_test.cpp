/*
 * Checks two things about the invented rivals: that one seed gives the same board each time, with
 * scores that only climb, and that the score set for the best one leaves a frequent winner first
 * in about a third of his rounds. The second is measured by playing simulated rounds with a fixed
 * random seed.
 */
#include "platform/server/Rivals.h"
#include "engine/Format.h"
#include "engine/Random.h"
#include <cmath>
#include <gtest/gtest.h>
#include <set>

namespace velmora {

TEST(Rivals, AreTheSameForEverybodyAndOnlyGetOn) {
    const std::vector<Rival> rivals = InventRivals("a room", 49), again = InventRivals("a room", 49);
    std::set<std::string> names, ids;
    for (std::size_t i = 0; i < rivals.size(); ++i) {
        names.insert(rivals[i].name);
        ids.insert(rivals[i].id);
        int last = 0, steps = 0;
        // The clock starts 100 before the beginning and stops 100 past the end, so the standstill
        // on both sides is covered too.
        for (int now = 0; now <= 1100; ++now) {
            const int score = ScoreAt(rivals[i], 100, 1000, now, 500);
            EXPECT_GE(score, last);
            steps += score > last;
            last = score;
            EXPECT_EQ(score, ScoreAt(again[i], 100, 1000, now, 500));
        }
        EXPECT_EQ(last, std::lround(rivals[i].skill * 500));
        // Each step adds at least one point, so somebody who ends with 5 can't take eight steps.
        EXPECT_GE(steps, std::min(last, 8));
    }
    EXPECT_EQ(names.size(), 49);
    EXPECT_EQ(ids.size(), 49);
    EXPECT_EQ(rivals[0].skill, 1);
    EXPECT_NE(InventRivals("another room", 1)[0].id, rivals[0].id);
}

/// Rounds of three and a half days, in which he wins most of his levels.
static double FirstPlaces(int levelsADay, double won) {
    constexpr int rounds = 2000;
    Random random(7);
    double usual = 200;   // nobody knows him yet
    int first = 0;
    for (int round = 0; round < rounds; ++round) {
        int score = 0;
        for (int level = int(levelsADay * random.Float(2.5f, 4.5f)); level > 0; --level)
            if (random.Float() < won) score += random.Int(12, 30);
        // Compared before this score flows into the usual one, so the target rests on earlier
        // rounds only.
        first += score >= MostAgainst(Format("round {0}", round), usual);
        // Half old, half new: after 200, a round of 100 leaves 150.
        usual = (usual + score) / 2;
    }
    return first / double(rounds);
}

TEST(Rivals, LetWhoWinsMostOfHisLevelsComeFirstInOneOfThreeRounds) {
    for (const int levelsADay : {2, 6, 15, 50})
        for (const double won : {0.65, 0.8, 0.95}) EXPECT_NEAR(FirstPlaces(levelsADay, won), 1 / 3., 0.1) << levelsADay << " " << won;
}

}
