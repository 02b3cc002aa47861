/*
 * Keeps the count of lost levels for each location in the player's state, where a missing entry
 * reads as zero.
 */
#include "level/session/PlayerCommonStatsProfile.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/object/Container.h"
#include "messages/PlayerCommonStatsData.h"
#include "messages/PlayerState.h"

namespace velmora {

static const Installer playerCommonStatsProfileInstaller("PlayerCommonStatsProfile", [](Container& c) {
    c.Single<PlayerCommonStatsProfile>().As<IPlayerCommonStatsProfile>();
});

// Reading creates nothing: without any stats, or without this location among them, the answer is
// 0.
int PlayerCommonStatsProfile::GetFailCount(const std::string& location) const {
    const auto& stats = stateProvider.State().commonStats;
    const int* count = stats ? stats->failCount.Find(location) : nullptr;
    return count ? *count : 0;
}

void PlayerCommonStatsProfile::SetFailCount(const std::string& location, int value) {
    // The first write creates the stats. The event follows only afterwards, so listeners find the
    // new value.
    stateProvider.State().commonStats.OrNew().failCount[location] = value;
    EventManager::Fire(StateChangedEvent());
}

}
