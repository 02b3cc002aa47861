#pragma once
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

namespace velmora {

class FeatureAvailability;
class Preferences;

/// Where the device remembers what a tester has said about weak devices.
struct RamFeaturesAvailabilityDebugger {
    static constexpr std::string_view IsRamSystemDisabledByDebug = "RamFeaturesAvailabilityDebugger.IsRamSystemDisabledByDebug";
    static constexpr std::string_view IsCheckDeviceModelDisabledByDebug =
        "RamFeaturesAvailabilityDebugger.IsCheckDeviceModelDisabledByDebug";
    static constexpr std::string_view MinRamOverride = "RamFeaturesAvailabilityDebugger.MinRamOverride";
};

/// A switch that the device remembers. It counts at once, and in a developer's game only.
class RamDebugSwitch : public Toggle {
protected:
    explicit RamDebugSwitch(std::string_view key) : key(key) {}
    void OnEnable() override;

private:
    void OnSwitched(const bool& on);
    std::string_view key;
    Preferences& preferences = Inject();
};

/// On: memory does not matter.
struct RamFeaturesAvailabilityDebugEnable : RamDebugSwitch {
    RamFeaturesAvailabilityDebugEnable() : RamDebugSwitch(RamFeaturesAvailabilityDebugger::IsRamSystemDisabledByDebug) {}
};

/// On: the model does not matter.
struct CheckSupportedModelDebugEnable : RamDebugSwitch {
    CheckSupportedModelDebugEnable() : RamDebugSwitch(RamFeaturesAvailabilityDebugger::IsCheckDeviceModelDisabledByDebug) {}
};

/// Another limit of memory, in megabytes, from the next start on.
class RamFeaturesAvailabilityDebugOverrideMinRam : public InputField {
protected:
    void OnEnable() override;

private:
    void OnTyped(const std::string& text);
    Preferences& preferences = Inject();
};

/// Tells how the gate stands.
class RamFeaturesAvailabilityDebugInfo : public Text {
private:
    void OnUpdate() override;
    FeatureAvailability& features = Inject();
    Preferences& preferences = Inject();
};

}
