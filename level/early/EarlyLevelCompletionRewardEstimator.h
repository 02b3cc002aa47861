#pragma once
#include "state/objectives/OrderReward.h"
#include "messages/BoosterName.h"

namespace velmora {

class Guest;
class IOrder;
class MoveInAsset;
class MultiOrderitemAsset;
class OrderAsset;
struct SuiteType;

/// What orders would earn if they were served at once. It only reads: no deck moves on, no chance is asked.
class EarlyLevelCompletionRewardEstimator {
public:
    /// One that has expired earns what it still does.
    static OrderReward EstimateExistingOrderReward(IOrder& order, BoosterName booster);
    /// Of a deck the average of what it may deal.
    static OrderReward EstimateOrderAssetReward(OrderAsset& asset, BoosterName booster);
    static OrderReward EstimateMoveInReward(const MoveInAsset& asset, const SuiteType& suite, BoosterName booster);
    /// The guest leaves with a smile.
    static OrderReward EstimateMoveOutReward(const MoveInAsset& asset, const SuiteType& suite, BoosterName booster);

    static BoosterName ResolveBoosterFromGuest(Guest& guest);
    static BoosterName ResolveBoosterFromAsset(const OrderAsset& asset);
    static BoosterName ResolveBoosterFromName(std::string_view name);
    /// The kind of room that he leaves, or one that the hotel knows.
    static SuiteType ResolveMoveOutSuiteType(const MoveInAsset& asset, const SuiteType& preferred);

private:
    static OrderReward EstimateMultiOrderReward(MultiOrderitemAsset& asset, BoosterName booster);
    static OrderReward EstimateDeckAverageReward(const std::vector<Ref<OrderAsset>>& options, BoosterName booster);
};

}
