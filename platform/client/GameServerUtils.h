#pragma once
#include "engine/Log.h"
#include "engine/time/DateTime.h"

/// Dates as the game's server writes them: "2026-12-24T08:00:00Z".
namespace velmora::GameServerUtils {

inline constexpr std::string_view datePattern = "yyyy-MM-ddTHH:mm:ssZ";

inline std::string ToGameServerString(DateTime utc) { return utc.ToText(datePattern); }
/// DateTime::Min, and an error in the log, for a text that is none.
inline DateTime ParseGameServerDateTime(std::string_view text) {
    const std::optional<DateTime> date = DateTime::Parse(text, datePattern);
    if (!date) Log::Error("The server wrote a date that is none: {0}", text);
    return date.value_or(DateTime::Min);
}

}
