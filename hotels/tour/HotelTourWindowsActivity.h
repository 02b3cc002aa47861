#pragma once
#include "ui/activities/LobbyStep.h"

namespace velmora {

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

/// Leads him there when he has come to a present. It may be a level later: the car brings all that wait.
class ShowHotelTourPresents : public LobbyStep {
public:
    bool IsWanted() const override;
    Task<> Show() override;

private:
    HotelTourFacade& tours = Inject();
};

}
