#pragma once
#include "ui/activities/ActivitiesEventMediator.h"
#include "ui/activities/LegacyActivity.h"

namespace velmora {

class GivingOutAwardsController;
class HotelTourFacade;
class WindowManager;

/// Leads the player to the road when he has come to a present. When the road is over, what comes again and again is given at once.
class HotelTourWindowsActivity : public RequirableActivityGenerator {
public:
    FocusActivity TryGetActivity() override;

private:
    bool IsWanted();
    Task<> Activity() override;

    OnceAVisit visit;   // a film that he doesn't want to see is no reason to come again
    HotelTourFacade& tours = Inject();
    GivingOutAwardsController& awards = Inject();
    WindowManager& windows = Inject();
};

}
