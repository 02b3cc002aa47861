/*
 * Passes log lines on to the bound report loggers: errors become reports of their own, lower
 * levels only the context for a later one.
 */
#include "core/logging/CrashReportsLoggerComposite.h"
#include "core/device/DeviceInfo.h"
#include "core/utils/ApplicationDisabler.h"

namespace velmora {

CrashReportsLoggerComposite::CrashReportsLoggerComposite() {
    Listen<&CrashReportsLoggerComposite::OnLine>();
    for (ICrashReportsLogger& logger : loggers) {
        logger.SetCustomKey("device_id", DeviceId());
        logger.SetCustomKey("device_model", DeviceModel());
    }
}

void CrashReportsLoggerComposite::OnLine(const Log_Line& line) {
    // Checked before the loop, so a line logged during quitting reaches none of them.
    if (ApplicationDisabler::IsQuitting()) return;
    for (ICrashReportsLogger& logger : loggers)
        if (line.Level >= LogLevel::Error) logger.LogException(line.Text);
        else logger.Log(line.Text);
}

}
