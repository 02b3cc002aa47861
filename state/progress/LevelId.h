#pragma once
#include "engine/record/Fields.h"

namespace velmora {

/// A place in the game: the level of a location in a region, "0-2-005". All count from 0.
class LevelId {
public:
    static const LevelId Unknown, Start;

    int region = 0;
    int location = 0;
    int level = 0;

    constexpr LevelId() = default;
    constexpr LevelId(int region, int location, int level) : region(region), location(location), level(level) {}
    /// Unknown for a text that is none.
    static LevelId TryLoadFromString(std::string_view text);
    std::string ToString() const;

    constexpr auto operator<=>(const LevelId&) const = default;
    void Describe(Fields& f);
};

inline constexpr LevelId LevelId::Unknown{-1, 0, 0}, LevelId::Start{};

}
