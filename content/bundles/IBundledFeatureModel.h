#pragma once
#include "engine/object/Callbacks.h"
#include <string>

namespace velmora {

/// A feature whose content is a group that may change while the game runs: an event with another look each time.
class IBundledFeatureModel {
public:
    virtual ~IBundledFeatureModel() = default;

    CallbackList<> OnInitialized;
    CallbackList<> OnBundleGroupChanged;

    virtual bool IsInitialized() const = 0;
    /// Empty: it needs none.
    virtual std::string RequiredBundleGroupKey() const = 0;
    virtual void Start() = 0;   // with the content of this group
    virtual void Pause() = 0;   // its content is not here
};

}
