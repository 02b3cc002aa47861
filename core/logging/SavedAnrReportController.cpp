/*
 * Hands the text that an earlier run left behind to the crash loggers and its first line to
 * analytics, and does nothing when that text is absent or empty.
 */
#include "core/logging/SavedAnrReportController.h"
#include "core/analytics/AnalyticsController.h"
#include "core/logging/AnrCachedLogsPlatform.h"
#include "core/logging/ICrashReportsLogger.h"
#include "engine/file/File.h"

namespace velmora {

void SavedAnrReportController::Init() {
    const std::string path = AnrCachedLogsPlatform::FilePath();
    const std::string lines = ReadWhole(path).value_or("");
    if (lines.empty()) return;
    DeleteFile(path);   // first: what is wrong with it must not end every start
    for (ICrashReportsLogger& report : reports) report.LogException(lines);
    // Without a line break find returns npos, and substr then takes the whole text.
    analytics.SendEvent("app_crash", {{"reason", lines.substr(0, lines.find('\n'))}});
}

}
