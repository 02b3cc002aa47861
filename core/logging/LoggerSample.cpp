/*
 * Logs the time a scope took, in whole milliseconds cut off, not rounded: 39.9 ms counts as 39 and
 * stays silent unless Always is set.
 */
#include "core/logging/LoggerSample.h"
#include "engine/Log.h"

namespace velmora {

static constexpr auto ForceLogInterval = std::chrono::milliseconds(40);

LoggerSample::~LoggerSample() {
    auto passed = std::chrono::duration_cast<std::chrono::milliseconds>(Stopwatch::now() - start);
    if (logged == When::Always || passed >= ForceLogInterval) Log::Info("{0} Sample: {1} ({2} ms)", owner, name, passed.count());
}

}
