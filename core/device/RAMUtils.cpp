/*
 * Learns from the control group of the process how much memory the game may use. The query reads
 * its files in the background while the async method waits, no longer than CustomRamTimeoutMs. No
 * limit, a failure and a time-out all end in SystemMemoryMegabytes.
 */
#include "core/device/RAMUtils.h"
#include "core/device/DeviceInfo.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include "engine/task/Background.h"
#include <cstdlib>

namespace velmora {

static constexpr int CustomRamTimeoutMs = 100;

int RAMUtils::QueryTotalMemoryCustom() {
    const std::string groups = ReadWhole("/proc/self/cgroup").value_or("");   // "0::/app.slice/game"
    // Without "0::" npos + 3 wraps around to 2, hence the test for less than 3.
    const std::size_t own = groups.find("0::") + 3;
    const std::string folder = own < 3 ? "/" : groups.substr(own, groups.find('\n', own) - own);
    const std::string limit = ReadWhole("/sys/fs/cgroup" + folder + "/memory.max").value_or("");   // bytes, or "max"
    // "max" or a missing file reads as 0, and 536870912 bytes give 512. The smaller number wins,
    // as a limit may exceed the machine's memory.
    return int(std::min<long long>(std::atoll(limit.c_str()) >> 20, SystemMemoryMegabytes()));
}

Task<int> RAMUtils::GetTotalMemoryCustomAsync(std::function<int()> query) {
    Task<int> asked = InBackground(std::move(query));
    const double end = Clock::RealNow() + CustomRamTimeoutMs / 1000.0;
    co_await Until([asked, end] { return asked.IsDone() || Clock::RealNow() >= end; });
    try {
        // A query that threw throws again at this co_await, into the catch below.
        if (const int granted = asked.IsDone() ? co_await asked : 0; granted > 0) co_return granted;
        if (!asked.IsDone()) Log::Warning("RAMUtils. GetTotalMemoryCustom timed out ({0}ms). Fallback to SystemInfo.", CustomRamTimeoutMs);
    } catch (const std::exception& error) {
        Log::Warning("RAMUtils. GetTotalMemoryCustom failed: {0}. Fallback to SystemInfo.", error.what());
    }
    co_return SystemMemoryMegabytes();
}

}
