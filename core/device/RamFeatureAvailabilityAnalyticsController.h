/*
 * Declares the listener that joins State_Loaded, the gate and analytics. Forward declarations are
 * enough here, because the three types are used only by reference.
 */
#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class AnalyticsController;
class FeatureAvailability;
struct State_Loaded;

/// Tells once that this device does without some features.
class RamFeatureAvailabilityAnalyticsController : public Object {
public:
    RamFeatureAvailabilityAnalyticsController();

private:
    void OnStateLoaded(const State_Loaded& event);

    AnalyticsController& analytics = Inject();
    FeatureAvailability& features = Inject();
};

}
