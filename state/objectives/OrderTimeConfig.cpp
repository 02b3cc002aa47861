/*
 * Treats a guest's patience as three stages laid end to end, and turns seconds waited into a mood,
 * or a mood into its length or first second.
 */
#include "state/objectives/OrderTimeConfig.h"
#include <algorithm>

namespace velmora {

Order_Speed OrderTimeConfig::GetSpeed(float time) const {
    // With fast 10 and medium 5, a wait of 9.9 is FAST, 10 is MEDIUM and 15 is SLOW, which has no
    // upper end here.
    if (time < fast) return Order_Speed::FAST;
    return time < fast + medium ? Order_Speed::MEDIUM : Order_Speed::SLOW;
}

float OrderTimeConfig::GetTime(Order_Speed speed) const {
    if (speed == Order_Speed::FAST) return fast;
    return speed == Order_Speed::MEDIUM ? medium : slow;
}

float OrderTimeConfig::GetStart(Order_Speed speed) const {
    if (speed == Order_Speed::FAST) return 0;
    return speed == Order_Speed::MEDIUM ? fast : fast + medium;
}

OrderTimeConfig OrderTimeConfig::operator+(const OrderTimeConfig& other) const {
    return {std::max(fast + other.fast, 0.f), std::max(medium + other.medium, 0.f), std::max(slow + other.slow, 0.f), neverExpires};
}

OrderTimeConfig OrderTimeConfig::operator-(const OrderTimeConfig& other) const {
    // Goes through operator+ to share its floor: 3 minus 5 gives 0, not -2.
    return *this + OrderTimeConfig{-other.fast, -other.medium, -other.slow};
}

void OrderTimeConfig::Describe(Fields& f) { f(FIELDS(fast, medium, slow, neverExpires)); }

}
