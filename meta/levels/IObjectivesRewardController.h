#pragma once
#include "messages/BoosterName.h"
#include "state/objectives/OrderReward.h"

namespace velmora {

/// Takes what is earned in a level, and counts it towards the level's objectives.
class IObjectivesRewardController {
public:
    virtual ~IObjectivesRewardController() = default;
    /// Boosters may make the reward itself more.
    virtual void ApplyReward(OrderReward& reward, BoosterName usedBooster, RewardOrderCategory category, bool accountCompletedOrder) = 0;
    /// What the level has earned so far.
    virtual const OrderReward& Total() const = 0;
};

}
