/*
 * Leaves an event's lobby for the core game; an event that is not initialized yet does not count
 * as ended.
 */
#include "events/room/LeaveEventLobbyActivity.h"
#include "hotels/tour/HotelTourFacade.h"
#include "ui/lobby/EventLobby.h"

namespace velmora {

bool LeaveEventLobbyActivity::IsDue() const { return tours.HasWaitingPresents() || (Event().IsInitialized() && !Event().IsActive()); }

Task<> LeaveEventLobbyActivity::Show() {
    eventLobby->ExitToCore();
    co_await NextFrame();
}

}
