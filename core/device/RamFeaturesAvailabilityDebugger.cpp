#include "core/device/RamFeaturesAvailabilityDebugger.h"
#include "core/device/DeviceInfo.h"
#include "core/device/FeatureAvailability.h"
#include "engine/Log.h"
#include "engine/file/Preferences.h"
#include "engine/ui/ComponentTypes.h"
#include <charconv>

namespace velmora {

static const bool areInTemplates = (ComponentTypes::Add<RamFeaturesAvailabilityDebugEnable, CheckSupportedModelDebugEnable,
                                                        RamFeaturesAvailabilityDebugOverrideMinRam, RamFeaturesAvailabilityDebugInfo>(),
                                    true);

void RamDebugSwitch::OnEnable() {
    SetOn(preferences.GetInt(key) > 0);
    Listen<&RamDebugSwitch::OnSwitched>(OnChange);
}

void RamDebugSwitch::OnSwitched(const bool& on) {
    preferences.SetInt(key, on);
    preferences.Save();
}

void RamFeaturesAvailabilityDebugOverrideMinRam::OnEnable() {
    SetText(Format("{0}", preferences.GetInt(RamFeaturesAvailabilityDebugger::MinRamOverride)));
    Listen<&RamFeaturesAvailabilityDebugOverrideMinRam::OnTyped>(OnChange);
}

void RamFeaturesAvailabilityDebugOverrideMinRam::OnTyped(const std::string& text) {
    int megabytes = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), megabytes);
    if (error != std::errc() || end != text.data() + text.size()) return Log::Error("Can't parse int from '{0}'", text);
    preferences.SetInt(RamFeaturesAvailabilityDebugger::MinRamOverride, megabytes);
    preferences.Save();
}

void RamFeaturesAvailabilityDebugInfo::OnUpdate() {
    const auto& config = features.Config();
    std::string text =
        Format("IsActive:'{0}'\nIsDeviceModelSupported:'{1}'\nDeviceModel:'{2}'\nIsLowMemoryDevice:'{3}'\nDeviceMemory:'{4}'\n",
               features.IsActive(), features.IsDeviceModelSupported(), DeviceModel(), features.IsLowMemoryDevice(), features.SystemRam());
    text += Format("UseCustomRamChecker:'{0}'\nIsHardResetForDisabledFeature:'{1}'\nIsDebugOverridingMinRam:'{2}'\n\nAffectedFeatures:",
                   config && config->useCustomRAMChecker, features.IsHardResetForDisabledFeature(),
                   preferences.GetInt(RamFeaturesAvailabilityDebugger::MinRamOverride) > 0);
    if (config)
        for (const std::string& feature : config->disabledFeatures) text += "\n" + feature;
    SetText(std::move(text));
}

}
