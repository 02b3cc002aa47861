#pragma once
#include "engine/object/Inject.h"
#include "state/objectives/ComboHotelData.h"
#include <memory>

namespace velmora {

class HotelLocationInfosFacade;
class IPhaseController;
class ProgressControllerFacade;

/// The combo meter as the player's hotel and level want it.
class ComboHotelController {
public:
    bool ComboEnabled() const;
    ComboMainData CurrentComboMainData() const;
    std::vector<ComboPack> CurrentComboPacks() const;

private:
    /// Null without a hotel.
    std::shared_ptr<const ComboHotelData> CurrentHotelData() const;

    HotelLocationInfosFacade& confsController = Inject();
    ProgressControllerFacade& progressController = Inject();
    IPhaseController& phaseController = Inject();
};

}
