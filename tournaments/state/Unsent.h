#pragma once
#include "tournaments/state/TournamentMode.h"

namespace velmora {

/// Points of one tournament that the server does not know yet.
struct UnsentPoints {
    std::string tournamentId;
    int score = 0;    // new ones; where the best run counts, that run
    int sent = 0;     // of these were on their way when the answer was lost, or the game ended
    int before = 0;   // what the server had then
    void Describe(Fields& f) { f(FIELDS(tournamentId, score, sent, before)); }
};

/// The room of a board on which the player stands alone: until the server has told who plays there.
inline constexpr std::string_view localTournamentRoom = "LocalRoom";

/// Points that the player has won are his at once: his score, his own row, and what he gets for qualifying.
void AddPoints(TournamentState& state, const TournamentMode& mode, int points);

/// How things stand for the player: what the server has said, with all on top that it does not know yet. What he has taken in the state
/// that was shown before stays taken, wherever the server lists it now.
Shared<TournamentState> Shown(const TournamentState& fromServer, const std::vector<UnsentPoints>& unsent,
                              const Shared<TournamentState>& before);

/// The server has spoken after a lost answer: whatever it has counted meanwhile is sent no more, nor what belongs to no running tournament.
void ForgetWhatArrived(std::vector<UnsentPoints>& unsent, const TournamentState& fromServer);

}
