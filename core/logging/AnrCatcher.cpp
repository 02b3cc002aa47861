/*
 * Compares the frame counter at a steady pace on a second thread and has the kept log lines
 * written once per standstill.
 */
#include "core/logging/AnrCatcher.h"
#include "core/logging/AnrCachedLogsPlatform.h"

namespace velmora {

void AnrCatcher::EnableAnrWatchDog(std::chrono::milliseconds timeout) {
    watcher = std::jthread([this, timeout](const std::stop_token& end) { Watch(end, timeout); });
}

/// Counts its own steps, not the time: while the machine sleeps, both stand still.
void AnrCatcher::Watch(const std::stop_token& end, std::chrono::milliseconds timeout) {
    std::chrono::milliseconds still{0};
    for (unsigned last = frames; !end.stop_requested(); std::this_thread::sleep_for(PollPeriodMs)) {
        if (const unsigned now = frames; std::exchange(last, now) != now) still = {};
        const bool wasTold = still >= timeout;
        still += PollPeriodMs;
        // True only on the step that crosses the limit: with 4500 ms and steps of 50, the 90th. A
        // new frame sets the sum back, so a later standstill is told again.
        if (still >= timeout && !wasTold) logs.SaveLogsToFile();
    }
}

}
