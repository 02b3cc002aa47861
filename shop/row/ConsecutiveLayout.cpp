/*
 * Turns a comma-separated list of preset names into a repeating pattern of columns, and finds the
 * column for a step by its remainder within one pass of that pattern. FirstStep uses this to
 * choose where the visible part of the row begins.
 */
#include "shop/row/ConsecutiveLayout.h"
#include "engine/Log.h"
#include <algorithm>
#include <ranges>

namespace velmora {

static constexpr float right = 0, down = 90, up = -90;

// Here y grows downwards: "top_small" takes the upper lot at -0.5 first, then the lower one, whose
// arrow sits on its upper edge.
static const std::pair<std::string_view, ConsecutiveLayoutRowPresets::Row> presets[] = {
    {"top_big", {{true, 0, {-0.5f, -0.5f}, right}}},
    {"bottom_big", {{true, 0, {-0.5f, 0.5f}, right}}},
    {"top_small", {{false, -0.5f, {-0.5f, 0}, right}, {false, 0.5f, {0, -0.5f}, down}}},
    {"bottom_small", {{false, 0.5f, {-0.5f, 0}, right}, {false, -0.5f, {0, 0.5f}, up}}},
};

ConsecutiveLayoutRowPresets::ConsecutiveLayoutRowPresets(std::string_view names) {
    for (auto part : std::views::split(names, ',')) {
        const std::string_view name(part.begin(), part.end());
        const auto found = std::ranges::find(presets, name, [](const auto& preset) { return preset.first; });
        if (found == std::end(presets)) {
            Log::Error("There is no such row preset: '{0}'", name);
            // Names before the unknown one are kept, those after it are dropped.
            break;
        }
        rows.push_back(found->second);
    }
    // At least one row must exist, or stepCount would be 0 and the remainders below would divide
    // by it.
    if (rows.empty()) rows.push_back(presets[0].second);
    for (const Row& row : rows) stepCount += int(row.size());
}

int ConsecutiveLayoutRowPresets::FirstStepOfRow(int step) const {
    // With "top_big,bottom_small" a pass has 3 steps: step 5 starts from 3, passes the big column
    // and gives 4.
    int first = step - step % stepCount;
    for (const Row& row : rows) {
        if (step < first + int(row.size())) break;
        first += int(row.size());
    }
    return first;
}

const ConsecutiveLayoutRowPresets::Row& ConsecutiveLayoutRowPresets::RowOf(int step) const {
    int left = step % stepCount;
    auto row = rows.begin();
    for (; left >= int(row->size()); ++row) left -= int(row->size());
    return *row;
}

int ConsecutiveLayoutRowPresets::CountRows(int step, int lotCount) const {
    int count = 0;
    for (; step < lotCount; step += int(RowOf(step).size())) ++count;
    return count;
}

int ConsecutiveLayoutRowPresets::FirstStep(int currentStep, int lotCount, bool hasCyclic) const {
    int step = currentStep;
    // With six lots in that pattern, step 5 goes back to 1, which leaves three columns: 1-2, 3 and
    // 4-5. A cyclic row is not moved back.
    if (!hasCyclic)
        while (step > 0 && CountRows(step, lotCount) < VisibleRowsCount) --step;
    return FirstStepOfRow(step);
}

}
