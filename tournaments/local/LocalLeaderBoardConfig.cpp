/*
 * Describes, checks and searches the settings of local tournaments. Describe names the fields of
 * each type, and Check throws at the first rule that is broken. The searches lean on what Check
 * has made sure of: lists that are not empty and places and wins that rise. They give references
 * into the config, so it has to outlive whoever holds them.
 */
#include "tournaments/local/LocalLeaderBoardConfig.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/record/Formula.h"
#include <algorithm>

namespace velmora {

void FakeLeaderboardParticipantConfig::Describe(Fields& f) { f(FIELDS(place, isFixedPlace, maxScoreChance, loseChance, maxDailyScore)); }

/// The last one stands for all who come after him.
const FakeLeaderboardParticipantConfig& FakeLeaderboardParticipantsGroupConfig::GetConfig(int place) const {
    // Finds the first entry whose place is not below the asked one. With entries for 0, 2 and 5,
    // place 1 gets the entry for 2, and place 7 the one for 5. The list must be sorted and not
    // empty.
    const auto found = std::ranges::lower_bound(participants, place, {}, &FakeLeaderboardParticipantConfig::place);
    return found != participants.end() ? *found : participants.back();
}

void FakeLeaderboardParticipantsGroupConfig::Describe(Fields& f) { f(FIELDS(playerMinWinsPerDay, participants)); }

const FakeLeaderboardParticipantsGroupConfig& LocalLeaderBoardConfig::GetParticipantsGroupConfig(int averageWinsPerDay) const {
    // Goes from the highest demand down. With groups from 0, 5 and 10 wins, an average of 7 gets
    // the second. The first group is not compared: it also takes who wins less than it asks. At
    // least one group must exist, or size() - 1 wraps around.
    for (std::size_t i = participantGroups.size() - 1; i > 0; --i)
        if (participantGroups[i].playerMinWinsPerDay <= averageWinsPerDay) return participantGroups[i];
    return participantGroups.front();
}

int LocalLeaderBoardConfig::CalcMaxAvailableScore(bool isHard, int doubleOrders) const {
    // A hard level counts as difficulty 1, any other as 0, and fractions are cut off. With
    // "minScore + 4 * difficulty + 2" and a levelMinScore of 8 that makes 14 or 10.
    return int(Evaluate(maxScoreEvaloFormula,
                        {{"difficulty", double(isHard)}, {"doubleOrders", double(doubleOrders)}, {"minScore", double(levelMinScore)}}));
}

void LocalLeaderBoardConfig::Describe(Fields& f) {
    f(FIELDS(onlineAttemptsInterval, offlineAttemptsInterval, dayStartHour, dayEndHour, maxScoreEvaloFormula, targetRegion, targetLocation,
             firstLevel, firstCyclicLevel, lastLevel, participantsCount, levelMinScore, levelScoreMultiplicity, participantGroups,
             playerMaxLoseStreak, loseStreakAttemptsIntervalTicks, hasNoLiveAttemptInterval, pauseByOfferSpanTicks,
             pauseBySecondChanceSpanTicks, observableOffersToPause, minSpanBeforeEndTicks));
}

void LocalLeaderBoardConfig::Check() const {
    const auto need = [](bool is, std::string_view what) {
        if (!is) throw std::runtime_error(Format("A board of opponents needs {0}", what));
    };
    need(onlineAttemptsInterval > 0 && offlineAttemptsInterval > 0, "intervals above 0");
    // Without a limit to the lose streak its interval may stay 0.
    need(playerMaxLoseStreak < 1 || loseStreakAttemptsIntervalTicks > 0, "a loseStreakAttemptsIntervalTicks above 0");
    need(0 <= dayStartHour && dayStartHour <= dayEndHour && dayEndHour <= 24, "hours from 0 to 24, the first one first");
    need(0 <= firstLevel && firstLevel <= firstCyclicLevel && firstCyclicLevel <= lastLevel, "levels that rise");
    need(participantsCount > 0, "participants");
    // The multiplicity is compared with 0 first, so the remainder never divides by 0.
    need(levelScoreMultiplicity > 0 && levelMinScore % levelScoreMultiplicity == 0,
         "a levelMinScore that is a multiple of levelScoreMultiplicity");
    need(!participantGroups.empty(), "groups of participants");
    // GetParticipantsGroupConfig takes the first match from the back, which is the best one only
    // in this order. Among equal groups the last one wins.
    need(std::ranges::is_sorted(participantGroups, {}, &FakeLeaderboardParticipantsGroupConfig::playerMinWinsPerDay),
         "groups whose wins rise");
    for (const FakeLeaderboardParticipantsGroupConfig& group : participantGroups) {
        need(!group.participants.empty() && group.participants.front().place >= 0, "somebody in each group");
        // GetConfig searches by halves, which needs sorted places.
        need(std::ranges::is_sorted(group.participants, {}, &FakeLeaderboardParticipantConfig::place), "places that rise");
    }
    CalcMaxAvailableScore(false, 0);   // throws for a formula that is none
}

void PlaceReward::Describe(Fields& f) { f(FIELDS(place, reward)); }

std::map<int, CashData> LocalTournamentConfig::PlacePrizes() const {
    std::map<int, CashData> prizes;
    // Each key is the last place of its bracket. If a place is listed twice, the first entry
    // stays.
    for (const PlaceReward& bracket : leaderRewards) prizes.emplace(bracket.place, bracket.reward);
    return prizes;
}

void LocalTournamentConfig::Describe(Fields& f) { f(FIELDS(tournamentId, leaderRewards, minScore)); }

void LocalTournamentConfig::Check() const {
    if (minScore < 1) throw std::runtime_error("who never scored can win no prize");
}

const LocalLeaderBoardConfig& LocalLeaderBoardConfigProvider::FindConfig(std::string_view key) const {
    const auto* found = FindBy(configsList, key, &KeyedConfig::key);
    return found ? found->config : defaultConfig;
}

const LocalTournamentConfig& LocalTournamentModelConfig::FindTournamentConfig(std::string_view settingId) const {
    const auto* found = FindBy(tournamentConfigs, settingId, &LocalTournamentConfig::tournamentId);
    return found ? *found : tournamentConfigs.front();
}

void LocalTournamentModelConfig::Check() const {
    if (tournamentConfigs.empty()) throw std::runtime_error("there are no tournamentConfigs");
}

}
