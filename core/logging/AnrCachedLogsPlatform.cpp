#include "core/logging/AnrCachedLogsPlatform.h"
#include "core/EventManager.h"
#include "engine/Log.h"
#include "engine/file/Folders.h"
#include <algorithm>
#include <atomic>
#include <csignal>
#include <cstring>
#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

namespace velmora {

namespace {

struct Crash {
    int signal;
    const char* name;
    struct sigaction before {};
};
Crash crashes[] = {
    {SIGSEGV, "The game has crashed: SIGSEGV"}, {SIGABRT, "The game has crashed: SIGABRT"}, {SIGBUS, "The game has crashed: SIGBUS"},
    {SIGFPE, "The game has crashed: SIGFPE"},   {SIGILL, "The game has crashed: SIGILL"},
};
constexpr int askWhere = SIGUSR2;
constexpr const char* stoodStill = "The game stood still";
const AnrCachedLogsPlatform* current = nullptr;   // whose lines a crash writes

/// What has crashed does so again as soon as this returns, and then ends as if nobody had looked.
void OnCrash(int signal, siginfo_t* info, void*) {
    static std::atomic_flag isCounted;   // also when a second thread crashes, or the report does
    if (current && !EventManager::isQuitting && !isCounted.test_and_set()) current->CountCrashedStart();
    for (const Crash& crash : crashes) {
        if (crash.signal == signal && current) current->Write(crash.name, true);
        sigaction(crash.signal, &crash.before, nullptr);
    }
    if (info->si_code <= 0) raise(signal);   // somebody has sent it
}

void TellWhere(int) {
    if (current) current->Write(stoodStill, true);
}

/// Who calls himself without end has no stack left on which to tell it.
void KeepStackForCrash() {
    static char spare[1 << 16];
    stack_t known{};
    sigaltstack(nullptr, &known);
    if (!(known.ss_flags & SS_DISABLE)) return;
    known = {.ss_sp = spare, .ss_flags = 0, .ss_size = sizeof spare};
    sigaltstack(&known, nullptr);
}

void Put(int file, const char* text, std::size_t size) {
    while (size > 0) {
        const ssize_t written = ::write(file, text, size);
        if (written <= 0) return;
        text += written;
        size -= std::size_t(written);
    }
}

}

AnrCachedLogsPlatform::AnrCachedLogsPlatform() {
    Listen<&AnrCachedLogsPlatform::HandleLog>();
    void* loads[1];
    backtrace(loads, 1);   // a crash is no time for loading a library
    current = this;
    KeepStackForCrash();
    struct sigaction action {};
    action.sa_sigaction = &OnCrash;
    action.sa_flags = SA_SIGINFO | SA_ONSTACK;
    for (Crash& crash : crashes) sigaction(crash.signal, &action, &crash.before);
    action.sa_handler = &TellWhere;
    action.sa_flags = SA_RESTART;
    sigaction(askWhere, &action, nullptr);
}

AnrCachedLogsPlatform::~AnrCachedLogsPlatform() {
    for (const Crash& crash : crashes) sigaction(crash.signal, &crash.before, nullptr);
    std::signal(askWhere, SIG_IGN);
    current = nullptr;
}

std::string AnrCachedLogsPlatform::FilePath() { return Folders::Persistent() + "/anr"; }
std::string AnrCachedLogsPlatform::CrashedStartsPath() { return Folders::Persistent() + "/crashed_starts"; }

void AnrCachedLogsPlatform::HandleLog(const Log_Line& line) {
    if (line.Text.empty() || line.Text.size() >= lines.size()) return;
    std::scoped_lock lock(gate);
    for (std::string_view part : {line.Text, std::string_view("\n")}) {
        const std::size_t first = std::min(part.size(), lines.size() - end);
        std::memcpy(&lines[end], part.data(), first);
        std::memcpy(&lines[0], part.data() + first, part.size() - first);
        isFull |= end + part.size() >= lines.size();
        end = (end + part.size()) % lines.size();
    }
}

/// Where it stands only the main thread can say, and perhaps it no longer can.
void AnrCachedLogsPlatform::SaveLogsToFile() {
    std::scoped_lock lock(gate);
    Write(stoodStill, false);
    pthread_kill(mainThread, askWhere);
}

void AnrCachedLogsPlatform::CountCrashedStart() const {
    const int file = ::open(crashedStarts.c_str(), O_WRONLY | O_APPEND | O_CLOEXEC);
    if (file < 0) return;   // the game has long been running
    Put(file, "x", 1);
    ::close(file);
}

/// Nothing here may take memory or wait: the crash may have happened while something else did.
void AnrCachedLogsPlatform::Write(const char* whatHappened, bool knowsWhere) const {
    const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) return;
    Put(file, whatHappened, std::strlen(whatHappened));
    Put(file, "\n", 1);
    if (void* places[64]; knowsWhere) backtrace_symbols_fd(places, backtrace(places, 64), file);
    if (isFull) {   // the oldest line has lost its beginning
        const char *oldest = &lines[end], *over = lines.data() + lines.size();
        oldest = std::find(oldest, over, '\n');
        if (oldest != over) Put(file, oldest + 1, std::size_t(over - oldest - 1));
    }
    Put(file, lines.data(), end);
    ::fsync(file);
    ::close(file);
}

}
