/*
 * Keeps the latest ordinary messages in memory and writes them out only with an error, together
 * with the known keys.
 */
#include "core/logging/LocalCrashReports.h"
#include "engine/Format.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/time/Clock.h"

namespace velmora {

static constexpr std::size_t linesBefore = 20;
static constexpr int mostReports = 200;   // what fails in every frame must not fill the disk

LocalCrashReports::LocalCrashReports() : path(Folders::Persistent() + "/crash_reports.txt") {
    // A run without errors creates no new file, so the old one then stays through the next start
    // as well.
    if (HasFile(path)) MoveFile(path, Folders::Persistent() + "/crash_reports.old.txt");
}

void LocalCrashReports::Log(std::string_view message) {
    lastLines.emplace_back(message);
    if (lastLines.size() > linesBefore) lastLines.pop_front();
}

void LocalCrashReports::LogException(std::string_view message) {
    // Report 201 and those after it are dropped for the rest of the run.
    if (++count > mostReports) return;
    std::ofstream file(path, std::ios::app);
    file << Format("{0:yyyy-MM-dd HH:mm:ss}", Clock::UtcNow()) << ' ' << message << '\n';
    for (const auto& [key, value] : keys) file << "    " << key << " = " << value << '\n';
    for (const std::string& line : lastLines) file << "    before: " << line << '\n';
    // The next report lists only what came after this one.
    lastLines.clear();
}

void LocalCrashReports::SetCustomKey(std::string_view key, std::string_view value) { keys[std::string(key)] = value; }

}
