#pragma once
#include "events/season/BattlePassDataSet.h"
#include "engine/object/Object.h"

namespace velmora {

class BattlePassModel;
class BattlePassPersistentDataProvider;
class IPlayerCommonStatsProfile;
class LevelInPlay;
class ProgressControllerFacade;
class SuperHardLevelController;
struct Level_Started;

/// What the season gives for a won level: most at the first attempt, twice as much in some hotels and for super-hard levels.
class BattlePassLevelScoreModel : public Object {
public:
    BattlePassLevelScoreModel();

    /// For the level that is played, or else the next one; 0: it brings nothing. Or what is left of it after so many losses more.
    int PendingScore(int lossesMore = 0) const;
    /// What the last level has brought; 0 after one that was lost or did not count.
    int LastLevelScore() const { return lastLevelScore; }
    /// What the last lost level would have brought.
    int LostScore() const;
    int PendingLevelAttemptNum() const;
    /// What it brings from attempt to attempt, by their AttemptsCount; without what is doubled.
    std::vector<BattlePassLevelScoreRequirements> PendingLevelRequirementVariants() const;

private:
    int ScoreOf(const LevelInfo& level, int attempt) const;
    void OnLevelStarted(const Level_Started& level);
    void OnLevelEnd(bool isWon);
    void SetLost(int points);
    LocationType PlaceOfLevel() const;

    BattlePassModel& season = Inject();
    ProgressControllerFacade& progress = Inject();
    IPlayerCommonStatsProfile& stats = Inject();
    SuperHardLevelController& superHard = Inject();
    BattlePassPersistentDataProvider& shown = Inject();
    LevelInPlay& played = Inject();
    int worth = 0;   // of the level that is played, as it was at its start
    int lastLevelScore = 0;
};

}
