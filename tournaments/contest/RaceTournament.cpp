/*
 * Describes the race to the general Contest code and registers it with the game. The facade's
 * constructor only fills in a row of names and callbacks, which Contest then works from. The
 * objects at namespace scope register themselves when the program starts: one answers which
 * rewards are still owed, the other puts the facade and its live feature into the container. Their
 * lambdas look the facade up when they run, not when they are built.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/RaceTournamentData.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/AvailabilityDataSet.h"
#include "tournaments/contest/LiveContest.h"

namespace velmora {

namespace {

// A feature without an entry counts as unlocked at LevelId::MaxValue, so missing data keeps the
// race closed instead of opening it to beginners.
LevelId UnlockLevel() {
    ApplicationConfig<AvailabilityDataSet>& availability = Inject();
    return availability.DataSet().TryGetFeatureAvailabilityData("RaceTournament").value_or(LevelId::MaxValue);
}

std::string Me() {
    GameServerAuth& auth = Inject();
    return auth.UserId();
}

ContestSave SavedRace(PlayerState& state) {
    RaceTournamentData& saved = state.raceTournamentData.OrNew();
    return {saved.tournamentSyncRewards, saved.points.OrNew(),
            ContestSave::Last{saved.lastTournamentId, saved.lastTournamentEndTime, saved.hasTutorShown,
                              saved.hasTutorShownOnTournamentRestart}};
}

const OwedRewards owed("RaceTournament", [] {
    RaceTournamentFacade& race = Inject();
    return race.Owed();
});

struct LiveRace : LiveContest {
    explicit LiveRace(RaceTournamentFacade& race = Inject()) : LiveContest(race, "Race") {}
};

const Installer raceTournamentInstaller("RaceTournamentInstaller", [](Container& c) {
    c.Single<RaceTournamentFacade>();
    c.Single<LiveRace>().As<ILiveFeature>();
    AtStart<RaceTournamentFacade>(c);
});
}

// Here board and own are the same list, because the player himself is the racer and Me gives his
// user id. In a contest of unions the two differ.
RaceTournamentFacade::RaceTournamentFacade()
    : Contest({.gate = {.key = "ZAD_RaceTournament", .unlockLevel = &UnlockLevel, .group = "race_tournament"},
               .file = "RaceTournament",
               .points = ItemIds::RaceTournamentPoints,
               .source = "race_tournement",
               .state = "get_race_tournament_state",
               .league = "get_race_tournament_league",
               .write = "write_race_tournament_record",
               .collect = "collect_race_tournament_reward",
               .activate = "activate_race_tournament_rewards",
               .board = &ContestState::UsersLeaderboard,
               .me = &Me,
               .own = &ContestState::UsersLeaderboard,
               .saved = &SavedRace}) {}
}
