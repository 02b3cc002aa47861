#pragma once
#include "engine/record/Fields.h"

namespace velmora {

/// A place in the game: the level of a location in a region, "0-2-005". All count from 0.
class LevelId {
public:
    static const LevelId Unknown, Start, MaxValue;

    int region = 0;
    int location = 0;
    int level = 0;

    constexpr LevelId() = default;
    constexpr LevelId(int region, int location, int level) : region(region), location(location), level(level) {}

    constexpr bool IsUnknown() const { return *this == Unknown; }
    constexpr auto operator<=>(const LevelId&) const = default;

    std::string ToString() const;
    /// Unknown for a text that is none.
    static LevelId TryLoadFromString(std::string_view text);
    /// Takes what can be read of a text and logs the rest.
    LevelId& LoadFromString(std::string_view text);
    /// Whether someone typed a level.
    static bool ValidateString(std::string_view text);

    /// One number that orders the levels of the whole game.
    int GlobalLevel() const;
    void Describe(Fields& f);
};

inline constexpr LevelId LevelId::Unknown{-1, 0, 0}, LevelId::Start{};
inline constexpr LevelId LevelId::MaxValue{std::numeric_limits<int>::max(), std::numeric_limits<int>::max(),
                                           std::numeric_limits<int>::max()};

}
