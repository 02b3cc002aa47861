#pragma once
#include "engine/object/Inject.h"
#include <string>

namespace velmora {

class Preferences;

/// Keeps what is logged in a file for each session, beside the saves: this one's and the last one's.
class LogsController {
public:
    LogsController();
    int CurrentSession() const { return session; }
    std::string CurrentFilePath() const;

private:
    void DeleteOldFiles() const;

    Preferences& preferences = Inject();
    int session;
};

}
