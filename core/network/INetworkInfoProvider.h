#pragma once
#include "core/events/SettingsEvents.h"
#include "engine/task/Task.h"

namespace velmora {

/// What a tester wants the game to believe.
ENUM(OverrideNetworkReachabilityState, Auto, NetworkDisabled, NetworkEnabled);

/// Whether the game is online, as tests have found it.
class INetworkInfoProvider {
public:
    virtual ~INetworkInfoProvider() = default;

    CallbackList<bool> OnReachabilityChanged;
    CallbackList<> OnFirstValidationCompleted;

    virtual NetworkReachability ConnectionType() const = 0;
    /// Before the first answer a link counts as online.
    virtual bool IsNetworkReachable() const = 0;
    virtual bool IsNetworkPhysicalActive() const = 0;
    virtual bool IsNetworkReachabilityValid() const = 0;
    /// Tests now, unless the last test is only seconds old.
    virtual Task<bool> ForceUpdateNetworkReachability() = 0;
    virtual TimeSpan TimeSinceReachabilityUpdated() const = 0;

    virtual OverrideNetworkReachabilityState GetOverride() const = 0;
    virtual void SetOverride(OverrideNetworkReachabilityState state) = 0;
};

}
