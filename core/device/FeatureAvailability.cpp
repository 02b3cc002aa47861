#include "core/device/FeatureAvailability.h"
#include "core/analytics/AnalyticsController.h"
#include "core/device/DeviceInfo.h"
#include "core/events/StateEvents.h"
#include "engine/asset/Assets.h"
#include "engine/file/Preferences.h"
#include "state/configs/IRemoteSettingsProvider.h"
#include "state/configs/JsonParseHelper.h"
#include <algorithm>

namespace velmora {

static constexpr const char* LocalConfigKey = "Configs/RamFeatureAvailabilityLocalConfig";
static constexpr const char* RemoteConfigKey = "FeatureAvailabilityConfig";
static constexpr std::string_view MinRamOverrideKey = "RamFeaturesAvailabilityDebugger.MinRamOverride";

static bool Has(const std::vector<std::string>& list, std::string_view text) { return std::ranges::find(list, text) != list.end(); }

FeatureAvailability::FeatureAvailability() { Listen<&FeatureAvailability::OnStateLoaded>(); }

Task<> FeatureAvailability::Initialize() {
    if (!isInitialized && initializing.IsDone()) initializing = LoadAndDecide();
    co_await initializing;
}

Task<> FeatureAvailability::WaitUntilInitialized() {
    co_await Until([this] { return isInitialized; });
}

/// A remote record replaces the one that came with the game. Without any, no feature is switched off.
Task<> FeatureAvailability::LoadAndDecide() {
    RamFeatureAvailabilityConfig local, remote;
    AssetRef file = co_await assets.Load(LocalConfigKey);
    if (file && TryParse(file->bytes, local)) config = local;
    co_await remoteSettings.GetReadyAsync();
    if (TryParse(co_await remoteSettings.GetStringAsync(RemoteConfigKey), remote)) config = remote;
    Decide();
}

void FeatureAvailability::Decide() {
    std::string model = DeviceModel(), lowerModel = ToLower(model);
    int ram = SystemMemoryMegabytes();
    isLowMemoryDevice = config.enabled && ram <= MinRamLimit();
    isDeviceModelSupported = !config.enabled || std::ranges::none_of(config.unsupportedDeviceModels, [&](const std::string& unsupported) {
        return lowerModel.find(ToLower(unsupported)) != std::string::npos;
    });
    isInitialized = true;
    Log::Info("Memory {0} MB, model '{1}': {2}", ram, model, IsActive() ? "some features are switched off" : "all features may run");
}

void FeatureAvailability::OnStateLoaded(const State_Loaded& event) {
    if (!event.FirstLoad || !IsActive()) return;
    analytics->SendEvent("features_disabled_by_ram", {{"total_device_ram", SystemMemoryMegabytes()}, {"min_ram_limit", MinRamLimit()}});
}

bool FeatureAvailability::IsFeatureAvailable(std::string_view feature) const {
    if (!isInitialized) return Log::Error("Asked for the feature {0} before it is decided which may run", feature), false;
    return !IsActive() || !IsFeatureAffected(feature);
}

bool FeatureAvailability::IsFeatureAffected(std::string_view feature) const { return Has(config.disabledFeatures, feature); }

int FeatureAvailability::MinRamLimit() const {
    int chosen = preferences.GetInt(MinRamOverrideKey);
    return chosen > 0 ? chosen : config.minRam;
}

}
