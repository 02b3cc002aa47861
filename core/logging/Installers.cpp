#include "core/Installer.h"
#include "core/logging/CrashReportsLoggerComposite.h"
#include "core/logging/LocalCrashReports.h"
#include "core/logging/LogsController.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer installer("LogsController", [](Container& c) {
    c.Single<LogsController>();
    c.Single<LocalCrashReports>().As<ICrashReportsLogger>();
    c.Single<CrashReportsLoggerComposite>();
});

}
