#pragma once
#include "core/files/PersistentDataProvider.h"
#include "meta/ranking/LastShown.h"
#include "state/wallet/CashData.h"
#include "tournaments/contest/ContestState.h"

namespace velmora {

/// How one ended, and what the player got for it.
struct ContestEnd {
    ContestState state;
    CashData prizes;   // credited already
    void Describe(Fields& f) { f(FIELDS(state, prizes)); }
};

/// What a contest keeps beside the player's state: what the server said last, and what the player has seen.
struct ContestData : PersistentDataBase {
    static constexpr int LocalVersion = 1;

    Opt<GetTournamentsStateResponse> state;
    std::string tournamentId;   // of the one that takes place: to it belongs what follows
    bool isAnnounceShown = false, isQualified = false;
    bool hasPlayed = false;        // for the union in which the player is
    bool isPreviewShown = false;   // ever, before one took place

    Opt<ContestState> lastCompleted;   // closed by the player
    std::int64_t completedAt = 0;
    Opt<ContestEnd> unseenEnd;   // known before the server closes it, until he has seen it

    LastShown<int> shownPlace, shownScore;
    LastShown<OrderedMap<std::string, int>> shownScores;             // by racer
    LastShown<OrderedMap<std::string, std::string>> shownVehicles;   // the same
    int lobbyButtonState = 0;
    std::string lobbyQuestId;

    LastShown<GetTournamentGlobalRatingResponse> globalRating, regionalRating;
    void Describe(Fields& f) {
        f(FIELDS(state, tournamentId, isAnnounceShown, isQualified, hasPlayed, isPreviewShown));
        f(FIELDS(lastCompleted, completedAt, unseenEnd, shownPlace, shownScore, shownScores, shownVehicles, lobbyButtonState,
                 lobbyQuestId));
        f(FIELDS(globalRating, regionalRating));
    }
};

}
