/*
 * Times, in milliseconds, synthesizing the sounds found under sounds/, with the loading of their
 * bytes counted in, and building an Assets that is destroyed again each round.
 */
#include "engine/asset/Assets.h"
#include "engine/audio/AudioClip.h"
#include <benchmark/benchmark.h>

namespace velmora {

static void SynthesizeAllSounds(benchmark::State& state) {
    Assets assets;
    for (auto _ : state)
        for (const std::string& sound : assets.Find("sounds/")) benchmark::DoNotOptimize(Synthesize(sound, assets.LoadNow(sound)->bytes));
}
BENCHMARK(SynthesizeAllSounds)->Unit(benchmark::kMillisecond);

static void IndexAssets(benchmark::State& state) {
    for (auto _ : state) Assets assets;
}
BENCHMARK(IndexAssets)->Unit(benchmark::kMillisecond);

}
