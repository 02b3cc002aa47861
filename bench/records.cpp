/*
 * Measures reading records from JSON and writing them back, beside the bare parse of the same text
 * by boost::json. Each record names its fields in Describe, and FromJson and ToJson go by that.
 * The benchmarks share one text, built on first use.
 */
#include "engine/record/Fields.h"
#include <benchmark/benchmark.h>
#include <boost/json.hpp>

using namespace velmora;

namespace {

struct Reward {
    std::string item = "Crystal";
    int amount = 0;
    void Describe(Fields& f) { f(FIELDS(item, amount)); }
};

struct Level {
    int id = 0, goal = 0, guests = 0;
    float patience = 0;
    double weight = 0;
    bool isHard = false;
    std::string name, director;
    std::vector<int> orders;
    std::vector<Reward> rewards;
    OrderedMap<std::string, int> prices;
    void Describe(Fields& f) { f(FIELDS(id, goal, guests, patience, weight, isHard, name, director, orders, rewards, prices)); }
};

struct DataSet {
    std::vector<Level> levels;
    void Describe(Fields& f) { f(FIELDS(levels)); }
};

/// A data set of 1 MB, as the game loads them.
const std::string& Text() {
    static const std::string text = [] {
        DataSet set;
        std::string text;
        // The size is known only after writing, so 250 levels are added at a time and the whole
        // set is written anew. The text ends at most one batch above the million.
        while (text.size() < 1'000'000) {
            for (int i = 0; i < 250; ++i) {
                // The place in the list serves as id and runs on across batches: the second begins
                // at 250.
                int id = int(set.levels.size());
                // The values follow the order in which Level declares its fields; one inserted
                // among them would shift the rest. Level 10 gets goal 70, guests 1 and isHard
                // false.
                set.levels.push_back(
                    {id, id * 7, id % 9, 0.1f * id, id / 7.0, id % 3 == 0, "Level number " + std::to_string(id), "CommonDirector"});
                set.levels.back().orders = {1, 2, 3, id};
                set.levels.back().rewards = {{"Coins", 100}, {"MoreLivesBooster", 1}};
                set.levels.back().prices = {{"Suite", id}, {"Attic", 15}};
            }
            text = ToJson(set);
        }
        return text;
    }();
    return text;
}

}

static void ReadRecords(benchmark::State& state) {
    const std::string& text = Text();
    for (auto _ : state) {
        // A new set in each pass, so its allocations and their release are timed with the reading.
        DataSet set;
        FromJson(text, set);
        benchmark::DoNotOptimize(set);
    }
    state.SetBytesProcessed(state.iterations() * text.size());
}
BENCHMARK(ReadRecords)->Unit(benchmark::kMicrosecond);

/// What the library takes for its own tree alone: records shall be there within twice that.
static void ParseOnly(benchmark::State& state) {
    const std::string& text = Text();
    for (auto _ : state) benchmark::DoNotOptimize(boost::json::parse(text));
    state.SetBytesProcessed(state.iterations() * text.size());
}
BENCHMARK(ParseOnly)->Unit(benchmark::kMicrosecond);

static void WriteRecords(benchmark::State& state) {
    DataSet set;
    // Read back from the shared text, so the length of that text can stand for the bytes written
    // in a pass.
    FromJson(Text(), set);
    for (auto _ : state) benchmark::DoNotOptimize(ToJson(set));
    state.SetBytesProcessed(state.iterations() * Text().size());
}
BENCHMARK(WriteRecords)->Unit(benchmark::kMicrosecond);
