#pragma once
#include "engine/record/Fields.h"

namespace velmora {

// What testers ask the server for. It refuses everybody else.

struct PlayerTournamentsAddBotPayload {
    int Scores = 0, Count = 0;
    void Describe(Fields& f) { f(FIELDS(Scores, Count)); }
};
struct PlayerTournamentsAddScoresPayload {
    int Scores = 0;
    void Describe(Fields& f) { f(FIELDS(Scores)); }
};
struct PlayerTournamentsChangeLeaguePayload {
    std::string LeagueGroup, League;
    void Describe(Fields& f) { f(FIELDS(LeagueGroup, League)); }
};

}
