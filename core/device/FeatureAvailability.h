#pragma once
#include "core/device/RamFeatureAvailabilityConfig.h"
#include "engine/object/Inject.h"
#include "engine/task/Task.h"

namespace velmora {

class Assets;
class Preferences;

/// Decides once whether this device is too weak for some optional features: by its memory, or because its model is known for it.
class FeatureAvailability : public Object {
public:
    /// Decides. Ends at once when it has.
    Task<> Initialize();
    Task<> WaitUntilInitialized();

    bool IsFeatureAvailable(std::string_view feature) const;
    /// True when the device's weakness would switch it off.
    bool IsFeatureAffected(std::string_view feature) const;

    bool IsActive() const;   // this device does without the affected features
    bool IsInitialized() const { return isInitialized; }
    bool IsLowMemoryDevice() const { return isLowMemoryDevice; }
    bool IsDeviceModelSupported() const { return isDeviceModelSupported; }
    /// How remote data of a feature that is switched off reads: disabled, or only paused.
    bool IsHardResetForDisabledFeature() const { return config && config->isHardResetForDisabledFeature; }
    const std::vector<std::string>& AffectedFeatures() const;
    int SystemRam() const;     // megabytes
    int MinRamLimit() const;   // a device with no more than this is weak
    std::string DeviceModel() const;

private:
    void Decide();

    Assets& assets = Inject();
    Preferences& preferences = Inject();
    std::optional<RamFeatureAvailabilityConfig> config;
    bool isInitialized = false, isLowMemoryDevice = false, isDeviceModelSupported = false;
};

}
