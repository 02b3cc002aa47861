#pragma once
#include "ui/activities/LobbyStep.h"

namespace velmora {

class GivingOutAwardsController;
class HotelTourFacade;

/// Leads the player to the road when he has called for it, and at once to what a new ticket brings.
class HotelTourWindowsActivity : public RequiredStep {
public:
    bool IsWanted() const override { return RequiredStep::IsWanted() || HasPaidForPresents(); }

private:
    bool HasPaidForPresents() const;
    Task<> Activity() override;

    HotelTourFacade& tours = Inject();
};

/// Gives him the presents to which he has come, all that wait. It may be a level later.
class ShowHotelTourPresents : public LobbyStep {
public:
    bool IsWanted() const override;
    Task<> Show() override;

private:
    HotelTourFacade& tours = Inject();
    GivingOutAwardsController& awards = Inject();
};

}
