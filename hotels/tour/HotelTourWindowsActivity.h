#pragma once
#include "ui/activities/LegacyActivity.h"
#include "ui/activities/LobbyWindowActivity.h"

namespace velmora {

class HotelTourFacade;

/// Leads the player to the road when he has called for it, and at once to what a new ticket brings.
class HotelTourWindowsActivity : public RequirableActivityGenerator {
public:
    FocusActivity TryGetActivity() override;

private:
    bool HasPaidForPresents();
    Task<> Activity() override;

    HotelTourFacade& tours = Inject();
    WindowManager& windows = Inject();
};

/// Leads him there when he has come to a present. It may be a level later: the car brings all that wait.
class ShowHotelTourPresents : public LobbyWindowActivity {
    bool IsWanted() const override;
    Task<> Show() override;

    HotelTourFacade& tours = Inject();
};

}
