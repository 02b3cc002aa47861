#pragma once
#include "messages/tournament-grpc-model/model.h"
#include <span>

namespace velmora {

/// Where the tournaments of one mode stand in what the server tells.
struct TournamentBlock {
    Shared<TournamentUserProfile> TournamentState::*profile;
    List<tournaments::Tournament> TournamentState::*active;      // the first one is meant
    List<tournaments::Tournament> TournamentState::*completed;   // too
    Shared<tournaments::UnixTimestamp> TournamentState::*next;
};

/// Which modes run: the remote setting "Tournaments". What a setting that has come does not name is off.
struct TournamentsRemoteSettingsData {
    bool Enabled = true;
    bool TournamentEnabled = true;
    bool GrandPrixEnabled = true;
    bool TicketsEnabled = true;
    bool BoostersEnabled = true;
    bool ClearProgress = false;
    bool TopGradeEnabled = true;
    bool DodozTreasuresEnabled = false;
    bool DodozTreasuresPaused = false;
    bool SkyVoyageEnabled = true;
    void Describe(Fields& f);
};

/// One kind of tournaments among players. They all run on the TournamentController; a row here says what is its own.
struct TournamentMode {
    std::string_view feature;   // its name for the switchboard and for weak devices
    bool TournamentsRemoteSettingsData::*isOn;
    TournamentBlock block;
    std::string_view report;   // the call that takes points to the server
    bool isBestRunCounted;     // and reported whole; else points add up, and the new ones are reported

    static const TournamentMode Regular, TopGrade, SkyVoyage;
    static std::span<const TournamentMode* const> All();
    static const TournamentMode& Of(const tournaments::Tournament& tournament);
};

}
