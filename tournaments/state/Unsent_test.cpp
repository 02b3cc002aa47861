/*
 * Checks how local and server state are joined, on states built by hand and without a server.
 * Points must leave the list once the server has counted them or accepts no more, and untaken
 * prizes must outlive a server that no longer knows their tournament.
 */
#include "tournaments/state/Unsent.h"
#include "messages/tournament-grpc-model/commons.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(Unsent, PointsAreForgottenOnlyWhenTheServerHasThemOrTakesThemNoMore) {
    // The cases need one mode that adds points up and one that counts the best run.
    const TournamentMode &regular = TournamentMode::Regular, &letters = TournamentMode::TopGrade;
    using enum TournamentStatus;
    // What is shown follows from what is left: in the regular mode the sum, 120 + 10 = 130, and
    // for letters the larger one, so 20 and 30 give 30.
    struct {
        const TournamentMode& mode;
        UnsentPoints points;
        int counted;   // by the server
        TournamentStatus status;
        int left, shown;
    } cases[] = {
        {regular, {"now", 30, 0, 0}, 100, Progress, 30, 130},
        {regular, {"now", 30, 20, 100}, 100, Progress, 30, 130},   // the report never arrived
        {regular, {"now", 30, 20, 100}, 120, Collect, 10, 130},    // only its answer got lost
        {regular, {"now", 20, 20, 100}, 120, Progress, 0, 120},
        {regular, {"now", 30, 0, 0}, 100, Calculation, 0, 100},
        {regular, {"last week", 30, 0, 0}, 100, Progress, 0, 100},
        {letters, {"now", 30, 30, 20}, 20, Progress, 30, 30},
        {letters, {"now", 30, 30, 20}, 30, Progress, 0, 30},
        {letters, {"now", 30, 0, 0}, 50, Progress, 0, 50},
    };
    for (const auto& [mode, points, counted, status, left, shown] : cases) {
        TournamentState state;
        tournaments::Tournament& tournament = (state.*mode.block.active).Add();
        tournament.id.OrNew().value = "now";
        tournament.status = status;
        (state.*mode.block.profile).OrNew().currentScore = counted;
        std::vector<UnsentPoints> unsent{points};
        // Forgetting comes before showing; the other way round, points already counted would be in
        // the shown score twice.
        ForgetWhatArrived(unsent, state);
        EXPECT_EQ(unsent.empty() ? 0 : unsent[0].score, left) << points.tournamentId << points.score << " " << counted;
        EXPECT_TRUE(unsent.empty() || unsent[0].sent == 0);
        EXPECT_EQ(((*Shown(state, unsent, nullptr)).*mode.block.profile)->currentScore, shown);
    }
}

// An empty state stands for a server that has lost everything. Of the two finished tournaments
// only the one with an untaken prize may come back.
TEST(Unsent, PrizesOfATournamentThatTheServerHasForgottenCanStillBeTaken) {
    for (const TournamentMode* mode : TournamentMode::All()) {
        TournamentState before;
        for (const char* id : {"taken", "owed"}) {
            tournaments::Tournament& over = (before.*mode->block.completed).Add();
            over.id.OrNew().value = id;
            Reward& prize = over.result.OrNew().rewards.OrNew().rewards.Add();
            prize.id.OrNew().value = "first place";
            prize.activated = std::string_view(id) == "taken";
        }
        const auto shown = Shown(TournamentState(), {}, before.Clone());
        ASSERT_EQ(((*shown).*mode->block.completed).size(), 1u);
        EXPECT_EQ(((*shown).*mode->block.completed)[0].id->value, "owed");
        // Feeds the result in as both the new and the old state: the owed tournament is already
        // listed, so it must not be inserted again.
        EXPECT_EQ(((*Shown(*shown, {}, shown)).*mode->block.completed).size(), 1u) << "once";
    }
}

}
