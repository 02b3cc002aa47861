/*
 * Two debug pages: one sends test reports by different routes, the other switches logging and
 * handles the current log file. The "Direct" buttons call the report logger itself, while the
 * others go through the log, a forgotten task or the watchdog. That shows which link is broken
 * when a report does not arrive.
 */
#include "core/debug/DebugPage.h"
#include "core/logging/AnrCatcher.h"
#include "core/logging/ICrashReportsLogger.h"
#include "core/logging/LogsController.h"
#include "core/utils/IShare.h"
#include "engine/Log.h"
#include <stdexcept>

namespace velmora {
namespace {

/// Shows whether reports arrive: each button sends one of its kind.
class CrashlyticsPanel : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("{0}", sent.empty() ? "Nothing sent yet" : sent);
        rows.Button("Direct log", [this] {
            // The text is set before the action here and below, since an action may block or fail.
            sent = "Direct log sent: Hello direct log!";
            // LocalCrashReports only remembers such a message: it reaches the file as a "before:"
            // line of the next report.
            reports.Log("Hello direct log!");
        });
        rows.Button("Log", [this] {
            sent = "Debug log sent: Hello log!";
            Log::Info("Hello Log!");
        });
        rows.Button("Direct exception", [this] {
            sent = "Direct logException sent: Hello direct exception!";
            reports.LogException("Hello direct exception!");
        });
        rows.Button("Log error", [this] {
            sent = "LogError sent: Hello LogError";
            Log::Error("Hello LogError!");
        });
        rows.Button("Log exception", [this] {
            sent = "Log exception sent: Hello LogException!";
            Log::Guarded([] { throw std::runtime_error("Hello LogException!"); });
        });
        rows.Button("Throw exception", [this] {
            sent = "Exception thrown: Hello exception!";
            Throw();
        });
        rows.Button("Stand still", [this] {
            sent = "Stood still: the next start reports it";
            // Blocks this thread for 4500 + 10 * 50 = 5000 ms, long enough for a watchdog with the
            // default timeout.
            watchdog.CauseAnr();
        });
    }
    /// Nobody awaits it, so it fails as any forgotten task does.
    Task<> Throw() {
        // Waiting a frame moves the throw out of the button's own call, so the exception ends up
        // in the task.
        co_await NextFrame();
        throw std::runtime_error("Hello exception!");
    }

    std::string sent;
    ICrashReportsLogger& reports = Inject();
    AnrCatcher& watchdog = Inject();
};

/// What is logged, and where.
class LogsPage : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Switch("Logs", Log::IsEnabled(), [this](bool on) { logs.SetLogsEnabled(on); });
        rows.Switch("Logs in files", logs.IsFileLogsEnabled(), [this](bool on) { logs.SetFileLogsEnabled(on); });
        rows.Text("{0}", logs.CurrentFilePath()).Button("Clear", [this] { logs.ClearLogFile(); }).Button("Share", [this] {
            share.ShareFile(logs.CurrentFilePath());
        });
    }

    LogsController& logs = Inject();
    IShare& share = Inject();
};

}

// The page classes are in an unnamed namespace, so other files cannot name them; these entries
// hand over their types.
static const DebugPageEntry reports("Crash reports", TypeOf<CrashlyticsPanel>());
static const DebugPageEntry logs("Logs", TypeOf<LogsPage>());

}
