/*
 * Measures three kinds of work done in a frame: updating components, waking coroutines and
 * animating characters. Each benchmark builds its crowd before the timing starts and then calls
 * only the engine step concerned, so no whole frame runs.
 */
#include "engine/animator/Animator.h"
#include "engine/object/Component.h"
#include "engine/object/NodeHooks.h"
#include "engine/object/Owned.h"
#include "engine/object/Scenes.h"
#include "engine/task/Task.h"
#include <benchmark/benchmark.h>

using namespace velmora;

namespace {

class Spinner : public Component {
    void OnUpdate() override { node->turn += 1; }
};

struct Waiter : Object {
    long woken = 0;
    Task<> Loop() {
        for (;;) {
            co_await NextFrame();
            ++woken;
        }
    }
};

}

static void UpdateComponents(benchmark::State& state) {
    Scenes scenes;
    for (int i = 0; i < 10000; ++i) scenes.Kept().AddChild("spinner").Add<Spinner>();
    for (auto _ : state) NodeHooks::Update();
    state.counters["components"] = 10000;
}
BENCHMARK(UpdateComponents)->Unit(benchmark::kMicrosecond);

static void ResumeTasks(benchmark::State& state) {
    auto waiter = Make<Waiter>();
    std::vector<AnyTask> tasks;
    for (int i = 0; i < 1000; ++i) tasks.push_back(waiter->Loop());
    for (auto _ : state) Tasks::Update();
    // Each update wakes 1000 loops, so the result reads as wake-ups per second.
    state.SetItemsProcessed(state.iterations() * 1000);
    // The loops have no end of their own; they are stopped while the waiter they count in still
    // lives.
    for (AnyTask& task : tasks) task.Stop();
}
BENCHMARK(ResumeTasks);

/// A full hotel, everybody on the way.
static void AnimateCharacters(benchmark::State& state) {
    Scenes scenes;
    for (int i = 0; i < 300; ++i) scenes.Kept().AddChild("guest").Add<Animator>().SetController("walk");
    for (auto _ : state) {
        // No game loop moves the clock here, and without this step each pass would animate the
        // same moment.
        Clock::Advance(1 / 60.0);
        NodeHooks::LateUpdate();
    }
}
BENCHMARK(AnimateCharacters)->Unit(benchmark::kMicrosecond);
