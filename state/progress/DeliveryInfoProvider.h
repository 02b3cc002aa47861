#pragma once
#include "engine/object/Inject.h"

namespace velmora {

class IProgressControllerFacade;
class TimeController;

/// Whether an upgrade of the current hotel waits to be collected.
class DeliveryInfoProvider {
public:
    bool HasAvailableDelivery();

private:
    IProgressControllerFacade& progress = Inject();
    TimeController& time = Inject();
};

}
