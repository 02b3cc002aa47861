#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace velmora {

std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);   // white space does not count; nothing for other text

}
