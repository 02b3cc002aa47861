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
    virtual bool IsFeatureAnnounced() const { return IsFeatureActive(); }   // it runs, and the player has heard of it
    CallbackList<> OnActiveChanged;

    /// "Active", "Deactivate", "Start" or "Completed", as conditions ask; `which` of its events, where it has several.
    virtual bool IsFeatureIn(std::string_view state, std::string_view which) const {
        return state == "Start" || IsFeatureActive() == (state == "Active");
    }
    virtual int FeatureScore() const { return 0; }
    CallbackList<> OnFeatureScoreChanged;
};

}
