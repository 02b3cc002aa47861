/*
 * Plays whole sessions against a temporary folder: log files per session, error reports, crashes,
 * standstills and slow samples. The crash tests die in a child process and leave their files
 * behind; the parent then acts as the next start and reads what was reported. Services come from
 * the container when first asked for, so a test sets preferences and files before its first Get.
 */
#include "core/EventManager.h"
#include "core/logging/AnrCachedLogsPlatform.h"
#include "core/logging/AnrCatcher.h"
#include "core/logging/CrashReportsLoggerComposite.h"
#include "core/logging/LocalCrashReports.h"
#include "core/logging/LoggerSample.h"
#include "core/logging/LogsController.h"
#include "core/logging/SavedAnrReportController.h"
#include "engine/LogRecorder.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/file/Preferences.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Container.h"
#include "tests/AnalyticsRecorder.h"
#include <gtest/gtest.h>
#include <thread>

namespace velmora {

namespace {

struct LoggingTest : testing::Test {
    LoggingTest() {
        // Must come before any service is built, since LocalCrashReports and AnrCachedLogsPlatform
        // fix their paths in their constructors.
        Folders::SetPersistent(folder / "");
        container.Single(preferences);
        container.Single<LogsController>();
        container.Single<LocalCrashReports>().As<ICrashReportsLogger>();
        container.Single<CrashReportsLoggerComposite>();
    }
    std::string Read(std::string_view file) { return ReadWhole(folder / file).value_or(""); }

