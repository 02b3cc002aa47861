#include "state/progress/LevelId.h"
#include "engine/Format.h"
#include <charconv>

namespace velmora {

LevelId LevelId::TryLoadFromString(std::string_view text) {
    LevelId id;
    const char *at = text.data(), *end = at + text.size();
    for (int* part : {&id.region, &id.location, &id.level}) {
        if (part != &id.region && (at == end || *at++ != '-')) return Unknown;
        auto [next, error] = std::from_chars(at, end, *part);
        if (error != std::errc() || *part < 0) return Unknown;
        at = next;
    }
    return at == end ? id : Unknown;
}

std::string LevelId::ToString() const { return Format("{0}-{1}-{2:D3}", region, location, level); }

void LevelId::Describe(Fields& f) { f(FIELDS(region, location, level)); }

}
