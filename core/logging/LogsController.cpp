#include "core/logging/LogsController.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/file/Preferences.h"

namespace velmora {

static constexpr std::string_view SessionPrefsKey = "LogsController_Session";
static constexpr std::string_view LogsEnabledPrefsKey = "LogsController_Logs_Enabled";   // 0: no files
static constexpr std::string_view Prefix = "customlogs_session_";

static std::string FileOf(int session) { return Format("{0}{1}.txt", Prefix, session); }

LogsController::LogsController() : session(preferences.GetInt(SessionPrefsKey) + 1) {
    preferences.SetInt(SessionPrefsKey, session);
    preferences.Save();
    DeleteOldFiles();
    if (preferences.GetInt(LogsEnabledPrefsKey, 1) > 0) Log::Guarded([this] { Log::AlsoToFile(CurrentFilePath()); });
}

std::string LogsController::CurrentFilePath() const { return Folders::Persistent() + "/" + FileOf(session); }

void LogsController::DeleteOldFiles() const {
    for (const std::string& file : FilesIn(Folders::Persistent()))
        if (file.starts_with(Prefix) && file != FileOf(session) && file != FileOf(session - 1))
            DeleteFile(Folders::Persistent() + "/" + file);
}

}
