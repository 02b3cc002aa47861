#pragma once
#include "engine/record/Fields.h"
#include "messages/tournament-grpc-model/model.h"
#include <span>

namespace velmora {

struct TournamentsRemoteSettingsData;

/// Where the tournaments of one mode stand in what the server tells.
struct TournamentBlock {
    Shared<TournamentUserProfile> TournamentState::*profile;
    List<tournaments::Tournament> TournamentState::*active;      // the first one is meant
    List<tournaments::Tournament> TournamentState::*completed;   // too
    Shared<tournaments::UnixTimestamp> TournamentState::*nextTime;
    TournamentType TournamentState::*nextType;   // null where all are alike, as the next
    TournamentTargetType TournamentState::*nextTarget;
};

/// One kind of tournaments among players. They all run on the TournamentController; a row here says what is its own.
struct TournamentMode {
    std::string_view feature;   // its name for the switchboard and for weak devices
    std::string_view type;      // and in the reports
    std::string_view qualificationPrize, placePrize;   // as which prizes are reported when they are shown; {0} is the tournament's id
    bool TournamentsRemoteSettingsData::*isOn;
    TournamentBlock block;
    const char* report;      // the call that takes points to the server
    bool isBestRunCounted;   // and reported whole; else points add up, and the new ones are reported
    bool outranksRegular;    // while the player can take part in one, there is no regular tournament for him
    std::string_view chest =
        "pictures/icons/present";   // in which a place's prize comes; {0}: 0 to 2 for the first three, 3 for all others

    static const TournamentMode Regular, TopGrade, SkyVoyage, GrandPrix;
    static std::span<const TournamentMode* const> All();
    /// That to which a tournament of this type belongs.
    static const TournamentMode& Of(TournamentType type);
    static const TournamentMode& Of(const tournaments::Tournament& tournament);
    bool operator==(const TournamentMode& other) const { return this == &other; }
};

/// In each kind of points the player has a league of its own.
struct TournamentLeagueGroup {
    TournamentTargetType target;
    std::string_view name;   // by which the server knows it
    League TournamentUserProfile::*league;

    /// Null for points that know no leagues.
    static const TournamentLeagueGroup* Of(TournamentTargetType target);
    static std::span<const TournamentLeagueGroup> All();
};

}
