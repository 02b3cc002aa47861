#pragma once
#include "core/events/HotelPlayEvents.h"
#include "core/kinds/ObjectiveType.h"
#include "engine/record/Fields.h"

namespace velmora {

ENUM(RewardOrderCategory, Unknown, MoveIn, MoveOut, Food, MultiOrder);

/// What an order earns, for each mood of its guest.
struct OrderRewardConfig {
    int fast = 0;
    int medium = 0;
    int slow = 0;

    int GetReward(Order_Speed speed) const;
    OrderRewardConfig operator+(const OrderRewardConfig& other) const {
        return {fast + other.fast, medium + other.medium, slow + other.slow};
    }
    OrderRewardConfig operator+(int each) const { return *this + OrderRewardConfig{each, each, each}; }
    bool operator==(const OrderRewardConfig&) const = default;
    void Describe(Fields& f) { f(FIELDS(fast, medium, slow)); }
};

/// What was earned towards each objective. What was never earned reads as 0.
class OrderReward {
public:
    OrderedMap<ObjectiveType, int> Rewards;

    int operator[](ObjectiveType type) const { return Rewards.Get(type); }
    void Set(ObjectiveType type, int amount) { Rewards[type] = amount; }
    OrderReward operator+(const OrderReward& other) const;
    bool operator==(const OrderReward&) const = default;
};

}
