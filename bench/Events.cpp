/*
 * Compares an event fired through the bus with the same twenty calls made through std::function.
 * Both ways end in the same listener method, so the difference is the cost of delivery.
 */
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include <benchmark/benchmark.h>
#include <functional>

using namespace velmora;

namespace {

struct Fan : Object {
    void Hear() { Listen<&Fan::OnLevelEnd>(); }
    void OnLevelEnd(const Level_End& end) { fails += end.FailCount; }
    long fails = 0;
};

}

static void FireToListeners(benchmark::State& state) {
    Fan fans[20];
    for (Fan& fan : fans) fan.Hear();
    for (auto _ : state) EventManager::Fire(Level_End{.FailCount = 1});
    // Using a count afterwards keeps the compiler from dropping the work.
    benchmark::DoNotOptimize(fans[19].fails);
}
BENCHMARK(FireToListeners);

/// What the bus is measured against.
static void CallFunctions(benchmark::State& state) {
    Fan fans[20];
    std::vector<std::function<void(const Level_End&)>> calls;
    for (Fan& fan : fans) calls.push_back([&fan](const Level_End& end) { fan.OnLevelEnd(end); });
    for (auto _ : state) {
        // Built in each pass, because the benchmark of the bus builds its event there too.
        Level_End end{.FailCount = 1};
        for (auto& call : calls) call(end);
    }
    benchmark::DoNotOptimize(fans[19].fails);
}
BENCHMARK(CallFunctions);
