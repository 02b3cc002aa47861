#pragma once
#include "ui/activities/ActivitiesEventMediator.h"
#include "ui/activities/LegacyActivity.h"

namespace velmora {

class HotelTourFacade;
class WindowManager;

/// Leads the player to the road when he has come to a present.
class HotelTourWindowsActivity : public RequirableActivityGenerator {
public:
    FocusActivity TryGetActivity() override;

private:
    bool IsWanted();
    Task<> Activity() override;

    OnceAVisit visit;   // a film that he doesn't want to see is no reason to come again
    HotelTourFacade& tours = Inject();
    WindowManager& windows = Inject();
};

}
