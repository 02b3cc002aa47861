/*
 * Picks an order's reward by the guest's mood and adds earnings up per objective; a type that only
 * one side has keeps its amount.
 */
#include "state/objectives/OrderReward.h"

namespace velmora {

int OrderRewardConfig::GetReward(Order_Speed speed) const {
    if (speed == Order_Speed::FAST) return fast;
    return speed == Order_Speed::MEDIUM ? medium : slow;
}

OrderReward OrderReward::operator+(const OrderReward& other) const {
    OrderReward sum = *this;
    for (const auto& [type, amount] : other.Rewards) sum.Rewards[type] += amount;
    return sum;
}

}
