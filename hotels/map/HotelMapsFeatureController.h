#pragma once
#include "engine/object/Inject.h"
#include "engine/record/Fields.h"
#include "engine/task/Task.h"

namespace velmora {

class FeatureAvailability;
class HotelMapsContentController;
class IConcentratedDevelopment;
class IProgressControllerFacade;
class IRemoteSettingsProvider;
class LocksController;

/// Whether there is a map of the hotels. The remote setting "HotelsMapRemoteData" may say {"enabled": false}.
class HotelMapsFeatureController : public Object {
public:
    HotelMapsFeatureController();

    bool IsEnabled() const { return isEnabled; }
    bool IsInitialized() const { return isInitialized; }   // it is enabled, and nothing can change that any more
    /// The player has come far enough to be shown the map.
    bool IsUnlocked() const;
    CallbackList<> Initialized, Changed;
    bool isTutorRunning = false;   // the map waits with what moves by itself

private:
    Task<> InitAsync();
    Task<bool> AskIsEnabled();
    void OnContentLoaded() { Changed(); }

    FeatureAvailability& device = Inject();
    IConcentratedDevelopment& switchboard = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
    HotelMapsContentController& content = Inject();
    Lazy<IProgressControllerFacade> progress = Inject();
    Lazy<LocksController> locks = Inject();
    bool isEnabled = true, isInitialized = false;
};

}
