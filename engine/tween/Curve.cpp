/*
 * Finds a place among growing keys and mixes the two values around it; the lookup indexes without
 * asking, so Check must have passed first: at least one key, and a value for each.
 */
#include "engine/tween/Curve.h"
#include "engine/record/Fields.h"
#include <algorithm>
#include <stdexcept>

namespace velmora {

namespace {

/// Between which keys a place lies, and how far it has come from the one to the other.
struct Way {
    std::size_t from, to;
    float share;
};

// upper_bound gives the first key beyond the place, so equal keys never make the divisor 0. For
// keys 1, 2, 4 the place 3 lies between indexes 1 and 2, share 0.5.
Way WayAt(const std::vector<float>& at, float place) {
    const std::size_t next = std::size_t(std::upper_bound(at.begin(), at.end(), place) - at.begin());
    if (next == 0) return {0, 0, 0};
    if (next == at.size()) return {next - 1, next - 1, 0};
    return {next - 1, next, (place - at[next - 1]) / (at[next] - at[next - 1])};
}

void CheckKeys(const std::vector<float>& at, std::size_t values) {
    if (at.empty() || at.size() != values || !std::is_sorted(at.begin(), at.end()))
        throw std::runtime_error("a curve needs a value for each of its keys, which must grow");
}

}

void Curve::Describe(Fields& f) { f(FIELDS(at, to, ease)); }
void Curve::Check() const { CheckKeys(at, to.size()); }
std::size_t Curve::KeyAt(float place) const { return WayAt(at, place).from; }

float Curve::operator()(float place) const {
    const Way way = WayAt(at, place);
    // ease[0] leads into the second key, so the index is that of the key left behind.
    const Ease into = ease.empty() ? Ease::Linear : ease[std::min(way.from, ease.size() - 1)];
    return to[way.from] + (to[way.to] - to[way.from]) * Eased(into, way.share);
}

void Gradient::Describe(Fields& f) { f(FIELDS(at, to)); }
void Gradient::Check() const { CheckKeys(at, to.size()); }

Color Gradient::operator()(float place) const {
    const Way way = WayAt(at, place);
    return Mix(to[way.from], to[way.to], way.share);
}

}
