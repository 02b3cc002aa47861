#pragma once
#include "engine/record/Fields.h"

namespace velmora {

/// Which features a weak device does without.
struct RamFeatureAvailabilityConfig {
    bool enabled = true;
    bool useCustomRAMChecker = false;            // counts the memory that the system grants the game, not all of the device's
    bool isHardResetForDisabledFeature = true;   // its remote data is disabled; else only paused
    int minRam = 1024;                           // a device with so many megabytes or less is weak
    std::vector<std::string> disabledFeatures;
    std::vector<std::string> unsupportedDeviceModels;   // parts of their names, whatever the case
    void Describe(Fields& f) {
        f(FIELDS(enabled, useCustomRAMChecker, isHardResetForDisabledFeature, minRam, disabledFeatures, unsupportedDeviceModels));
    }
};

}
