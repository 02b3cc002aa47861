#pragma once
#include "engine/draw/Geometry.h"
#include <string_view>
#include <vector>

namespace velmora {

/// Where one lot stands in its column, and the arrow that leads into it. In sizes of a small lot, from the middles.
struct ConsecutiveLayoutTemplateCell {
    bool isBig = false;
    float y = 0;
    Vec2 arrow;
    float arrowTurn = 0;
};

/// The lots stand in columns, with one big or two small ones in each: "top_big,bottom_small", again and again.
class ConsecutiveLayoutRowPresets {
public:
    using Row = std::vector<ConsecutiveLayoutTemplateCell>;   // in the order in which they are taken
    static constexpr int VisibleRowsCount = 3;

    explicit ConsecutiveLayoutRowPresets(std::string_view names);

    const Row& RowOf(int step) const;
    /// Where the first column begins, so that no column is cut, and none stays empty while there are lots for it.
    int FirstStep(int currentStep, int lotCount, bool hasCyclic) const;

private:
    int FirstStepOfRow(int step) const;
    int CountRows(int step, int lotCount) const;

    std::vector<Row> rows;
    int stepCount = 0;   // in one pass
};

}
