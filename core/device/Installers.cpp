/*
 * Registers the weak-device gate, its analytics and the checker of remote lists. The Installer
 * objects are static, so they are set up without a call from elsewhere.
 */
#include "core/Installer.h"
#include "core/device/FeatureAvailability.h"
#include "core/device/FeatureAvailabilityChecker.h"
#include "core/device/RamFeatureAvailabilityAnalyticsController.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer byDevice("FeatureAvailability", [](Container& c) {
    c.Single<FeatureAvailability>();
    c.Single<RamFeatureAvailabilityAnalyticsController>();
});
static const Installer bySettings("FeatureAvailabilityInstaller", [](Container& c) { c.Single<FeatureAvailabilityChecker>(); });

}
