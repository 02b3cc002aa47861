#pragma once
#include <vector>

namespace velmora {

/// Shares a level's orders and luggage among its guests, as chance wants.
struct OrderCountDistribution {
    /// The fixed counts go to the first guests. Without a maximum there are no bounds for the others.
    static std::vector<int> Distribute(int guestCount, int totalOrders, const std::vector<int>& fixedGuests, int minCountOrders,
                                       int maxCountOrders);
    /// Who wants only one thing forgets it first.
    static std::vector<int> DistributeForgetfulOrders(int forgetfulCount, const std::vector<int>& orderCounts);
    static std::vector<bool> DistributeLuggage(int guestCount, int totalLuggage);
};

}
