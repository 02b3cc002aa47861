/*
 * Adds a debug page with the state of the weak-device gate, read from FeatureAvailability and
 * DeviceModel each time the rows are listed; it changes nothing itself.
 */
#include "core/debug/DebugPage.h"
#include "core/device/DeviceInfo.h"
#include "core/device/FeatureAvailability.h"

namespace velmora {
namespace {

/// Whether this device is too weak for some features, and why. What a tester says to that are settings of his.
class RamFeaturesAvailabilityDebugger : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("IsActive: {0}", features.IsActive());
        rows.Text("IsDeviceModelSupported: {0}, {1}", features.IsDeviceModelSupported(), DeviceModel());
        // The verdict dates from the decision and the limit is read now, so after a new override
        // the two can disagree until the next start.
        rows.Text("IsLowMemoryDevice: {0}, {1} of {2} MB", features.IsLowMemoryDevice(), features.SystemRam(), features.MinRamLimit());
        const auto& config = features.Config();
        rows.Text("UseCustomRamChecker: {0}", config && config->useCustomRAMChecker);
        rows.Text("IsHardResetForDisabledFeature: {0}", features.IsHardResetForDisabledFeature());
        rows.Text("AffectedFeatures:");
        // Without a record the heading stands alone.
        if (config)
            for (const std::string& feature : config->disabledFeatures) rows.Text("{0}", feature);
    }

    FeatureAvailability& features = Inject();
};

}

static const DebugPageEntry devicePage("Device", TypeOf<RamFeaturesAvailabilityDebugger>());
}
