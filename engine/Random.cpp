#include "engine/Random.h"
#include "engine/time/Clock.h"

namespace velmora {

Random& Random::Shared() {
    static Random shared(std::uint64_t(Clock::UtcNow().Ticks()));
    return shared;
}

/// SplitMix64: passes the usual tests of randomness and has no bad seeds.
std::uint64_t Random::Bits() {
    std::uint64_t bits = state += 0x9e3779b97f4a7c15;
    bits = (bits ^ bits >> 30) * 0xbf58476d1ce4e5b9;
    bits = (bits ^ bits >> 27) * 0x94d049bb133111eb;
    return bits ^ bits >> 31;
}

int Random::Int(int from, int before) {
    if (before <= from) return from;
    auto count = std::uint64_t(std::int64_t(before) - from);
    return int(from + std::int64_t((Bits() >> 32) * count >> 32));
}

}
