/*
 * Registers the analytics objects with the container under two installer names. The six adapters
 * come from one template, each with its own service type, and all are bound as IAnalyticsAdapter.
 */
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/analytics/LocalAnalytics.h"
#include "core/analytics/PurchaseAnalytics.h"
#include "core/analytics/TutorialAnalytics.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer controller("AnalyticsController", [](Container& c) {
    c.Single<AnalyticsController>().As<IStateControllerInterface>();
    c.Single<PurchaseAnalytics>();
    c.Single<TutorialAnalytics>();
});
static const Installer adapters("AnalyticsAndCrashlyticsInstaller", [](Container& c) {
    // Each adapter below injects this journal. As a single object it keeps one file open, and the
    // lines of all services land there in the order of the calls.
    c.Single<AnalyticsJournal>();
    c.Single<LocalAnalytics<AnalyticsAdapterType::RemoteAnalytics>>().As<IAnalyticsAdapter>();
    c.Single<LocalAnalytics<AnalyticsAdapterType::Pelk>>().As<IAnalyticsAdapter>();
    c.Single<LocalAnalytics<AnalyticsAdapterType::Attribution>>().As<IAnalyticsAdapter>();
    c.Single<LocalAnalytics<AnalyticsAdapterType::AdMediation>>().As<IAnalyticsAdapter>();
    c.Single<LocalAnalytics<AnalyticsAdapterType::SocialNetwork>>().As<IAnalyticsAdapter>();
    c.Single<LocalAnalytics<AnalyticsAdapterType::GameServices>>().As<IAnalyticsAdapter>();
});

}
