// What a round is played for, and by whom.
#include "engine/Format.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "messages/tournament-grpc-model/commons.h"
#include "state/wallet/CashData.h"
#include "tournaments/state/TournamentRounds.h"
#include <algorithm>
#include <sstream>

namespace velmora {

using namespace tournaments;

const TournamentPoints& TournamentPoints::Of(TournamentTargetType target) {
    // In the order of the fields: 30 likes qualify, 80 are usual in a day and 800 are the most.
    // They are static because a reference to them is returned.
    static constexpr TournamentPoints likes{30, 80, 800}, smiles{20, 15, 150}, keys{15, 12, 120}, feedback{20, 80, 1600},
        fuel{30, 50, 1600}, scores{1, 150, 2500};
    switch (target) {
        case TournamentTargetType::Smiles: return smiles;
        case TournamentTargetType::Keys: return keys;
        case TournamentTargetType::Feedback: return feedback;
        case TournamentTargetType::Fuel: return fuel;
        case TournamentTargetType::Scores: return scores;
        default: return likes;
    }
}

namespace {

constexpr std::string_view leagueNames[] = {"steel", "bronze", "silver", "gold", "platinum"};   // from Iron on, in the names of prizes
constexpr std::string_view qualificationPrize = "Coin 100 Immortality 600", skyVoyagePrize = "Coin 100 Immortality 600 SuperStaff 1";
constexpr int lastThatRises = 15, firstThatFalls = 35;

struct PlacePrize {
    int lastPlace;   // from 0
    std::string_view name, byLeague[5];
};
// Sorted by lastPlace, and each entry begins after the one before: 14 covers 3 to 14 counted from
// 0, which are the 4th to the 15th place. The lists stand in the order of leagueNames, and Prize
// reads them as pairs of item and amount.
constexpr PlacePrize placePrizes[] = {
    {0,
     "Tournament_1place",
     {"Coin 250 Crystal 6 BonusHotelKey 5", "Coin 300 Crystal 7 BonusHotelKey 5", "Coin 350 Crystal 8 AutoSuperStaff 1200 BonusHotelKey 5",
      "Coin 500 Crystal 10 AutoSuperStation 1200 BonusHotelKey 5", "Coin 1000 Crystal 15 AutoDoubleIncome 1200 BonusHotelKey 5"}},
    {1,
     "Tournament_2place",
     {"Coin 200 Crystal 3", "Coin 250 Crystal 4", "Coin 300 Crystal 5 AutoSuperStation 900", "Coin 350 Crystal 6 AutoSuperStation 900",
      "Coin 500 Crystal 8 AutoDoubleIncome 900"}},
    {2,
     "Tournament_3place",
     {"Coin 150 Crystal 2", "Coin 200 Crystal 2", "Coin 250 Crystal 3 AutoSuperStation 600", "Coin 300 Crystal 4 AutoSuperStation 600",
      "Coin 450 Crystal 5 AutoDoubleIncome 600"}},
    {14, "Tournament_4_15place", {"Coin 100 Crystal 1", "Coin 150 Crystal 1", "Coin 200 Crystal 1", "Coin 250 Crystal 1", "Coin 300 Crystal 1"}},
    {49, "Tournament_16_50place", {"Coin 50", "Coin 100", "Coin 150", "Coin 200", "Coin 250"}},
};

/// For everybody on a public board, as soon as all of them together have so many points.
struct Gift {
    std::string_view name;
    double part;   // of what a weak board will bring
    // The most that a league is asked for; Rules goes below it when the board's reach is small.
    int totalByLeague[5];
    std::string_view byLeague[5];
};
constexpr Gift gifts[] = {
    {"TournamentPublic_1gift",
     0.45,
     {4800, 6900, 9900, 15400, 21900},
     {"Coin 50 Immortality 600", "Coin 100 Immortality 600", "Coin 150 Immortality 900", "Coin 200 Immortality 900",
      "Coin 250 Immortality 1200"}},
    {"TournamentPublic_2gift",
     0.65,
     {5800, 9300, 13300, 19500, 28400},
     {"Coin 100 SuperStationTokens 1", "Coin 200 SuperStaffTokens 1", "Coin 350 DoubleIncomeTokens 1 AutoSuperStaff 600",
      "Coin 500 AutoSuperStation 600 DjinnTonic 1", "Coin 1000 AutoDoubleIncome 600 Rocket 1"}},
    {"TournamentPublic_3gift",
     0.9,
     {7900, 12000, 18100, 24600, 41000},
     {"Coin 350 SuperStaffTokens 1 SuperStationTokens 1", "Coin 450 DoubleIncomeTokens 1 SuperStaffTokens 1 SuperStationTokens 1",
      "Coin 650 AutoSuperStaff 600 Crystal 1", "Coin 850 AutoSuperStation 600 Crystal 2", "Coin 1500 AutoDoubleIncome 600 Crystal 3"}},
};

// Reads pairs such as Coin 250 Crystal 6 until one can't be read, and makes a reward of each:
// rwd_single_Coin with 250, then rwd_single_Crystal with 6. They all share the name, and the
// server tells prizes apart by name and id, so an item should stand just once in a list.
Shared<RewardList> Prize(const std::string& name, std::string_view items) {
    auto prize = New<RewardList>();
    std::istringstream words{std::string(items)};
    std::string item;
    for (int amount = 0; words >> item >> amount;) {
        tournaments::Reward& reward = prize->rewards.Add();
        reward.id.OrNew().value = "rwd_single_" + item;
        reward.name.OrNew().value = reward.rewardSetId.OrNew().value = name;
        reward.rewardNum = amount;
    }
    return prize;
}

struct HotelPlace {
    // The comparison goes by the order of the fields: region 3, location 0 comes after region 2,
    // location 9.
    int RegionIndex = 0, LocationIndex = 0;
    void Describe(Fields& f) { f(FIELDS(RegionIndex, LocationIndex)); }
    auto operator<=>(const HotelPlace&) const = default;
};
struct HotelPlaces {
    std::vector<HotelPlace> locationsMainDataList;
    void Describe(Fields& f) { f(FIELDS(locationsMainDataList)); }
};

UserLevel LastHotel() {
    // Read at the first call and then kept. The list must not be empty, as max needs an element.
    static const HotelPlace last = [] {
        HotelPlaces hotels;
        FromJson(ReadWhole(Folders::Assets() + "/Configs/LocationsListDataSet.json").value(), hotels);
        return std::ranges::max(hotels.locationsMainDataList);
    }();
    UserLevel first;
    first.region = last.RegionIndex;
    first.location = last.LocationIndex;
    return first;
}

/// What the places of a Grand Prix bring, and in which house it is driven.
struct GrandPrixRounds {
    struct PlaceReward {
        int place = 0;   // the last one that gets it, from 0
        CashData reward;
        void Describe(Fields& f) { f(FIELDS(place, reward)); }
    };
    std::string targetLevelName;
    std::vector<PlaceReward> rewards;
    void Describe(Fields& f) { f(FIELDS(targetLevelName, rewards)); }
};

const GrandPrixRounds& GrandPrix() {
    // Read once, at the first call that succeeds; a changed file counts after a restart.
    static const GrandPrixRounds rounds = [] {
        GrandPrixRounds read;
        FromJson(ReadWhole(Folders::Assets() + "/Configs/GrandPrix/GrandPrixRounds.json").value(), read);
        return read;
    }();
    return rounds;
}

// Builds the rules from the configured places and leaves type and target to Rules. Item ids go out
// as configured, without the rwd_single_ that Prize puts before them.
Shared<TournamentMetaInfo> GrandPrixRules() {
    auto rules = New<TournamentMetaInfo>();
    rules->qualificationTargetScore = TournamentPoints::Of(TournamentTargetType::Scores).qualification;
    // Empty but not null, because the server dereferences it when it lists what a player is
    // granted.
    rules->qualificationRewards = New<RewardList>();
    rules->minUserLevel.OrNew().level = 18;
    TournamentLeaderBoardMetaInfo& places = rules->leaderMeta.OrNew();
    places.afterIncreased = places.beforeDecreased = -1;   // there are no leagues
    for (const auto& [place, prize] : GrandPrix().rewards) {
        auto items = New<RewardList>();
        for (const auto& [item, amount] : prize.Items()) {
            tournaments::Reward& reward = items->rewards.Add();
            reward.id.OrNew().value = item;
            reward.name.OrNew().value = reward.rewardSetId.OrNew().value = prize.CashId;
            reward.rewardNum = amount;
        }
        places.rewards.Add(place, items);
    }
    return rules;
}

}

std::string TournamentRound::House() const { return mode == TournamentMode::GrandPrix ? GrandPrix().targetLevelName : ""; }

// The rules are built anew at each call, so a caller may change them without touching those of
// others.
Shared<TournamentMetaInfo> TournamentRound::Rules(League league, int reach) const {
    // Neither the league nor the reach plays a part in a Grand Prix.
    if (mode == TournamentMode::GrandPrix) {
        auto rules = GrandPrixRules();
        rules->type = type;
        rules->targetType = target;
        return rules;
    }
    // Leagues beyond the last name share the prizes of platinum.
    const std::size_t rank = std::min(std::size_t(league), std::size(leagueNames) - 1);
    const auto named = [rank](std::string_view name) { return Format("{0}_{1}_reward", name, leagueNames[rank]); };
    auto rules = New<TournamentMetaInfo>();
    rules->type = type;
    rules->targetType = target;
    rules->qualificationTargetScore = TournamentPoints::Of(target).qualification;
    rules->qualificationRewards =
        Prize("Tournament_qualification", mode == TournamentMode::SkyVoyage ? skyVoyagePrize : qualificationPrize);
    UserLevel& from = rules->minUserLevel.OrNew();
    // A mode that outranks the regular one asks for the last hotel, the others for level 17.
    if (mode.outranksRegular) from = LastHotel();
    else from.level = 17;
    TournamentLeaderBoardMetaInfo& places = rules->leaderMeta.OrNew();
    places.afterIncreased = lastThatRises;
    places.beforeDecreased = firstThatFalls;
    for (const PlacePrize& prize : placePrizes) places.rewards.Add(prize.lastPlace, Prize(named(prize.name), prize.byLeague[rank]));
    // Gifts hang on the sum of a whole board. In the seasons just the regular rounds for likes are
    // public, so the rest have none.
    if (type == TournamentType::Public)
        for (const Gift& gift : gifts) {
            // A weak board gets a nearer goal, in tens and not below 10. For the first gift in
            // steel and a reach of 5555, the part of 0.45 gives 2499, cut to 2490, which is below
            // 4800 and so counts. With the default reach the league's total stays.
            const int needed = std::min(gift.totalByLeague[rank], std::max(10, int(reach * gift.part) / 10 * 10));
            rules->rewards.Set(needed, Prize(named(gift.name), gift.byLeague[rank]));
        }
    return rules;
}

}
