#pragma once
#include "platform/server/ServerAnswer.h"
#include "tournaments/contest/ContestState.h"
#include <span>

namespace velmora {

// What contests have in common on the server. They begin on a day of each week and follow each other for ever.

inline constexpr std::int64_t serverDay = 86400, serverWeek = 7 * serverDay;

struct ContestRound {
    std::string_view name;
    int weekday = 0, days = 0;   // its first one, from Monday as 0
    bool hasTasks = false;       // they bring its points; there are presents on the way
    std::int64_t number = 0;     // since 1970

    static constexpr std::int64_t calculation = 600;   // seconds before its end in which no points count

    /// The one that takes place, or was the last one.
    ContestRound At(std::int64_t now) const { return Numbered((now - First()) / serverWeek); }
    ContestRound Next() const { return Numbered(number + 1); }
    ContestRound Numbered(std::int64_t which) const {
        ContestRound round = *this;
        round.number = which;
        return round;
    }
    std::int64_t Begin() const { return number * serverWeek + First(); }
    std::int64_t End() const { return Begin() + days * serverDay; }
    std::int64_t LastPoints() const { return End() - calculation; }
    std::int64_t DaysLeft(std::int64_t now) const { return (End() - 1 - now) / serverDay + 1; }   // today counts, too
    std::string Id() const;

    /// Refuses what is no running round of this name.
    void CheckTakesPoints(std::string_view id, std::int64_t now) const;
    /// Its dates, and the league's rules.
    ContestState Describe(int league) const;

private:
    std::int64_t First() const { return (4 + weekday) * serverDay; }   // 1970 began on a Thursday
};

inline constexpr int leagueCount = 5;
/// What the tasks of a day bring, by league: to somebody who does most of them, and at the very most. A test compares them with the tasks.
inline constexpr int usualADay[leagueCount] = {50, 65, 80, 95, 110};
inline constexpr int mostADay[leagueCount] = {300, 350, 400, 450, 500};
/// Where the one with this id stands, from 1; 0 when he is not there.
int PlaceOn(const std::vector<ContestRacer>& board, const std::string& id);

using ServerItems = std::initializer_list<std::pair<const char*, int>>;
std::vector<TournamentRewards> ToRewards(std::span<const ServerItems> prizes);

/// Presents on the way, the last one where most come in the end.
std::vector<TournamentIntermediateRewards> ToMilestones(std::span<const ServerItems> presents, double usual, std::int64_t score, int taken);
int BitOf(const TournamentIntermediateRewards& milestone);   // in what a player has taken
/// What is taken after this request: only what was reached.
int TakeMilestones(const std::vector<TournamentIntermediateRewards>& all, const ActivateRaceTournamentRewardsPayload& asked, int taken);

inline constexpr int ratingLength = 50;
/// The first of them, and where `me` stands: at the end when he is not among them.
GetTournamentGlobalRatingResponse ToRating(std::vector<ContestRacer> all, ContestRacer me);

// The lists of regattas. The calls are those of the races.
GetTournamentGlobalRatingResponse RateUnions(ServerPlayer& caller);
std::vector<LeagueIntermediateReward> RegattaMilestones();

}
