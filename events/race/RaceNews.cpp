/*
 * Chooses the one sentence that the tile says, from the racers' levels when they were last shown
 * and now. A piece of news needs a change between the two, so it isn't told twice. The tests at
 * the end run from the last value of RaceNews to the first and stop at the first hit; a new value
 * needs its test at the matching place.
 */
#include "events/race/RaceNews.h"

namespace velmora {

RaceSeen RaceSeen::Of(const Race& race) {
    RaceSeen seen{race.Place(race.Player())};
    for (const Racer& racer : race.Racers()) seen.levels.push_back(racer.level);
    return seen;
}

RaceNews FindRaceNews(const Race& race, const RaceSeen& seen) {
    if (race.State() != SprintState::InProcess) return RaceNews::None;
    const std::vector<Racer>& racers = race.Racers();
    std::vector<int> before = seen.levels;
    // Racers without a noted level count as standing at 0, as in a sprint that was never shown.
    before.resize(racers.size());
    const Racer& player = race.Player();
    const auto arrivedBefore = [&](int at) { return std::ranges::count_if(before, [at](int level) { return level >= at; }); };
    // With the finish at 10 and levels of 8, 9 and 7 before, nobody had arrived, so an opponent's
    // first place is news. Once a 10 is noted, one arrival is no longer less than place 1, and it
    // stays quiet.
    const auto hasLost = [&](int place) {
        const RacePresent& prize = race.Prizes()[std::size_t(place - 1)];
        return prize.isReached && prize.racerId != player.id && place < race.Place(player) && arrivedBefore(race.Finish()) < place;
    };
    const auto isNewPresent = [&](bool isOwn) {
        return std::ranges::any_of(race.PresentsOnTheWay(), [&](const RacePresent& present) {
            return present.isReached && (present.racerId == player.id) == isOwn && arrivedBefore(present.at) == 0;
        });
    };
    const auto hasOpponentGone = [&](int from, int to) {   // from behind this point, to that one or further
        for (std::size_t i = 0; i < racers.size(); ++i)
            if (!racers[i].IsPlayer() && before[i] < from && racers[i].level >= to) return true;
        return false;
    };
    const auto isNear = [&](int points) {
        return player.level >= race.Finish() - points && before[std::size_t(&player - racers.data())] < race.Finish() - points;
    };

    if (hasLost(1)) return RaceNews::OurGoldResultRewardHasBeenTaken;
    if (hasLost(2)) return RaceNews::OurSilverResultRewardHasBeenTaken;
    if (isNewPresent(false)) return RaceNews::OurIntermediateRewardHasBeenTaken;
    // With the player at 5, an opponent who went from 4 to 6 has overtaken him. One who went from
    // 4 to 5 fails this test and has caught up in the next.
    if (hasOpponentGone(player.level + 1, player.level + 1)) return RaceNews::WeWereOvertaken;
    if (hasOpponentGone(player.level, player.level)) return RaceNews::WeWereCaughtUp;
    if (isNear(1)) return RaceNews::OneLevelToFinish;
    if (isNear(2)) return RaceNews::TwoLevelsToFinish;
    return isNewPresent(true) ? RaceNews::WeReachedIntermediateReward : RaceNews::None;
}

}
