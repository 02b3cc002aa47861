/*
 * Decides whether the device is short of memory or of an unsupported model, then answers for
 * single features from the configured list. Initialize loads the local and the remote record,
 * measures the granted memory if the record asks for it, and Decide stores both verdicts. Testers'
 * switches are not part of the verdicts: IsActive applies them at each question. Until Decide has
 * run the model counts as unsupported, so by default features are refused while there is no
 * record.
 */
#include "core/device/FeatureAvailability.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/debug/TesterSetting.h"
#include "core/device/DeviceInfo.h"
#include "core/device/RAMUtils.h"
#include "core/utils/EnumerableExtensions.h"
#include "core/utils/JsonParseHelper.h"
#include "core/utils/TaskExceptionHelper.h"
#include "engine/asset/Assets.h"

namespace velmora {

static constexpr const char* LocalConfigKey = "Configs/RamFeatureAvailabilityLocalConfig";
static constexpr const char* RemoteConfigKey = "FeatureAvailabilityConfig";

// A tester may want the features all the same, or have his device count as weak from the next start on.
static const TesterSetting<bool> ignoreMemory("RamFeaturesAvailabilityDebugger.IsRamSystemDisabledByDebug", false);
static const TesterSetting<bool> ignoreModel("RamFeaturesAvailabilityDebugger.IsCheckDeviceModelDisabledByDebug", false);
// 0 stands for no override, since MinRamLimit takes only a value above 0.
static const TesterSetting<int> minRam("RamFeaturesAvailabilityDebugger.MinRamOverride", 0);   // megabytes

Task<> FeatureAvailability::Initialize() {
    // A call during loading awaits the running task instead of starting a second one.
    if (!isInitialized && initializing.IsDone()) initializing = LoadAndDecide();
    co_await initializing;
}

/// A remote record replaces the one that came with the game.
Task<> FeatureAvailability::LoadAndDecide() {
    // Both loads start before the first wait, so their times overlap.
    Task<LoadedConfig> local = LoadLocalConfig(), remote = LoadRemoteConfig();
    config = co_await TaskExceptionHelper::RethrowException(local);
    LoadedConfig better = co_await TaskExceptionHelper::RethrowException(remote);
    // Replaced as a whole, not merged: a field that the remote record leaves out gets its default
    // from RamFeatureAvailabilityConfig, not the local value.
    if (better) config = better;
    // Must come before Decide, which compares SystemRam and so depends on grantedRam.
    if (config && config->useCustomRAMChecker) grantedRam = co_await RAMUtils::GetTotalMemoryCustomAsync();
    Decide(DeviceModel());
    Log::Info("FeatureAvailability. Config:'{0}', IsRemoteConfig:'{1}'", config ? ToJson(*config) : "", bool(better));
}

Task<FeatureAvailability::LoadedConfig> FeatureAvailability::LoadLocalConfig() {
    const double begin = Clock::RealNow();
    RamFeatureAvailabilityConfig local;
    AssetRef file = co_await assets.Load(LocalConfigKey);
    const bool isLoaded = file && TryParse(*file, local);
    if (!isLoaded) Log::Error("FeatureAvailability. Was not able to load config. Features will not be controlled by RAM.");
    Log::Info("FeatureAvailability. LoadingLocalConfig. TakenTime:'{0}'.", Clock::RealNow() - begin);
    // No record means no limits. A default record would be enabled with 1024 MB and could mark the
    // device as weak.
    co_return isLoaded ? LoadedConfig(local) : std::nullopt;
}

Task<FeatureAvailability::LoadedConfig> FeatureAvailability::LoadRemoteConfig() {
    const double begin = Clock::RealNow();
    RamFeatureAvailabilityConfig remote;
    co_await remoteSettings.GetReadyAsync();
    // Not an error: without a readable remote record the local one stays in force.
    if (!TryParse(co_await remoteSettings.GetStringAsync(RemoteConfigKey), remote)) co_return std::nullopt;
    Log::Info("FeatureAvailability. LoadingRemoteConfig finished. TakenTime:'{0}'.", Clock::RealNow() - begin);
    co_return remote;
}

void FeatureAvailability::Decide(const std::string& model) {
    const bool isEnabled = config && config->enabled;
    // The limit itself is weak: with a limit of 2048, a device of 2048 MB counts and one of 2049
    // does not.
    isLowMemoryDevice = isEnabled && SystemRam() <= MinRamLimit();
    // Parts of names match in any case, so "book" finds "MyBook 14". An empty entry would match
    // every model.
    isDeviceModelSupported = !isEnabled || std::ranges::none_of(config->unsupportedDeviceModels, [&](const std::string& unsupported) {
        return ToLower(model).find(ToLower(unsupported)) != std::string::npos;
    });
    isInitialized = true;
    Log::Info(
        "FeatureAvailability. PreparationFinished. IsEnable: '{0}' IsLowMemoryDevice:'{1}'. RAM:'{2}' DeviceModel: '{3}' "
        "IsSupported :'{4}' IsHardReset:'{5}' UseCustomRAMChecker:'{6}'",
        isEnabled, isLowMemoryDevice, SystemRam(), model, isDeviceModelSupported, IsHardResetForDisabledFeature(), grantedRam > 0);
    if (!IsActive()) return Log::Info("FeatureAvailability. Feature is not active.");
    std::string lines;
    for (const std::string& feature : config->disabledFeatures) lines += feature + "\n";
    Log::Info("FeatureAvailability. Affected(disabled) features list: \n{0}Affected features will be disabled !!!", lines);
}

bool FeatureAvailability::IsFeatureAvailable(std::string_view feature) const {
    if (!IsActive()) return true;
    // Reached before a record is there, while isDeviceModelSupported still has its initial false.
    if (!config) return Log::Error("FeatureAvailable config isn't found"), false;
    return !IsFeatureAffected(feature);
}

bool FeatureAvailability::IsFeatureAffected(std::string_view feature) const {
    return config && Contains(config->disabledFeatures, feature);
}

bool FeatureAvailability::IsActive() const {
    // Each reason has its own switch, and one reason left is enough.
    return (isLowMemoryDevice && !ignoreMemory.Get()) || (!isDeviceModelSupported && !ignoreModel.Get());
}

int FeatureAvailability::SystemRam() const { return grantedRam > 0 ? grantedRam : SystemMemoryMegabytes(); }

int FeatureAvailability::MinRamLimit() const {
    // Read at each call, while isLowMemoryDevice was fixed in Decide: a new override shows here at
    // once but changes the verdict only at the next decision.
    const int chosen = minRam.Get();
    return chosen > 0 ? chosen : config ? config->minRam : 0;
}

}
