#pragma once
#include "core/StateController.h"
#include "engine/object/Inject.h"
#include "engine/record/Opt.h"
#include "meta/levels/IObjectivesRewardController.h"
#include "state/objectives/LevelInfo.h"

namespace velmora {

class BoostersController;
class IStateProvider;
struct EarlyLevelCompletionInfo;
struct Level_Started;

/// Finished orders of a level, by their kinds.
struct RewardOrderStats {
    int MoveInOrders = 0, MoveOutOrders = 0, FoodOrders = 0, MultiOrders = 0;

    void Add(RewardOrderCategory category, int delta);
};

/// Counts what the level has earned so far.
class ObjectivesRewardController : public StateControllerBase, public IObjectivesRewardController {
public:
    OrderReward TotalReward;
    const RewardOrderStats& OrderStats() const { return orderStats; }

    void Init() override;
    void ApplyReward(OrderReward& reward, BoosterName usedBooster, RewardOrderCategory category, bool accountCompletedOrder) override;
    const OrderReward& Total() const override { return TotalReward; }
    /// What a level pays that has ended early.
    void ApplyExtraBonuses(const EarlyLevelCompletionInfo& info);
    /// Likes and smiles count only when the player knows of them.
    bool ShouldApplyObjectiveReward(ObjectiveType type) const;
    /// Now he does.
    void PassObjectiveTuror(ObjectiveType type);
    bool IsObjectiveTutorPassed(ObjectiveType type) const;
    void LogTotalRewardSummary(bool isEarlyVictory, int preVictoryGold) const;

private:
    void Reset();
    void Earn(ObjectiveType type, int amount);
    void OnLevelStarted(const Level_Started& e);

    Lazy<BoostersController> boosters = Inject();
    IStateProvider& stateProvider = Inject();
    RewardOrderStats orderStats;
    Opt<LevelInfo> levelInfo;
};

}
