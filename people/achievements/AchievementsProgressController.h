#pragma once
#include "core/StateController.h"
#include "engine/object/Owned.h"
#include "people/achievements/Achievement.h"
#include <set>

namespace velmora {

template <class T> class ApplicationConfig;
class AnalyticsController;
class DependenciesOfOptionalFeatures;
class ProgressControllerFacade;
struct Level_Started;

/// All achievements of the player. They count from his first level on, and are shown to him a little later.
class AchievementsProgressController : public StateControllerBase {
public:
    AchievementsProgressController();
    void PostLoad() override;

    const std::vector<Owned<Achievement>>& Achievements() const { return achievements; }
    Achievement* GetAchievement(std::string_view id) const;
    bool IsReadyToPresentUI() const;
    /// He can get on with it, or a present waits there.
    bool IsAchievementLocationReady(const Achievement& achievement) const;
    bool HasAvailableReward() const;

    CallbackList<Ref<Achievement>> OnAchievementProgressModified;
    CallbackList<Ref<Achievement>, int> OnAchievementStageCompleted;

    /// He has not looked since a stage was completed.
    bool HasNotShownAchievementStages() const { return !notShownAchievements.empty(); }
    bool CheckAchievementStagesShown(const Achievement& achievement) const {
        return !notShownAchievements.contains(achievement.MetaData.Id);
    }
    void SetAchievementShown(const Achievement& achievement) { notShownAchievements.erase(achievement.MetaData.Id); }
    void SetAllAchievementsShown() { notShownAchievements.clear(); }

    bool IsWidgetTutorFinished() const;   // he knows where to find them
    bool IsWindowTutorFinished() const;   // and how to take a present
    void SetWidgetTutorFinished();
    void SetWindowTutorFinished();

    /// Levels that were won from one to another, or all.
    int CalcLevelsCount(LevelId min, LevelId max) const;
    int CalcLevelsCount() const;

    void DebugForget();

private:
    friend class Achievement;
    bool IsCountedNow(const AchievementStageData& stage) const;
    void OnStageCompleted(Achievement& achievement, int stage);

    void OnLevelStarted(const Level_Started& level);
    void OnLevelOut() { playedLevel.reset(); }
    void CheckTimes();
    /// A gift has brought the player to a later level.
    void CatchUp();
    int GetLocationLevel(int region, int location) const;

    std::vector<Owned<Achievement>> achievements;
    std::set<std::string> notShownAchievements;
    std::optional<LevelId> playedLevel;   // at its end the progress has moved on already

    IStateProvider& state = Inject();
    AnalyticsController& analytics = Inject();
    DependenciesOfOptionalFeatures& dependencies = Inject();
    ApplicationConfig<AchievementsDataSet>& config = Inject();
    ProgressControllerFacade& progress = Inject();
};

}
