#pragma once
#include "tournaments/contest/ContestServer.h"

namespace velmora {

/// What a player has done for his team in a round: for his union, or in a race the room in which he drives.
struct ContestRecord {
    std::string team;
    std::int64_t score = 0;
    int taken = 0;   // presents, each a bit
};
/// Who moves to another union meanwhile has several. The one that he has helped most comes first.
std::vector<ContestRecord> RecordsOf(ServerPlayer& caller, const ContestRound& round);

/// Of a player, or of a union.
int LeagueOf(ServerPlayer& caller, const ContestRound& contest, std::string_view who);
void SetLeague(ServerPlayer& caller, const ContestRound& contest, std::string_view who, int league);

/// In what contests differ on the server.
struct ServedContest {
    ContestRound contest;
    std::string (*team)(ServerPlayer& caller, const ContestRound& round);    // the player's now; empty: none yet
    std::string (*enter)(ServerPlayer& caller, const ContestRound& round);   // gives it a place on a board, and says which it is
    int (*mostADay)(ServerPlayer& caller, const ContestRound& round);
    ContestState (*describe)(ServerPlayer& caller, const ContestRound& round, const std::string& team);
    void (*settle)(ServerPlayer& caller, const ContestRound& round, const std::string& team);   // leads on to the next league

    GetTournamentsStateResponse DescribeAll(ServerPlayer& caller) const;
    void Write(ServerPlayer& caller, const WriteTournamentRecordPayload& asked) const;
    GetTournamentsStateResponse Activate(ServerPlayer& caller, const ActivateRaceTournamentRewardsPayload& asked) const;
    /// Each player closes it for himself. Asked again, it says yes and changes nothing.
    void Collect(ServerPlayer& caller, const CollectTournamentRewardPayload& asked) const;

private:
    std::vector<ContestRound> RoundsToClose(ServerPlayer& caller) const;
};

/// The calls of a contest. Each has names of its own for the same.
struct ContestAnswers {
    ContestAnswers(const ServedContest& contest, std::string_view state, std::string_view write, std::string_view collect);
    const ServerAnswer state, write, collect;
};

}
