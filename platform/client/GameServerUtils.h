#pragma once
#include "engine/Log.h"
#include "engine/time/DateTime.h"

/// Dates as the game's server writes them: "2026-12-24T08:00:00Z".
namespace velmora::GameServerUtils {

inline constexpr std::string_view datePattern = "yyyy-MM-ddTHH:mm:ssZ";

inline std::string ToGameServerString(DateTime utc) { return utc.ToText(datePattern); }

}
