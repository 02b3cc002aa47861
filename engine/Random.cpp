#include "engine/Random.h"
#include "engine/file/Digest.h"
#include "engine/time/Clock.h"
#include <random>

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

std::string DrawId() {
    std::random_device chance;   // the machine's own
    std::string bytes(16, '\0');
    for (char& byte : bytes) byte = char(chance());
    bytes[6] = char((bytes[6] & 0x0f) | 0x40);   // says that all else is random
    bytes[8] = char((bytes[8] & 0x3f) | 0x80);
    std::string id = ToHex(bytes);
    for (int hyphen : {20, 16, 12, 8}) id.insert(hyphen, "-");
    return id;
}

}
