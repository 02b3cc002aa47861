#pragma once
#include "engine/record/Fields.h"
#include "messages/tournament-grpc-model/model.h"

namespace velmora {

struct LeagueLadder;

/// As servers write it: "iron".
std::string NameOfLeague(int league);

/// Who stands on a board: a player, or a union.
struct ContestRacer {
    std::string Id, DisplayName;
    std::string Avatar;   // as servers know it, a JSON text
    std::int64_t Score = 0;
    void Describe(Fields& f) { f(FIELDS(Id, DisplayName, Avatar, Score)); }
    bool operator==(const ContestRacer&) const = default;
};

/// So many of an item of the wallet.
struct TournamentReward {
    std::string Id;
    int Count = 0;
    void Describe(Fields& f) { f(FIELDS(Id, Count)); }
};
struct TournamentRewards {
    std::vector<TournamentReward> Items;
    void Describe(Fields& f) { f(FIELDS(Items)); }
};

struct TournamentIntermediateReward : TournamentReward {
    std::string CashId;       // by which the server knows it
    bool Activated = false;   // the server has given it away
    void Describe(Fields& f) {
        TournamentReward::Describe(f);
        f(FIELDS(CashId, Activated));
    }
};
/// A present on the way.
struct TournamentIntermediateRewards {
    int Milestone = 0;   // the score that leads there
    std::vector<TournamentIntermediateReward> Items;
    bool Available = false;   // it was reached
    /// Given away by the server, whether or not its answer has arrived.
    bool IsOpen() const;
    void Describe(Fields& f) { f(FIELDS(Milestone, Items, Available)); }
};
struct LeagueIntermediateReward {
    std::string League;
    std::vector<TournamentIntermediateRewards> Rewards;
    void Describe(Fields& f) { f(FIELDS(League, Rewards)); }
};

/// One contest, as the server describes it. Times are in seconds since 1970.
struct ContestState {
    std::string Id, RoomId;
    std::string Home;   // the union for which it is described; when it is over, the one that the player has helped, wherever he is now
    std::int64_t StartTime = 0, EndTime = 0;
    std::int64_t CalculationTime = 0;   // so long before its end no points count any more
    std::string League, Goal;
    int IncreaseLeaguePlace = 0;   // the last place that leads up a league, from 1
    int DecreaseLeaguePlace = 0;   // the first one that leads down
    std::vector<ContestRacer> UsersLeaderboard, UnionsLeaderboard;
    std::vector<ContestRacer> UnionUsersLeaderboard;           // the members of the player's union
    std::vector<TournamentRewards> Rewards, PersonalRewards;   // by place
    std::vector<TournamentIntermediateRewards> IntermediateRewards;

    velmora::League LeagueType() const;
    LeagueLadder Ladder() const;
    /// 1 for a place (from 1) that leads up, -1 for one that leads down.
    int GetNextLeagueOffset(int place) const;
    velmora::League LeagueAfter(int place) const;   // 0: he stands on no board, and stays
    int ReachedMilestones() const;
    void Describe(Fields& f);
};

struct GetTournamentsStateResponse {
    std::vector<ContestState> ActiveTournaments, FutureTournaments, CompletedTournaments;
    void Describe(Fields& f) { f(FIELDS(ActiveTournaments, FutureTournaments, CompletedTournaments)); }
};

/// Who is best in the whole world, or where the player lives.
struct GlobalRatingLeaderboardItem : ContestRacer {
    std::int64_t Rank = 0;
    void Describe(Fields& f) {
        ContestRacer::Describe(f);
        f(FIELDS(Rank));
    }
    bool operator==(const GlobalRatingLeaderboardItem&) const = default;
};
struct GetTournamentGlobalRatingResponse {
    std::vector<GlobalRatingLeaderboardItem> Records;
    GlobalRatingLeaderboardItem OwnerRecord;
    void Describe(Fields& f) { f(FIELDS(Records, OwnerRecord)); }
    bool operator==(const GetTournamentGlobalRatingResponse&) const = default;
};

// What is asked.

struct WriteTournamentRecordPayload {
    std::string TournamentId;
    std::int64_t Score = 0;   // gained since the last record
    void Describe(Fields& f) { f(FIELDS(TournamentId, Score)); }
};
struct CollectTournamentRewardPayload {
    std::string TournamentId;
    void Describe(Fields& f) { f(FIELDS(TournamentId)); }
};
inline constexpr const char* regattaSetting = "regata_Cleaning-0";   // by which the lists of regattas are asked for
struct GetTournamentSettingDataPayload {
    std::string TournamentId, TournamentSettingId;
    void Describe(Fields& f) { f(FIELDS(TournamentId, TournamentSettingId)); }
};
struct GetTournamentsLeaguesIntermediateRewardsResponse {
    std::vector<LeagueIntermediateReward> LeaguesRewards;
    void Describe(Fields& f) { f(FIELDS(LeaguesRewards)); }
};
struct GetRaceTournamentLeagueResponse {
    std::string League;
    void Describe(Fields& f) { f(FIELDS(League)); }
};
struct DebugCreateTournamentBotsPayload {
    std::string TournamentId;   // where several use the same call
    int BotsCount = 0;
    std::int64_t BotScores = 0;   // what the best of them reaches
    void Describe(Fields& f) { f(FIELDS(TournamentId, BotsCount, BotScores)); }
};
struct ActivateRaceTournamentRewardsPayload {
    struct Item {
        std::string Id, CashId;
        void Describe(Fields& f) { f(FIELDS(Id, CashId)); }
    };
    std::string TournamentId;
    std::vector<Item> Rewards;
    void Describe(Fields& f) { f(FIELDS(TournamentId, Rewards)); }
};

}
