#pragma once
#include "engine/object/Callbacks.h"

namespace velmora {

/// Whether the newest data sets came with the content that this start fetched.
class IRemoteConfigsPreload {
public:
    virtual ~IRemoteConfigsPreload() = default;
    virtual bool IsRemoteBundleConfigLoaded() const = 0;
    CallbackList<bool> OnPreloadRemoteConfigsChanged;
};

}
