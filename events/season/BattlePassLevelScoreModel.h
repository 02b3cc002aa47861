#pragma once
#include "events/season/BattlePassDataSet.h"
#include "events/track/LevelWorth.h"

namespace velmora {

class BattlePassModel;
class BattlePassPersistentDataProvider;
class IPlayerCommonStatsProfile;
class IProgressControllerFacade;
class SuperHardLevelController;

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
    int NoteWorth(const LevelInfo& level);
    void OnWon(int points);
    void OnLost(int points);
    LocationType PlaceOfLevel() const;

    BattlePassModel& season = Inject();
    IProgressControllerFacade& progress = Inject();
    IPlayerCommonStatsProfile& stats = Inject();
    SuperHardLevelController& superHard = Inject();
    BattlePassPersistentDataProvider& shown = Inject();
    LevelWorth worth;
    int lastLevelScore = 0;
};

}
