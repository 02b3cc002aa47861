#pragma once
#include "core/device/RamFeatureAvailabilityConfig.h"
#include "engine/object/Inject.h"
#include "engine/task/Task.h"

namespace velmora {

class Assets;
class IRemoteSettingsProvider;

/// Decides once whether this device is too weak for some optional features: by its memory, or because its model is known for it.
class FeatureAvailability : public Object {
public:
    /// Decides. Ends at once when it has.
    Task<> Initialize();

    bool IsFeatureAvailable(std::string_view feature) const;
    /// True for a feature that a weak device does without, whatever this one is.
    bool IsFeatureAffected(std::string_view feature) const;

    bool IsActive() const;   // this device does without them, unless a tester says otherwise
    bool IsInitialized() const { return isInitialized; }
    bool IsLowMemoryDevice() const { return isLowMemoryDevice; }
    bool IsDeviceModelSupported() const { return isDeviceModelSupported; }

    int SystemRam() const;     // in megabytes
    int MinRamLimit() const;   // a tester may say another than the configuration
    /// None: every feature may run.
    const std::optional<RamFeatureAvailabilityConfig>& Config() const { return config; }
    /// What becomes of the remote data of a feature that is switched off: disabled, or only paused.
    bool IsHardResetForDisabledFeature() const { return config && config->isHardResetForDisabledFeature; }

private:
    using LoadedConfig = std::optional<RamFeatureAvailabilityConfig>;
    Task<> LoadAndDecide();
    Task<LoadedConfig> LoadLocalConfig();
    Task<LoadedConfig> LoadRemoteConfig();
    void Decide(const std::string& model);

    Assets& assets = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
    LoadedConfig config;
    Task<> initializing;
    int grantedRam = 0;
    bool isInitialized = false, isLowMemoryDevice = false, isDeviceModelSupported = false;
};

}