    LogRecorder log;
    // Declared before the preferences and the container, so it is destroyed after them and their
    // files have a folder to the end.
    TemporaryFolder folder;
    Preferences preferences{folder / "preferences"};
    Container container;
};

}

TEST_F(LoggingTest, KeepsTheFilesOfTwoSessions) {
    preferences.SetInt("LogsController_Session", 4);
    // Session 5 follows the stored 4. Only file 4 may stay beside the new one: 2 and 3 are too
    // old, x is no number and 9 lies ahead.
    for (const char* session : {"2", "3", "4", "x", "9"}) WriteWhole(folder / Format("customlogs_session_{0}.txt", session), "old");
    setenv("VELMORA_DEVELOPER", "1", 1);
    EXPECT_EQ(container.Get<LogsController>().CurrentSession(), 5);
    // Taken back at once, so that later tests in this process run as a player's game.
    unsetenv("VELMORA_DEVELOPER");
    Log::Error("the lift is stuck");
    EXPECT_TRUE(Read("customlogs_session_5.txt").ends_with(" Er: the lift is stuck\n"));
    int left = 0;
    for (const std::string& file : FilesIn(folder / "")) left += file.starts_with("customlogs");
    EXPECT_EQ(left, 2);
    EXPECT_EQ(Read("customlogs_session_4.txt"), "old");
}

TEST_F(LoggingTest, WritesAPlayersFileOnlyWhenAsked) {
    preferences.SetInt("LogsController_Logs_Enabled", 1);
    LogsController& logs = container.Get<LogsController>();
    Log::Info("the guest sleeps");
    EXPECT_FALSE(logs.IsFileLogsEnabled() || HasFile(logs.CurrentFilePath()));
    logs.SetFileLogsEnabled(true);
    Log::Info("the guest wakes");
    logs.ClearLogFile();
    Log::Info("the guest leaves");
    std::string text = Read("customlogs_session_1.txt");
    EXPECT_TRUE(text.ends_with(" Lo: the guest leaves\n"));
    EXPECT_EQ(text.find("wakes"), text.npos);
    logs.SetFileLogsEnabled(false);
    // The fallback is 1, so a key that had merely vanished would fail here: the 0 must have been
    // written.
    EXPECT_EQ(preferences.GetInt("LogsController_Logs_Enabled", 1), 0);
}

TEST_F(LoggingTest, AReportTellsWhatWasKnownAndWhatCameBefore) {
    // Asked for only to have it built: from then on it listens to the log and feeds the reports.
    container.Get<CrashReportsLoggerComposite>();
    container.Get<ICrashReportsLogger>().SetCustomKey("level", "0-1-004");
    Log::Info("the guest takes the stairs");
    Log::Error("the stairs are missing");
    std::string report = Read("crash_reports.txt");
    EXPECT_NE(report.find("the stairs are missing\n"), report.npos);
    EXPECT_NE(report.find("level = 0-1-004\n"), report.npos);
    EXPECT_NE(report.find("before: the guest takes the stairs\n"), report.npos);
}

namespace {

/// The last game has ended badly, in its own way; this is the next start.
struct BadEnd : LoggingTest {
    std::string ReportOfTheNextStart() {
        AnalyticsRecorder told(container);
        container.Single<SavedAnrReportController>();
        // The second Init finds the work done. If the first had left the file in place, the crash
        // would be told twice.
        for (int start = 0; start < 2; ++start) container.Get<SavedAnrReportController>().Init();
        EXPECT_FALSE(HasFile(folder / "anr"));
        return told.Take() + "\n" + Read("crash_reports.txt");
    }
    void ExpectReportOf(void (*crash)(), std::string_view signal) {
        // Runs only inside EXPECT_DEATH, hence in a child process: the binding and the signal
        // handlers are gone with it, and the next call can bind again.
        const auto play = [&] {
            container.Single<AnrCachedLogsPlatform>();
            container.Get<AnrCachedLogsPlatform>();
            Log::Info("the stairs give way");
            crash();
        };
        // The crash handler opens this file without creating it, so it has to exist for the byte
        // to land.
        WriteWhole(folder / "crashed_starts", "");
        EXPECT_DEATH(play(), "");
        EXPECT_EQ(Read("crashed_starts"), "x");
        // The flag changes in the child alone; the parent still counts as running.
        EXPECT_DEATH((EventManager::isQuitting = true, play()), "");
        EXPECT_EQ(Read("crashed_starts"), "x") << "the player had closed the game";
        DeleteFile(folder / "crashed_starts");
        EXPECT_DEATH(play(), "");
        EXPECT_FALSE(HasFile(folder / "crashed_starts")) << "this one had reached a hotel";
        // Three crashes have written the same file, but each write empties it first, so this is
        // the report of the last.
        const std::string report = ReportOfTheNextStart();
        EXPECT_TRUE(report.starts_with(Format("app_crash {\"reason\":\"The game has crashed: {0}\"}\n", signal))) << report.substr(0, 200);
        EXPECT_NE(report.find("\nthe stairs give way\n"), report.npos);
    }
};

}

TEST_F(BadEnd, AfterStandingStillIsReportedOnceWithTheLinesBefore) {
    container.Single<AnrCachedLogsPlatform>();
    container.Single<AnrCatcher>();
    AnrCatcher& watchdog = container.Get<AnrCatcher>();
    // 16 * 50 = 800 ms.
    const auto timeout = 16 * AnrCatcher::PollPeriodMs;   // this machine may be slow
    // With its newline this takes 47901 of the 48000 bytes. The y line then runs over the end and
    // overwrites the front, leaving a rest of x without a beginning. The dump skips that rest up
    // to its newline and starts with the first guest.
    Log::Info("{0}", std::string(47900, 'x'));
    Log::Info("the first guest comes");
    // Empty lines are not kept; otherwise a blank one would stand between the guest and the y line
    // and break the match below.
    Log::Info("");
    Log::Info("{0}", std::string(40000, 'y'));
    Log::Info("the lift stops");
    watchdog.EnableAnrWatchDog(timeout);
    // Twenty frames of 50 ms last 1000 ms, longer than the timeout, so only the moving counter
    // keeps the watchdog quiet.
    for (int frame = 0; frame < 20; ++frame) watchdog.Tick(), std::this_thread::sleep_for(timeout / 16);
    EXPECT_FALSE(HasFile(folder / "anr")) << "slow is not still";
    // 1600 ms without a frame cross the limit once; the steps after that must not write again.
    std::this_thread::sleep_for(2 * timeout);

    const std::string report = ReportOfTheNextStart();
    EXPECT_TRUE(report.starts_with("app_crash {\"reason\":\"The game stood still\"}\n")) << report.substr(0, 200);
    EXPECT_NE(report.find("\nthe first guest comes\nyyy"), report.npos);
    // First and last find agree when the line occurs once, but also when it is absent, which the
    // next check rules out.
    EXPECT_EQ(report.find("the lift stops\n"), report.rfind("the lift stops\n"));
    EXPECT_NE(report.find("the lift stops\n"), report.npos);
    EXPECT_EQ(report.find("xxx"), report.npos) << "the oldest line, which was cut";
}

TEST_F(BadEnd, InACrashIsReportedToo) {
    ExpectReportOf([] { std::abort(); }, "SIGABRT");
}

TEST_F(BadEnd, WithoutAnyStackLeftIsReportedToo) {
    struct Stairs {
        static int Down(int from) {
            volatile int step = from;
            // The addition after the call keeps each level's step in use, so the calls pile up
            // until the stack ends. The handler can still report because it runs on a spare stack.
            return step < 0 ? 0 : Down(step + 1) + step;
        }
    };
    ExpectReportOf([] { Stairs::Down(0); }, "SIGSEGV");
}

TEST(LoggerSample, TellsOfWhatWasSlow) {
    LogRecorder log;
    { LoggerSample quick("[Wallet]", "CanAfford"); }
    EXPECT_EQ(log.text, "");
    { LoggerSample watched("[Wallet]", "Credit", LoggerSample::When::Always); }
    EXPECT_TRUE(log.text.starts_with("[Wallet] Sample: Credit (")) << log.text;
    log.text.clear();
    {
        LoggerSample slow("[Wallet]", "Exchange");
        // One more than the limit of 40 ms; sleep_for may take longer but not less.
        std::this_thread::sleep_for(std::chrono::milliseconds(41));
    }
    EXPECT_TRUE(log.text.starts_with("[Wallet] Sample: Exchange (")) << log.text;
}

}
