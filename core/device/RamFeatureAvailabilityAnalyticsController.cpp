/*
 * Sends an analytics event when a State_Loaded marked as the first load finds the gate active;
 * other loads and stronger devices send nothing.
 */
#include "core/device/RamFeatureAvailabilityAnalyticsController.h"
#include "core/analytics/AnalyticsController.h"
#include "core/device/FeatureAvailability.h"
#include "core/events/StateEvents.h"

namespace velmora {

RamFeatureAvailabilityAnalyticsController::RamFeatureAvailabilityAnalyticsController() {
    Listen<&RamFeatureAvailabilityAnalyticsController::OnStateLoaded>();
}

void RamFeatureAvailabilityAnalyticsController::OnStateLoaded(const State_Loaded& event) {
    // Asked at the time of the event, so testers' switches count here, and the limit sent includes
    // their override.
    if (!event.FirstLoad || !features.IsActive()) return;
    analytics.SendEvent("features_disabled_by_ram",
                        {{"total_device_ram", features.SystemRam()}, {"min_ram_limit", features.MinRamLimit()}});
}

}
