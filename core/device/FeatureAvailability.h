#pragma once
#include "core/device/RamFeatureAvailabilityConfig.h"
#include "engine/object/Inject.h"
#include "engine/task/Task.h"

namespace velmora {

class AnalyticsController;
class Assets;
class IRemoteSettingsProvider;
class Preferences;
struct State_Loaded;

/// Decides once whether this device is too weak for some optional features: by its memory, or because its model is known for it.
class FeatureAvailability : public Object {
public:
    FeatureAvailability();
    /// Decides. Ends at once when it has.
    Task<> Initialize();
    Task<> WaitUntilInitialized();

    bool IsFeatureAvailable(std::string_view feature) const;
    /// True for a feature that a weak device does without, whatever this one is.
    bool IsFeatureAffected(std::string_view feature) const;

    bool IsActive() const { return isLowMemoryDevice || !isDeviceModelSupported; }   // this device does without them
    bool IsInitialized() const { return isInitialized; }
    bool IsLowMemoryDevice() const { return isLowMemoryDevice; }
    bool IsDeviceModelSupported() const { return isDeviceModelSupported; }

    const std::vector<std::string>& AffectedFeatures() const { return config.disabledFeatures; }
    /// What becomes of the remote data of a feature that is switched off: disabled, or only paused.
    bool IsHardResetForDisabledFeature() const { return config.isHardResetForDisabledFeature; }
    /// A device with so many megabytes or less is weak. A tester may say another number.
    int MinRamLimit() const;

private:
    Task<> LoadAndDecide();
    void Decide();
    void OnStateLoaded(const State_Loaded& event);

    Assets& assets = Inject();
    Preferences& preferences = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
    Lazy<AnalyticsController> analytics = Inject();
    RamFeatureAvailabilityConfig config{.enabled = false};
    Task<> initializing;
    bool isInitialized = false, isLowMemoryDevice = false, isDeviceModelSupported = false;
};

}
