/*
 * Reads versions of two to four whole numbers and writes them back, leaving out absent parts.
 */
#include "platform/update/AppVersion.h"
#include "engine/Format.h"
#include <algorithm>

namespace velmora {

std::optional<AppVersion> AppVersion::Parse(std::string_view text) {
    AppVersion version;
    std::size_t count = 0;
    // With <= a dot at the end is followed by one empty part, so "1.4." is refused, and so is an
    // empty text.
    for (std::size_t begin = 0; begin <= text.size(); ++count) {
        const std::size_t end = std::min(text.find('.', begin), text.size());
        const std::string_view part = text.substr(begin, end - begin);
        const bool isNumber = !part.empty() && part.find_first_not_of("0123456789") == part.npos;
        // The count is tested first, so a fifth part never indexes past the array.
        if (count == version.parts.size() || !isNumber || !TryParseWhole(part, version.parts[count])) return {};
        begin = end + 1;
    }
    if (count < 2) return {};
    return version;
}

std::string AppVersion::ToText() const {
    std::string text = std::to_string(parts[0]);
    for (std::size_t i = 1; i < parts.size() && parts[i] >= 0; ++i) text += "." + std::to_string(parts[i]);
    return text;
}

}
