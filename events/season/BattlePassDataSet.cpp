/*
 * Answers questions about the season's settings: which won level fits a score row, which season or
 * random reward has an id, and what spare points are worth. Describe binds the fields to their
 * names, and Check throws when a season's milestones cannot form a road.
 */
#include "events/season/BattlePassDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "state/configs/SettingsEntry.h"
#include "state/objectives/LevelInfo.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<BattlePassDataSet> entry("BattlePassSettings");

bool BattlePassLevelScoreRequirements::Fits(int attempt, const LevelInfo& level, LocationType place) const {
    // The limit is inclusive: with attemptsCount 3 the attempts 1 to 3 fit, and with the default 0
    // not even the first.
    return attempt <= attemptsCount && (locationType == LocationType::Any || locationType == place) &&
           (levelDifficulty == LevelDifficulty::Any || (levelDifficulty == LevelDifficulty::Hard) == level.IsHard);
}

const BattlePassEventInfo* BattlePassDataSet::FindEventInfo(std::string_view settingId) const {
    return FindBy(eventInfos, settingId, &BattlePassEventInfo::settingId);
}

const RandomRewardConfig* BattlePassDataSet::GetRandomRewardConfig(std::string_view id) const {
    return FindBy(randomRewards, id, &RandomRewardConfig::id);
}

CashData BattlePassDataSet::Exchange(int points) const {
    CashData goods;
    // Also keeps the division below from meeting a zero.
    if (scoreExchangeRewardRate <= 0) return goods;
    // Each item is cut down to a whole number by itself: at a rate of 10 and an amount of 5, 25
    // points give 12.5 and so 12.
    for (const auto& [item, amount] : scoreExchangeReward.Items()) goods.Add(item, int(float(points) / scoreExchangeRewardRate * amount));
    return goods;
}

void BattlePassDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(goldenTicketOrderId, requirementVariants, battlePassMaxLivesIncreaseValue, scoreExchangeReward, scoreExchangeRewardRate,
             pendingRewardsWindowRequirements, timeoutInDaysForDisplayingTutorial, daysAfterInstallToActivateBonusReward, eventInfos,
             randomRewards, launchConditions));
}

void BattlePassDataSet::Check() const {
    for (const BattlePassEventInfo& season : eventInfos) {
        if (season.milestones.empty()) throw std::runtime_error("the season " + season.settingId + " has no milestones");
        // Equal neighbours are refused too: targets 10, 20, 20 throw at the second step.
        for (std::size_t i = 0; i + 1 < season.milestones.size(); ++i)
            if (season.milestones[i].targetScore >= season.milestones[i + 1].targetScore)
                throw std::runtime_error("the targets of the season " + season.settingId + " do not rise");
    }
}

}
