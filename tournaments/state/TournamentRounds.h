#pragma once
#include "tournaments/state/TournamentMode.h"
#include <cstdint>
#include <limits>
#include <optional>

namespace velmora {

/// One round of a mode on the server. All about it follows from its number.
struct TournamentRound {
    const TournamentMode& mode;
    int number;
    std::int64_t begin, end;   // seconds since 1970
    TournamentType type;
    TournamentTargetType target;

    // After the players' time their last points arrive, then all is added up.
    std::int64_t CollectTime() const { return end - 20 * 60; }
    std::int64_t CalculationTime() const { return end - 10 * 60; }
    TournamentStatus StatusAt(std::int64_t now) const;
    bool TakesPointsAt(std::int64_t now) const { return begin <= now && now < CalculationTime(); }

    /// The hotel that stands for its time and belongs to it; empty: it is played everywhere.
    std::string House() const;

    double Days() const { return double(end - begin) / 86400; }

    std::string Id() const;
    /// Gifts for all come earlier where all together won't bring more than `reach`.
    Shared<TournamentMetaInfo> Rules(League league, int reach = std::numeric_limits<int>::max()) const;

    static std::optional<TournamentRound> Find(std::string_view id);
    /// The one that runs, or else the next one.
    static TournamentRound At(const TournamentMode& mode, std::int64_t now);
    TournamentRound Next() const { return At(mode, end); }
};

/// What a kind of points is worth.
struct TournamentPoints {
    int qualification;   // so many open the way to the board
    int usual;           // what somebody of whom nothing is known brings in a day
    int mostADay;        // nobody earns more
    static const TournamentPoints& Of(TournamentTargetType target);
};

}
