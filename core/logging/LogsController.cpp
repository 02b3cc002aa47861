/*
 * Numbers each run and ties the log to a file named after that number. The constructor raises the
 * stored session, deletes outdated files, and only then decides from the build and the stored
 * switches whether to log and whether to a file. Later changes of the file switch pass through the
 * step that does not store it.
 */
#include "core/logging/LogsController.h"
#include "core/debug/CheaterInfoProvider.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/file/Preferences.h"

namespace velmora {

static constexpr std::string_view SessionPrefsKey = "LogsController_Session";
static constexpr std::string_view FileLogsEnabledPrefsKey = "LogsController_Logs_Enabled";
static constexpr std::string_view LogsEnabledPrefsKey = "LogsUtils_Logs_Enabled";
static constexpr std::string_view Prefix = "customlogs_session_";

static std::string FileOf(int session) { return Format("{0}{1}.txt", Prefix, session); }

LogsController::LogsController() : session(preferences.GetInt(SessionPrefsKey) + 1) {
    // Saved at once, so that a run which ends abruptly still uses up its number.
    preferences.SetInt(SessionPrefsKey, session);
    preferences.Save();
    DeleteOldFiles();
    const bool isDeveloper = CheaterInfoProvider::IsPossibleInBuild();
    // Outside developer builds the stored switches are not heeded: logging is on and the file is
    // off.
    Log::SetEnabled(!isDeveloper || preferences.GetInt(LogsEnabledPrefsKey, 1) > 0);
    SetFileLogsEnabledNotPersistent(isDeveloper && preferences.GetInt(FileLogsEnabledPrefsKey, 1) > 0);
}

void LogsController::SetFileLogsEnabled(bool enabled) {
    preferences.SetInt(FileLogsEnabledPrefsKey, enabled);
    SetFileLogsEnabledNotPersistent(enabled);
}

void LogsController::SetFileLogsEnabledNotPersistent(bool enabled) {
    // Only a change reaches the log, so the destructor's call does nothing when the file is
    // already off.
    if (std::exchange(isFileLogsEnabled, enabled) != enabled) Log::AlsoToFile(enabled ? CurrentFilePath() : "");
}

void LogsController::SetLogsEnabled(bool enabled) {
    preferences.SetInt(LogsEnabledPrefsKey, enabled);
    Log::SetEnabled(enabled);
}

void LogsController::ClearLogFile() const {
    // The log lets go of the file before it is deleted, and starts it anew only if file logs are
    // on.
    Log::AlsoToFile("");
    DeleteFile(CurrentFilePath());
    if (isFileLogsEnabled) Log::AlsoToFile(CurrentFilePath());
}

std::string LogsController::CurrentFilePath() const { return Folders::Persistent() + "/" + FileOf(session); }

// In session 7 the files of 7 and 6 stay, and others with the prefix go.
void LogsController::DeleteOldFiles() const {
    for (const std::string& file : FilesIn(Folders::Persistent()))
        if (file.starts_with(Prefix) && file != FileOf(session) && file != FileOf(session - 1))
            DeleteFile(Folders::Persistent() + "/" + file);
}

}
