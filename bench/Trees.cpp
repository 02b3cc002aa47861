/*
 * Measures behaviour trees on a level of twelve characters, each with a tree for its day and one
 * for its current order. FullLevel writes both trees as temporary assets, attaches them to nodes
 * and starts them. One benchmark then steps all the trees together, the other begins the same
 * order again and again.
 */
#include "engine/file/TemporaryAssets.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/time/Clock.h"
#include "engine/tree/BehaviorTree.h"
#include <benchmark/benchmark.h>

using namespace velmora;

namespace {

/// Eight guests and four of the staff, each with what it does with its day and what it does right now.
struct FullLevel {
    FullLevel() {
        // With 3 orders and isTired false the condition holds, so each round gets past it to the
        // selector.
        WriteWhole(assets / "trees/Day.json", R"({"variables": {"int orders": 3, "bool isTired": false}, "root": {"Repeater": {"Sequence": [
            {"Wait": 3}, {"If": "$orders > 0 && !$isTired"}, {"Selector": [{"Chance": 0.1}, {"Wait": 2}]}]}}})");
        WriteWhole(assets / "trees/Order.json", R"({"variables": {"object seat": null, "object desk": null, "int rounds": 0}, "root":
            {"Race": [{"Sequence": ["Idle", {"Set": "$rounds", "to": 0}]},
                      {"Repeater": {"Race": ["Idle", {"Sequence": [{"Wait": 0.5}, {"Set": "$rounds", "to": "$rounds + 1"}]}]}}]}})");
        for (int i = 0; i < 12; ++i)
            for (const char* file : {"Day", "Order"}) {
                // Day and Order alternate, 24 trees in all: even places hold a day, odd ones an
                // order.
                trees.push_back(&scenes.Kept().AddChild().Add<BehaviorTree>());
                trees.back()->SetExternalBehavior(BehaviorFile(file));
                trees.back()->Start();
            }
    }
    // Members are destroyed from the last to the first, so the scenes with their trees go before
    // the container and the files.
    TemporaryAssets assets;
    Container container;
    Scenes scenes;
    std::vector<BehaviorTree*> trees;
};

}

static void StepTheTreesOfAFullLevel(benchmark::State& state) {
    FullLevel level;
    for (auto _ : state) {
        Clock::Advance(1 / 60.);
        BehaviorTree::UpdateAll();
    }
}
BENCHMARK(StepTheTreesOfAFullLevel);

static void BeginAnOrder(benchmark::State& state) {
    FullLevel level;
    BehaviorTree& routine = *level.trees[1];
    for (auto _ : state) {
        // The routine has been started already, by FullLevel or by the pass before, so this times
        // replacing an order and not a first start.
        routine.SetExternalBehavior(BehaviorFile("Order"));
        routine.InstallAllOf(*level.trees[0]);
        routine.Start();
    }
}
BENCHMARK(BeginAnOrder);
