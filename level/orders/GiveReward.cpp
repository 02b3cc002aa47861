/*
 * Shows a reward flying from a node and then pays it. The widget takes only orders, so a temporary
 * one carries the reward and is gone on return. Without a widget the reward is still paid.
 */
#include "level/orders/GiveReward.h"
#include "core/SceneSingleton.h"
#include "level/orders/Order.h"
#include "meta/levels/IObjectivesRewardController.h"

namespace velmora {

/// Carries a reward, for whoever shows those of orders.
class FakeRewardOrder : public Order {
public:
    explicit FakeRewardOrder(const OrderReward& earned) { reward = earned; }
};

void GiveRewardInLevel(const OrderReward& reward, Ref<Node> origin) {
    SceneSingleton<IScoreWidget> score;
    FakeRewardOrder order(reward);
    if (score) score->AnimateScores(origin, order, {});
    OrderReward paid = reward;
    IObjectivesRewardController& rewards = Inject();
    rewards.ApplyReward(paid, BoosterName::None, RewardOrderCategory::Unknown, false);
}

}
