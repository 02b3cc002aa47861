#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/analytics/LocalAnalytics.h"
#include "core/analytics/PurchaseAnalytics.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer controller("AnalyticsController", [](Container& c) {
    c.Single<AnalyticsController>().As<IStateControllerInterface>();
    c.Single<PurchaseAnalytics>();
});
static const Installer adapters("AnalyticsAndCrashlyticsInstaller",
                                [](Container& c) { c.Single<LocalAnalytics>().As<IAnalyticsAdapter>(); });

}
