/*
 * Counts how often the player climbs into the wanted places of a tournament, and lets a click in a
 * comment open the running tournament's board. The count breaks when a tournament starts. The
 * click does nothing until that board has been shown once.
 */
#include "core/events/FeatureEvents.h"
#include "level/comments/CommentClick.h"
#include "state/conditions/Counting.h"
#include "tournaments/regular/TournamentWindows.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include "tournaments/state/TournamentsUIPersistentData.h"

namespace velmora {

namespace {

constexpr int fewestOnBoard = 4;   // third of three is no news

struct PlaceFilter {
    explicit PlaceFilter(const CountingFilter& filter) : target(int(filter.Number("TargetPlace", 1))) {}
    bool Has(int place) const { return place >= 0 && place < target; }
    const int target;   // from 1
};
const Counting reached(
    "TournamentPlaceReached",
    [](const TournamentPlaceChanged& e, const PlaceFilter& wanted) -> int {
        // Only the step from outside to inside counts. With TargetPlace 3 the places 0 to 2 are
        // inside: from 5 to 2 counts, from 2 to 0 does not.
        return e.ParticipantsCount >= fewestOnBoard && wanted.Has(e.Place) && !wanted.Has(e.PrevPlace);
    },
    [](const TournamentStarted&) { return Counting::Broken; });

/// As soon as the player knows the board.
void OpenKnownLeaderboard() {
    TournamentController& tournaments = Inject();
    TournamentsUIPersistentDataProvider& seen = Inject();
    const auto active = tournaments.ActiveTournament();
    if (active && seen.Data().LeaderboardsShown.GetLastValue(TournamentDataUtils::IdOf(active))) OpenLeaderboard(*active);
}
const CommentClick openLeaderboard("OpenTournamentLeaderboard", &OpenKnownLeaderboard);

}

}
