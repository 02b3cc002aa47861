#include "level/session/OrderCountDistribution.h"
#include "engine/Log.h"
#include "engine/Random.h"

namespace velmora {

std::vector<int> OrderCountDistribution::Distribute(int guestCount, int totalOrders, const std::vector<int>& fixedGuests,
                                                    int minCountOrders, int maxCountOrders) {
    std::vector<int> counts(std::max(0, guestCount));
    const int fixed = std::min(int(fixedGuests.size()), int(counts.size()));
    for (int i = 0; i < int(counts.size()); ++i) {
        counts[i] = i < fixed ? fixedGuests[i] : maxCountOrders >= 1 ? minCountOrders : 0;
        totalOrders -= counts[i];
    }
    if (fixed == int(counts.size())) {
        if (totalOrders > 0) Log::Error("{0} orders of the level are nobody's: all its guests have a fixed number", totalOrders);
        return counts;
    }
    Random& random = Random::Shared();
    auto anyone = [&]() -> int& { return counts[random.Int(fixed, int(counts.size()))]; };
    for (int tries = 0; maxCountOrders >= 1 && totalOrders > 0 && tries < 999; ++tries)
        if (int& one = anyone(); one < maxCountOrders) ++one, --totalOrders;
    for (; totalOrders > 0; --totalOrders) ++anyone();
    for (int i = fixed; i < int(counts.size()); ++i) std::swap(counts[i], counts[random.Int(i, int(counts.size()))]);
    return counts;
}

std::vector<bool> OrderCountDistribution::DistributeLuggage(int guestCount, int totalLuggage) {
    if (totalLuggage > guestCount)
        Log::Error("Level. OrderCountDistributer. totalLuggage:{0} > guestCount:{1}. Make it less or equal in sheet.", totalLuggage,
                   guestCount);
    std::vector<bool> flags(std::max(0, guestCount));
    for (int i = 0; i < int(flags.size()); ++i) flags[i] = i < totalLuggage;
    for (int i = 0; i < int(flags.size()); ++i) {
        const int other = Random::Shared().Int(i, int(flags.size()));
        const bool kept = flags[i];
        flags[i] = flags[other];
        flags[other] = kept;
    }
    return flags;
}

}
