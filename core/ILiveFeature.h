#pragma once
#include "engine/object/Callbacks.h"
#include <string_view>

namespace velmora {

/// A feature that comes and goes: an event, a tournament. `All<ILiveFeature>` answers for conditions and offers whether one runs.
class ILiveFeature {
public:
    virtual ~ILiveFeature() = default;
    virtual std::string_view FeatureName() const = 0;   // "Floret"
    virtual bool IsFeatureActive() const = 0;
    CallbackList<> OnActiveChanged;
};

}
