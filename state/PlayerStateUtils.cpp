/*
 * Checks that a state's progress has regions with locations in them, and measures the time since
 * the install.
 */
#include "state/PlayerStateUtils.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/Format.h"
#include "messages/LocationState.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "messages/RegionState.h"
#include <algorithm>

namespace velmora {

bool PlayerStateUtils::CheckIsLevelsProgressValid(const PlayerState& state, std::string& fault) {
    if (!state.progress) fault = "Progress == null!";
    else if (state.progress->regionsMap.empty()) fault = "Count == 0!";
    else
        for (auto [key, region] : state.progress->regionsMap)
            if (region.locations.empty()) {
                fault = Format("Locations count == 0 in the region {0}", key);
                break;
            }
    // The text alone decides, so the caller must pass `fault` in empty: words left in it would
    // fail a sound state.
    return fault.empty();
}

TimeSpan PlayerStateUtils::ElapsedSinceInstall(const PlayerState& state, DateTime now) {
    // An install date later than `now` would give a negative span, which is raised to zero.
    return std::max(TimeSpan(), now - ToDateTime(state.installDate));
}

}
