#pragma once
#include <cstdint>
#include <string>
#include <utility>

namespace velmora {

/// Chance. The same seed gives the same numbers on every machine.
class Random {
public:
    explicit Random(std::uint64_t seed) : state(seed) {}
    /// The game's own, seeded by the device's time; a test may put a seeded one in its place.
    static Random& Shared();

    std::uint64_t Bits();
    /// A whole number from the first to before the last; the first when there is none between.
    int Int(int from, int before);
    /// From 0 to before 1.
    float Float() { return float(Bits() >> 40) * 0x1p-24f; }
    float Float(float from, float to) { return from + (to - from) * Float(); }

    /// One of a list that is not empty.
    template <class List> auto& ElementOf(List& list) { return list[Int(0, int(list.size()))]; }
    template <class List> void Shuffle(List& list) {
        for (int left = int(list.size()); left > 1; --left) std::swap(list[left - 1], list[Int(0, left)]);
    }

private:
    std::uint64_t state;
};

/// An id that nobody else has drawn and nobody can guess: "0b7c5a52-6d0e-4f1a-9d0c-52a1f3c2e8b4".
std::string DrawId();

}
