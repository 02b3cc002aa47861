/*
 * Works out tournament rounds by arithmetic, with nothing stored: a mode and a number lead through
 * the table of seasons to the times, the type and the target. At goes from a moment to a number,
 * Find from an id to a number, and both let RoundOf build the round. Ids carry just the name and
 * the number, so a changed table gives old ids other times and kinds.
 */
#include "tournaments/state/TournamentRounds.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/time/DateTime.h"
#include "messages/tournament-grpc-model/commons.h"
#include <charconv>

namespace velmora {

using namespace tournaments;

namespace {

// 1 January 1970 was a Thursday, so the first Monday is day 4, counted from 0.
constexpr std::int64_t day = 86400, firstMonday = 4 * day;

/// Regular rounds from Monday to Thursday and from Friday to Sunday, always. At week-ends the last hotel has letters and the sky voyage
/// in turn. Times are days of two weeks. The Grand Prix has its dates in the year.
struct Season {
    const TournamentMode& mode;
    std::string_view name;
    std::vector<std::pair<int, int>> rounds;
    std::vector<std::pair<TournamentType, TournamentTargetType>> kinds;   // one after the other
    std::vector<std::pair<int, int>> dates = {};                          // month and day: there the rounds begin instead, each year
};
const Season seasons[] = {
    {TournamentMode::Regular,
     "tournament",
     {{0, 4}, {4, 7}, {7, 11}, {11, 14}},
     {{TournamentType::Public, TournamentTargetType::Likes},
      {TournamentType::Personal, TournamentTargetType::Smiles},
      {TournamentType::Personal, TournamentTargetType::Keys}}},
    {TournamentMode::TopGrade, "topgrade", {{4, 7}}, {{TournamentType::TournamentHighClass, TournamentTargetType::Feedback}}},
    {TournamentMode::SkyVoyage, "skyvoyage", {{11, 14}}, {{TournamentType::TournamentSkyVoyage, TournamentTargetType::Fuel}}},
    {TournamentMode::GrandPrix,
     "grandprix",
     {{0, 14}, {0, 14}, {0, 14}, {0, 14}},
     {{TournamentType::TournamentGrandPrixTypePersonal, TournamentTargetType::Scores}},
     {{1, 28}, {6, 3}, {8, 19}, {11, 12}}},
};

const Season& SeasonOf(const TournamentMode& mode) {
    // Each mode needs its entry in the table, as what is found is dereferenced at once.
    return *std::ranges::find_if(seasons, [&](const Season& each) { return each.mode == mode; });
}

TournamentRound RoundOf(const Season& season, int number) {
    const int count = int(season.rounds.size());
    // The division comes first to get whole fortnights. Regular round 5: 5 / 4 = 1 gives day 4 +
    // 14 = 18, 5 % 4 = 1 gives days 4 to 7 from there, so it runs from Friday, day 22, to Monday,
    // day 25, and 5 % 3 = 2 makes it a round for keys.
    std::int64_t begin = firstMonday + number / count * 14 * day;
    if (!season.dates.empty()) {
        const auto [month, dayOfMonth] = season.dates[std::size_t(number % count)];
        begin = DateTime(1970 + number / count, month, dayOfMonth).UnixSeconds();
    }
    const auto [from, to] = season.rounds[std::size_t(number % count)];
    const auto [type, target] = season.kinds[std::size_t(number) % season.kinds.size()];
    return {season.mode, number, begin + from * day, begin + to * day, type, target};
}

}

TournamentRound TournamentRound::At(const TournamentMode& mode, std::int64_t now) {
    const Season& season = SeasonOf(mode);
    const std::int64_t since = season.dates.empty() ? (now - firstMonday) / (14 * day) : DateTime::FromUnixSeconds(now).Year() - 1970;
    // Starts with the first round of the current fortnight or year and goes on while rounds are
    // over. A round that ran on past its fortnight or year would be missed, so the table must not
    // hold one.
    int number = int(std::max<std::int64_t>(0, since) * std::int64_t(season.rounds.size()));
    while (RoundOf(season, number).end <= now) ++number;
    return RoundOf(season, number);
}

std::string TournamentRound::Id() const { return Format("{0}-{1}", SeasonOf(mode).name, number); }

std::optional<TournamentRound> TournamentRound::Find(std::string_view id) {
    const std::size_t dash = id.find('-');
    const auto* season = FindBy(seasons, id.substr(0, dash), &Season::name);
    if (!season || dash == id.npos) return {};
    int number = -1;
    const auto [rest, error] = std::from_chars(id.data() + dash + 1, id.data() + id.size(), number);
    // All that follows the dash must be the number: an empty rest fails, and so does 12x.
    if (error != std::errc() || rest != id.data() + id.size() || number < 0 || number > 30000) return {};
    return RoundOf(*season, number);
}

TournamentStatus TournamentRound::StatusAt(std::int64_t now) const {
    // The begin isn't looked at, so a round still to come is in Progress too.
    if (now < CollectTime()) return TournamentStatus::Progress;
    if (now < CalculationTime()) return TournamentStatus::Collect;
    return now < end ? TournamentStatus::Calculation : TournamentStatus::Completed;
}

}
