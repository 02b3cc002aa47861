/*
 * Binds the logging services as single objects, some also under the interface by which others ask
 * for them.
 */
#include "core/Installer.h"
#include "core/logging/AnrCachedLogsPlatform.h"
#include "core/logging/AnrCatcher.h"
#include "core/logging/CrashReportsLoggerComposite.h"
#include "core/logging/LocalCrashReports.h"
#include "core/logging/LogsController.h"
#include "core/logging/SavedAnrReportController.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer logsControllerInstaller("LogsController", [](Container& c) {
    c.Single<LogsController>();
    c.Single<LocalCrashReports>().As<ICrashReportsLogger>();
    c.Single<CrashReportsLoggerComposite>();
    c.Single<AnrCachedLogsPlatform>();
    // Without ITickable no frame would be counted, and an enabled watchdog would take a running
    // game for one that stands still.
    c.Single<AnrCatcher>().As<ITickable>();
    c.Single<SavedAnrReportController>().As<IStateControllerInterface>();
});
}
