#pragma once
#include "meta/ranking/League.h"
#include "meta/ranking/Ranking.h"
#include "platform/server/ServerAnswer.h"
#include "tournaments/state/TournamentRounds.h"

namespace velmora {

/// How a player stands in a round.
struct TournamentEntry {
    TournamentRound round;
    int score = 0;
    std::int64_t changed = 0;
    League league{};
    std::string room;         // empty: he has not qualified
    int most = 0;             // of his rivals
    std::int64_t ended = 0;   // when it was settled what he gets; 0: not yet
    League newLeague{};

    bool IsQualified() const { return !room.empty(); }
    /// What all on his board will bring together.
    int Reach() const;
    /// How busy the players are against whom he stands.
    GrandPrixGroup Group() const;
};

/// A player's tournaments, as the server keeps them.
class TournamentPlayer {
public:
    static constexpr int seats = 50;   // on a board

    /// What is over by now gets settled.
    explicit TournamentPlayer(ServerPlayer& caller) : caller(caller) { SettleWhatIsOver(); }

    TournamentEntry EntryOf(const TournamentRound& round) const;
    /// Those that are over, the newest first.
    std::vector<TournamentEntry> Past() const;
    std::vector<Ranking::Row> Board(const TournamentEntry& entry) const;
    League LeagueIn(TournamentTargetType points) const { return StandingIn(points).league; }

    /// No more than can be won until now. Refuses what comes too late.
    void Earn(const TournamentMode& mode, int score);
    void Add(const TournamentRound& round, int score);

    /// A prize is known by a name of its own in its tournament.
    bool HasTaken(const TournamentRound& round, std::string_view prize) const;
    void Take(const TournamentRound& round, std::string_view prize);

    // For testers
    void SeatAnother(const TournamentEntry& beside, int score);
    void SetLeague(const TournamentLeagueGroup& group, League league);

private:
    struct Standing {
        League league{};
        double usual = 0;   // what he brings in a day
    };
    Standing StandingIn(TournamentTargetType points) const;
    void Save(TournamentTargetType points, Standing standing);
    std::vector<TournamentEntry> Entries() const;
    void Save(const TournamentEntry& entry);
    void SettleWhatIsOver();
    void Qualify(TournamentEntry& entry);

    ServerPlayer& caller;
};

}
