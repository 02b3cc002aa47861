/*
 * Keeps one completion flag per scenario name in the player's saved state; a missing record or
 * flag reads as not completed.
 */
#include "hotels/special/RenovationHotelScenarioProvider.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "messages/PlayerState.h"
#include "messages/RenovationHotelData.h"

namespace velmora {

bool RenovationHotelScenarioProvider::IsScenarioCompleted(const std::string& scenario) const {
    const auto& saved = state.State().renovationHotelData;
    const bool* flag = saved ? saved->flags.Find(scenario) : nullptr;
    return flag && *flag;
}

void RenovationHotelScenarioProvider::SetScenarioCompleted(const std::string& scenario, bool completed) {
    if (scenario.empty()) return;
    // The first write creates the record. The event follows the write, so listeners find the new
    // flag.
    state.State().renovationHotelData.OrNew().flags.Set(scenario, completed);
    StateChangedEvent::Fire();
}

}
