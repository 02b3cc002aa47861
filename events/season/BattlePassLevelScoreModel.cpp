/*
 * Works out how many season points a level is worth, fixes that number when the level starts and
 * settles it when the level ends. OnLevelStarted stores it in worth; OnLevelEnd then either hands
 * it to the season or saves it as the lost score. PendingScore computes afresh from the current
 * state for whoever asks, so it may differ from worth.
 */
#include "events/season/BattlePassLevelScoreModel.h"
#include "core/events/LevelEvents.h"
#include "events/season/BattlePassModel.h"
#include "events/season/BattlePassPersistentData.h"
#include "level/session/PlayerCommonStatsProfile.h"
#include "meta/levels/LevelInPlay.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include <algorithm>

namespace velmora {

BattlePassLevelScoreModel::BattlePassLevelScoreModel() {
    Listen<&BattlePassLevelScoreModel::OnLevelStarted>();
    Listen<&BattlePassLevelScoreModel::OnLevelEnd>(played.OnEnd);
}

/// One that was declined or lost as a super-hard level is not the usual level's attempt.
int BattlePassLevelScoreModel::PendingLevelAttemptNum() const {
    ProgressStrategy& branch = progress.CurrentProgress();
    const LocationInfoRef hotel = branch.CurrentLocation();
    if (!hotel) return 1;
    const int attempt = stats.GetFailCount(hotel->Name) + 1;
    // With one loss on the count, the attempt is 2 for the usual level, and max(2 - 1, 1) = 1 for
    // one used as super-hard.
    return superHard.IsLevelUsedAsSuperHardLevel(branch.CurrentLevelId(), branch.Id()) ? std::max(attempt - 1, 1) : attempt;
}

LocationType BattlePassLevelScoreModel::PlaceOfLevel() const {
    return played.IsNextIn(Hotels::NewestAndNotRenovated) ? LocationType::Actual : LocationType::NotActual;
}

// Of the rows that fit, the highest priority wins, and the first among equals. Both doublings
// multiply: a row of 10 gives 40 for a super-hard level in a doubled hotel. Without a fitting row
// it is 0.
int BattlePassLevelScoreModel::ScoreOf(const LevelInfo& level, int attempt) const {
    const BattlePassLevelScoreRequirements* best = nullptr;
    const LocationType place = PlaceOfLevel();
    for (const BattlePassLevelScoreRequirements& row : season.Data().requirementVariants)
        if (row.Fits(attempt, level, place) && (!best || row.priority > best->priority)) best = &row;
    if (!best) return 0;
    const LocationInfoRef hotel = progress.CurrentProgress().CurrentLocation();
    const bool isDoubled = hotel && season.HasHotelDoubleScoreBonus(hotel->Name);
    return best->scoreReward * (isDoubled ? 2 : 1) * (superHard.IsSuperHardLevelInfo(&level) ? 2 : 1);
}

int BattlePassLevelScoreModel::PendingScore(int lossesMore) const {
    const LevelInfo* level = season.CheckCanApplyScore() ? superHard.FindCurrentLevelInfo() : nullptr;
    return level ? ScoreOf(*level, PendingLevelAttemptNum() + lossesMore) : 0;
}

std::vector<BattlePassLevelScoreRequirements> BattlePassLevelScoreModel::PendingLevelRequirementVariants() const {
    std::vector<BattlePassLevelScoreRequirements> rows;
    const LevelInfo* level = superHard.FindCurrentLevelInfo();
    for (const BattlePassLevelScoreRequirements& row : season.Data().requirementVariants)
        if (level && row.Fits(1, *level, PlaceOfLevel())) rows.push_back(row);
    // BattlePassPlayWindowWidget::Explain takes the second row for what a later attempt brings, so
    // the order matters.
    std::ranges::sort(rows, {}, &BattlePassLevelScoreRequirements::attemptsCount);
    return rows;
}

void BattlePassLevelScoreModel::OnLevelStarted(const Level_Started& level) {
    lastLevelScore = 0;
    SetLost(0);
    // Only here is worth set, so a fail count or hotel bonus that changes during the level no
    // longer matters.
    worth = season.IsOpen() && season.CheckCanApplyScore() ? ScoreOf(*level.LevelInfo, PendingLevelAttemptNum()) : 0;
}

/// The season may have ended meanwhile.
void BattlePassLevelScoreModel::OnLevelEnd(bool isWon) {
    if (worth == 0) return;
    if (!isWon) return SetLost(worth);
    // lastLevelScore stays 0 unless the season has taken the points.
    if (season.CheckCanApplyScore() && season.HandleScoreEarned(worth, {"win", "battlepass"})) lastLevelScore = worth;
}

void BattlePassLevelScoreModel::SetLost(int points) { shown.Set(&BattlePassPersistentData::loseWidgetsLastScore, points); }
int BattlePassLevelScoreModel::LostScore() const { return shown.Data().loseWidgetsLastScore; }

}
