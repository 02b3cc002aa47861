#pragma once
#include "meta/schedule/LiveEventActivities.h"

namespace velmora {

class EventLobby;
class HotelTourFacade;

/// In a lobby that belongs to an event: leads back to the hotel when the event has ended, or when presents wait on the hotel's tour.
class LeaveEventLobbyActivity : public LiveEventActivity {
protected:
    bool IsDue() const override;
    Task<> Show() override;

private:
    HotelTourFacade& tours = Inject();
    Lazy<EventLobby> eventLobby = Inject();
};

}
