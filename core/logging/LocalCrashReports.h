#pragma once
#include "core/logging/ICrashReportsLogger.h"
#include "engine/record/OrderedMap.h"
#include <deque>
#include <fstream>
#include <string>

namespace velmora {

/// Without a service, the reports of this run stand in crash_reports.txt beside the saves, those of the last one in crash_reports.old.txt.
class LocalCrashReports : public ICrashReportsLogger {
public:
    LocalCrashReports();
    void Log(std::string_view message) override;
    void LogException(std::string_view message) override;
    void SetCustomKey(std::string_view key, std::string_view value) override;

private:
    OrderedMap<std::string, std::string> keys;
    std::deque<std::string> lastLines;
    std::string path;
    int count = 0;
};

}
