#pragma once
#include <array>
#include <optional>
#include <string>
#include <string_view>

namespace velmora {

/// The version of a game: "1.4.0", with two to four parts. One that is absent is lower than any: 1.4 comes before 1.4.0.
struct AppVersion {
    std::array<int, 4> parts{0, 0, -1, -1};   // major, minor, build, revision

    static std::optional<AppVersion> Parse(std::string_view text);
    std::string ToText() const;
    auto operator<=>(const AppVersion&) const = default;
};

}
