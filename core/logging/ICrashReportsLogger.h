#pragma once
#include <string_view>

namespace velmora {

/// Those who mend the game learn here what went wrong, and what led to it.
class ICrashReportsLogger {
public:
    virtual ~ICrashReportsLogger() = default;
    virtual void Log(std::string_view message) = 0;
    virtual void LogException(std::string_view message) = 0;
    /// Something that every later report tells.
    virtual void SetCustomKey(std::string_view key, std::string_view value) = 0;
};

}
