#pragma once
#include "engine/object/Inject.h"

namespace velmora {

class ProgressControllerFacade;
class TimeController;

/// Whether an upgrade of the current hotel waits to be collected.
class DeliveryInfoProvider {
public:
    bool HasAvailableDelivery();

private:
    ProgressControllerFacade& progress = Inject();
    TimeController& time = Inject();
};

}
