#pragma once
#include "engine/object/Inject.h"
#include <string>

namespace velmora {

class Preferences;

/// Keeps what is logged in a file for each session, beside the saves: this one's and the last one's.
/// It does so by itself only where the tools of developers are allowed.
class LogsController {
public:
    LogsController();
    ~LogsController() { SetFileLogsEnabledNotPersistent(false); }

    bool IsFileLogsEnabled() const { return isFileLogsEnabled; }
    void SetFileLogsEnabled(bool enabled);   // the device remembers it
    void SetFileLogsEnabledNotPersistent(bool enabled);
    void ClearLogFile() const;

    /// Without it nothing is logged anywhere, at the next starts neither.
    void SetLogsEnabled(bool enabled);

    int CurrentSession() const { return session; }
    std::string CurrentFilePath() const;

private:
    void DeleteOldFiles() const;

    Preferences& preferences = Inject();
    int session;
    bool isFileLogsEnabled = false;
};

}
