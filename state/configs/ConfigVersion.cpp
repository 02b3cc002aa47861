/*
 * Reads a version date by trying the two stored patterns, then "O", and gives the date back as a
 * number made of its stored digits.
 */
#include "state/configs/ConfigVersion.h"
#include <string>

namespace velmora {

static std::optional<DateTime> Read(std::string_view text, std::string_view pattern) {
    std::optional<DateTime> date = DateTime::Parse(text, pattern);
    if (!date || pattern == "O") return date;
    // On the 12-hour clock, 13 is refused and 12 becomes hour 0.
    if (date->Hour() > 12) return {};
    return date->Hour() == 12 ? *date - TimeSpan::FromHours(12) : date;
}

bool ConfigVersion::LoadFromString(std::string_view text) {
    creationDate = DateTime::Min;
    for (std::string_view pattern : {StringFormat, PrettyStringFormat, std::string_view("O")})
        if (std::optional<DateTime> date = Read(text, pattern)) {
            creationDate = *date;
            return true;
        }
    return false;
}

std::int64_t ConfigVersion::ToNumber() const { return std::stoll(ToString()); }

}
