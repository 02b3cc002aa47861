/*
 * Hangs the race into the lobby: its start, its presents on the way, its end and the lesson in its
 * main window. The first three are shared course steps filled in with RaceParts, and one static
 * object at the end names them all to the lobby.
 */
#include "tournaments/course/ContestSteps.h"
#include "tournaments/course/ContestTutor.h"
#include "tournaments/race/RaceTournamentWindows.h"

namespace velmora {

namespace {

struct RaceTournamentStartEventActivity : CourseStart<RaceParts> {};
struct RaceTournamentReceiveIntermediateRewardActivity : CoursePresent<RaceParts> {};
struct RaceTournamentEndEventActivity : CourseEnd<RaceParts> {};

struct RaceTournamentMainWindowTutor : StepOf<RaceTournamentFacade, ContestTutor> {
    std::string_view Id() const override { return "race"; }
    std::string_view Terms() const override { return "RaceTournament/RaceTournament"; }
    std::vector<Step> Steps(bool isFirst) const override {
        const Step task{4, "firstTask", true}, start{5, "startButton", true, TalkerAnchor::BottomLeft};
        // Who has had the lesson before gets steps 3 to 6; the first time it runs from 1 to 9.
        if (!isFirst) return {{3}, task, start, {6}};
        return {{1}, {2}, {3, "taskTab"}, task, start, {6}, {7, "raceTab"}, {8, "ratingTab", false, TalkerAnchor::BottomLeft}, {9}};
    }
};

const LobbySteps<RaceTournamentStartEventActivity, RaceTournamentReceiveIntermediateRewardActivity, RaceTournamentEndEventActivity,
                 RaceTournamentMainWindowTutor>
    steps;

}

}
