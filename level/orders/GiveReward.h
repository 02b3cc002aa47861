#pragma once
#include "level/orders/IOrder.h"

namespace velmora {

/// Where what is earned flies to, in the level's interface.
class IScoreWidget {
public:
    virtual ~IScoreWidget() = default;
    /// What the order has earned, from there; its bubble may be none.
    virtual void AnimateScores(Ref<Node> origin, IOrder& order, Ref<IGuestBubble> bubble) = 0;
};

/// Pays for something that was no order: it flies from there.
void GiveRewardInLevel(const OrderReward& reward, Ref<Node> origin);

}
