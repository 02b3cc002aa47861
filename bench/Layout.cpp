/*
 * Measures arranging one tree of nodes, built once before the timing and laid out again in each
 * pass.
 */
#include "engine/ui/Layout.h"
#include <benchmark/benchmark.h>

using namespace velmora;

/// A window with rows of cards: 500 nodes, a third of them with words.
static void LayOut500Nodes(benchmark::State& state) {
    Node root;
    // The root, 11 rows and 121 cards with three children each make 496 nodes. Six rows wrap and
    // five do not, so both flows are measured.
    for (int row = 0; row < 11; ++row) {
        Node& line = root.AddChild();
        line.box.flow = row % 2 ? Flow::Row : Flow::Wrap;
        for (int column = 0; column < 11; ++column) {
            Node& card = line.AddChild();
            card.box.pad = {10, 6};
            card.AddChild().box.sprite = "🪙";
            card.AddChild().box.text = "Card " + std::to_string(row * 11 + column);
            card.AddChild().box.size = {60, 30};
        }
    }
    for (auto _ : state) Layout::Arrange(root, {0, 0, 1920, 1080});
}
BENCHMARK(LayOut500Nodes)->Unit(benchmark::kMicrosecond);
