#pragma once
#include "state/objectives/OrderReward.h"
#include "messages/BoosterName.h"
#include <deque>
#include <map>

namespace velmora {

class OrderAsset;

/// What the next orders will earn. Of a shuffled deck that is always the dearest; one in order is gone through, from where it stands.
class EarlyLevelCompletionDeckProjection {
public:
    OrderReward EstimateOrderReward(const Ref<OrderAsset>& asset, BoosterName booster);

private:
    struct Cursor {
        std::deque<Ref<OrderAsset>> pending;
        std::vector<Ref<OrderAsset>> allOptions;
        Ref<OrderAsset> GetNext();
    };
    std::map<const OrderAsset*, Cursor> cursors;
};

}
