#pragma once
#include "core/analytics/IProgressParameters.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class IProgressControllerFacade;

/// Tells analytics how far the player is.
class ProgressAnalytics : public Object, public IProgressParameters {
public:
    EventParameters ProgressParameters() override;

private:
    IProgressControllerFacade& progress = Inject();
};

}
