#pragma once
#include "core/settings/RemoteSwitch.h"

namespace velmora {

class HotelMapsContentController;
class IConcentratedDevelopment;
class LocksController;
class ProgressControllerFacade;

/// Whether there is a map of the hotels. The remote setting "HotelsMapRemoteData" may say {"enabled": false}.
class HotelMapsFeatureController : public Object {
public:
    HotelMapsFeatureController();

    bool IsEnabled() const { return isEnabled; }
    bool IsInitialized() const { return isInitialized; }   // it is enabled, and nothing can change that any more
    /// The player has come far enough to be shown the map.
    bool IsUnlocked() const;
    CallbackList<> Initialized, Changed;

private:
    Task<> InitAsync();
    void OnContentLoaded() { Changed(); }

    IConcentratedDevelopment& switchboard = Inject();
    RemoteSwitch remote{"HotelsMapRemoteData", SwitchState::On};
    HotelMapsContentController& content = Inject();
    Lazy<ProgressControllerFacade> progress = Inject();
    Lazy<LocksController> locks = Inject();
    bool isEnabled = true, isInitialized = false;
};

}
