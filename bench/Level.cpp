#include "app/Game.h"
#include "engine/Random.h"
#include "tests/Player.h"
#include <benchmark/benchmark.h>
#include <cstdio>

using namespace velmora;

/// The last levels of the first hotel, played by somebody quick: four guests in their rooms, as many before the desk.
static void PlayFullLevels(benchmark::State& state) {
    const double seconds = 2600;
    for (auto _ : state) {
        Random::Shared() = Random(7);
        Game game({.isHeadless = true, .seconds = seconds});
        Player player;
        Task<> playing = player.Play(100);
        game.Play();
        playing.Stop();
    }
    state.counters["faster than played"] = benchmark::Counter(seconds, benchmark::Counter::kIsIterationInvariantRate);
    state.counters["a frame"] =
        benchmark::Counter(seconds * 60, benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
}
BENCHMARK(PlayFullLevels)->Unit(benchmark::kSecond)->Iterations(1);
