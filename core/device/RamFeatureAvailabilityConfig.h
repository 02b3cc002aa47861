#pragma once
#include "engine/record/Fields.h"

namespace velmora {

/// Which features a weak device does without.
struct RamFeatureAvailabilityConfig {
    bool enabled = true;
    bool isHardResetForDisabledFeature = true;
    int minRam = 1024;   // megabytes
    std::vector<std::string> disabledFeatures;
    std::vector<std::string> unsupportedDeviceModels;   // parts of their names, whatever the case
    void Describe(Fields& f) { f(FIELDS(enabled, isHardResetForDisabledFeature, minRam, disabledFeatures, unsupportedDeviceModels)); }
};

}
