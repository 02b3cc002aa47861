/*
 * Reads the command line and then prints the help, serves, prints a window's template or plays the
 * game. The standard handles and the terminate handler come first, so that they are in place
 * before anything else opens a file or throws. A standard exception that reaches main becomes a
 * message and exit code 2.
 */
#include "app/Game.h"
#include "engine/Log.h"
#include "engine/file/Folders.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "platform/server/ServerDoor.h"
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <fcntl.h>
#include <filesystem>
#include <stdexcept>
#include <unistd.h>

using namespace velmora;

/// What no one has caught stands in the log of this session.
static void LogAndAbort() {
    try {
        // Throwing it again is the way to learn its type. With no exception in flight the process
        // goes straight to abort.
        if (std::current_exception()) throw;
    } catch (const std::exception& error) {
        Log::Write(LogLevel::Exception, Format("Global. UnhandledExceptionHandler. E:'{0}'", error.what()));
    } catch (...) { Log::Exception(); }
    std::abort();
}

static void PrintTemplate(const std::string& view) {
    const ComponentType* type = ComponentTypes::Find(view);
    if (!type) throw std::runtime_error("There is no window " + view);
    std::puts(Templates::Write(*type).c_str());
}

static void Serve(const Options& options) {
    if (!options.data.empty()) Folders::SetPersistent(std::filesystem::absolute(options.data).string());
    ServerDoor::Serve(Folders::Persistent(), options.serve);
}

/// A save that is opened in place of a closed standard handle would get what the game prints.
static void OpenStandardHandles() {
    // open and dup return the lowest free handle, so each call fills a gap among 0 to 2. With 1
    // closed, open gives 1, dup gives 3, and the surplus 3 is closed again.
    int handle = ::open("/dev/null", O_RDWR);
    while (handle >= 0 && handle <= STDERR_FILENO) handle = ::dup(handle);
    if (handle > STDERR_FILENO) ::close(handle);
}

int main(int count, char** arguments) {
    OpenStandardHandles();
    std::set_terminate(&LogAndAbort);
    try {
        Options options = ReadOptions({arguments + 1, arguments + count});
        if (options.wantsHelp) {
            std::fputs(optionsHelp, stdout);
            return 0;
        }
        if (options.serve) return Serve(options), 0;
        Game game(options);
        if (!options.writeTemplate.empty()) return PrintTemplate(options.writeTemplate), 0;
        return Log::Guarded([&] { return game.Play(); }, 2);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
