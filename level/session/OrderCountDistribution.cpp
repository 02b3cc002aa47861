/*
 * Shares out orders, forgetful orders and luggage among guests at random, as lists with one entry
 * for each guest. Distribute comes first, since DistributeForgetfulOrders needs its result to know
 * how much each guest can forget. Both lists keep the same order of guests.
 */
#include "level/session/OrderCountDistribution.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include <algorithm>
#include <numeric>

namespace velmora {

std::vector<int> OrderCountDistribution::Distribute(int guestCount, int totalOrders, const std::vector<int>& fixedGuests,
                                                    int minCountOrders, int maxCountOrders) {
    std::vector<int> counts(std::max(0, guestCount));
    const int fixed = std::min(int(fixedGuests.size()), int(counts.size()));
    for (int i = 0; i < int(counts.size()); ++i) {
        // A most below 1 means no limits, so the others start at 0 and the least is ignored.
        counts[i] = i < fixed ? fixedGuests[i] : maxCountOrders >= 1 ? minCountOrders : 0;
        totalOrders -= counts[i];
    }
    if (fixed == int(counts.size())) {
        if (totalOrders > 0) Log::Error("{0} orders of the level are nobody's: all its guests have a fixed number", totalOrders);
        return counts;
    }
    Random& random = Random::Shared();
    auto anyone = [&]() -> int& { return counts[random.Int(fixed, int(counts.size()))]; };
    // Fills guests up to the most, one order at a time. The tries are limited because all may be
    // full while orders remain.
    for (int tries = 0; maxCountOrders >= 1 && totalOrders > 0 && tries < 999; ++tries)
        if (int& one = anyone(); one < maxCountOrders) ++one, --totalOrders;
    // What is left goes to anyone, even beyond the most: 10 orders for three guests with a most of
    // 2 leave 4 for this loop.
    for (; totalOrders > 0; --totalOrders) ++anyone();
    // Shuffles only the guests behind the fixed ones, who keep their places.
    for (int i = fixed; i < int(counts.size()); ++i) std::swap(counts[i], counts[random.Int(i, int(counts.size()))]);
    return counts;
}

std::vector<int> OrderCountDistribution::DistributeForgetfulOrders(int forgetfulCount, const std::vector<int>& orderCounts) {
    std::vector<int> forgotten(orderCounts.size()), guests(orderCounts.size());
    std::iota(guests.begin(), guests.end(), 0);
    Random::Shared().Shuffle(guests);
    int left = std::max(0, forgetfulCount);
    // Guests with a single order forget first, and the others take the rest. With 3 to forget and
    // orders of 2, 1 and 1, both singles forget theirs and the first guest forgets one. In the
    // second round the singles have nothing left to give.
    for (bool onlySingle : {true, false})
        for (int guest : guests) {
            if (onlySingle && orderCounts[guest] != 1) continue;
            const int more = std::min(orderCounts[guest] - forgotten[guest], left);
            forgotten[guest] += more;
            left -= more;
        }
    if (left > 0 && !guests.empty())
        Log::Error(
            "ForgetfulOrdersDistribution. Not all orders were distributed. (Possibly totalOrders < forgetfulOrders in sheet)"
            "D:{0}. F:{1}",
            forgetfulCount - left, forgetfulCount);
    return forgotten;
}

std::vector<bool> OrderCountDistribution::DistributeLuggage(int guestCount, int totalLuggage) {
    if (totalLuggage > guestCount)
        Log::Error("Level. OrderCountDistributer. totalLuggage:{0} > guestCount:{1}. Make it less or equal in sheet.", totalLuggage,
                   guestCount);
    std::vector<bool> flags(std::max(0, guestCount));
    // The luggage goes to the front first and is then shuffled. More pieces than guests simply
    // mark everyone.
    for (int i = 0; i < int(flags.size()); ++i) flags[i] = i < totalLuggage;
    for (int i = 0; i < int(flags.size()); ++i) {
        const int other = Random::Shared().Int(i, int(flags.size()));
        // Kept as a plain bool, since an element of vector<bool> is a proxy that would change with
        // the list.
        const bool kept = flags[i];
        flags[i] = flags[other];
        flags[other] = kept;
    }
    return flags;
}

}
