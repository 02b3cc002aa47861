/*
 * Places the children of a group in rows, columns or arcs, and copies one node's size to another.
 * The layouts get the items with their sizes and write each position as a top left corner within
 * the room; the arcs are reckoned from the group's middle with y upwards and converted by
 * PlaceAround. The flow layout works in two steps: Start finds the first corner from a grid of
 * equal cells, then Place walks on from there with the real sizes.
 */
#include "ui/widgets/LayoutGroups.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include <cmath>
#include <limits>
#include <numbers>
#include <span>

namespace velmora {

template struct Components<CustomFlowLayoutGroup, SemiEllipseLayout, ManualSemiEllipseLayout, RectSizeTranslater>;

void CustomFlowLayoutGroup::Describe(Fields& f) { f(FIELDS(cellSize, spacing, horizontal)); }

// Each column in the preferred width brings a gap after it, so one gap is taken off again.
// `cellSize.x` is the least width, which also covers a group without items.
Vec2 CustomFlowLayoutGroup::SizeOf(const LayoutItems& items) const {
    return {std::max(cellSize.x, GetPreferredWidth(items) - spacing.x), cellSize.y};
}

/// Of the columns that fit into the present height.
float CustomFlowLayoutGroup::GetPreferredWidth(const LayoutItems& items) const {
    // The height is the one from the last arrangement. With a room of 150, a gap of 10 and heights
    // 50, 80, 20, 20, the first two fill 60 + 90 = 150 and the others start a second column;
    // widths of 100 then give 110 + 110 = 220.
    const float room = node->rect.h - 2 * node->box.pad.y;
    float width = 0, widest = 0, height = 0;
    for (std::size_t i = 0; i < items.size(); ++i) {
        widest = std::max(widest, items[i].size.x);
        height += items[i].size.y + spacing.y;
        if (i + 1 < items.size() && height + items[i + 1].size.y + spacing.y <= room) continue;
        width += std::exchange(widest, 0.f) + spacing.x;
        height = 0;
    }
    return width;
}

// n cells need only n - 1 gaps, so one gap is added to the room: 320 with cells of 100 and gaps of
// 10 gives 330 / 110 = 3. The small addition keeps rounding from losing a cell that fits exactly.
// Cells without extent would divide by zero and count as unlimited.
static int CellsIn(float room, float cell, float gap) {
    if (cell + gap <= 0) return std::numeric_limits<int>::max();
    return std::max(1, int(std::floor((room + gap + 0.001f) / (cell + gap))));
}

// The free space left by the grid is shared out by `align`. Two cells of 100 in a room of 500 by
// 300 with an align of 0.5 and 1 leave 300 and 200, so the first corner is at 150, 200.
Vec2 CustomFlowLayoutGroup::Start(int count, Vec2 room) const {
    const int across = CellsIn(room.x, cellSize.x, spacing.x), columns = std::min(across, count);
    const int rows = std::min(CellsIn(room.y, cellSize.y, spacing.y), (count - 1) / across + 1);
    const Vec2 cells{float(columns), float(rows)}, gaps{float(columns - 1), float(rows - 1)};
    return (room - cells * cellSize - gaps * spacing) * node->box.align;
}

void CustomFlowLayoutGroup::Place(LayoutItems& items, Vec2 room) {
    const Vec2 start = Start(int(items.size()), room);
    // Pointers to members let one loop serve both directions: `along` runs within a line, `across`
    // from line to line.
    float Vec2::* along = horizontal ? &Vec2::x : &Vec2::y;
    float Vec2::* across = horizontal ? &Vec2::y : &Vec2::x;
    Vec2 at;
    float largest = 0;
    for (std::size_t i = 0; i < items.size(); ++i) {
        items[i].at = start + at;
        at.*along += items[i].size.*along + spacing.*along;
        largest = std::max(largest, items[i].size.*across);
        // The next item must fit together with the gap after it. Three items of 100 with gaps of
        // 10 therefore break after the second in a room of 320, since 220 + 110 = 330.
        if (i + 1 == items.size() || at.*along + items[i + 1].size.*along + spacing.*along <= room.*along) continue;
        at.*along = 0;
        at.*across += std::exchange(largest, 0.f) + spacing.*across;
    }
}

/// `from` is counted from the group's middle, upwards.
static void PlaceAround(LayoutItem& item, Vec2 room, Vec2 from) {
    item.at = {room.x / 2 + from.x - item.size.x / 2, room.y / 2 - from.y - item.size.y / 2};
}

void SemiEllipseLayout::Describe(Fields& f) { f(FIELDS(SemiMajorAxis, SemiMinorAxis)); }

void SemiEllipseLayout::Place(LayoutItems& items, Vec2 room) {
    // n items cut the half circle into n + 1 steps, which keeps both ends free. Three items stand
    // at 45, 90 and 135 degrees, and the minus before the cosine makes them run from left to
    // right.
    const float step = std::numbers::pi_v<float> / float(items.size() + 1);
    float angle = step;
    for (LayoutItem& item : items) {
        PlaceAround(item, room, {-SemiMajorAxis * std::cos(angle), SemiMinorAxis * std::sin(angle)});
        angle += step;
    }
}

using Places = std::span<const Vec2>;
static constexpr Vec2 one[] = {{0, 1080}};
static constexpr Vec2 two[] = {{-349.5f, 1043.2f}, {349.5f, 1043.2f}};
static constexpr Vec2 three[] = {{-570.5f, 979}, {0, 1080}, {570.5f, 979}};
static constexpr Vec2 four[] = {{-774.3f, 884.6f}, {-280.7f, 1056.4f}, {280.7f, 1056.4f}, {774.3f, 884.6f}};
static constexpr Vec2 five[] = {{-867.8f, 827.3f}, {-439.5f, 1021.2f}, {0, 1080}, {439.5f, 1021.2f}, {867.8f, 827.3f}};
static constexpr Vec2 six[] = {{-725, 503}, {-515, 874}, {-163, 1070}, {163, 1070}, {515, 874}, {725, 503}};
static constexpr Vec2 seven[] = {{-591, 972}, {-201, 1144}, {201, 1144}, {591, 972}, {-373, 629}, {0, 765}, {373, 629}};
static constexpr Vec2 eight[] = {{-755, 762}, {-387, 1043}, {0, 1122}, {387, 1043}, {755, 762}, {-373, 640}, {0, 776}, {373, 640}};
static constexpr Vec2 nine[] = {{-815, 615}, {-553, 956}, {-209, 1109}, {209, 1109}, {553, 956},
                                {815, 615},  {-373, 640}, {0, 776},     {373, 640}};
// The index is the number of items, hence the empty entry for none. An entry must hold as many
// points as its index, because Place reads that many.
static constexpr Places positions[] = {{}, one, two, three, four, five, six, seven, eight, nine};
static constexpr std::size_t mostInFullSize = 5;
static constexpr float smallScale = 0.8f;

void ManualSemiEllipseLayout::Place(LayoutItems& items, Vec2 room) {
    if (items.size() >= std::size(positions)) return;   // they stay where they are
    for (std::size_t i = 0; i < items.size(); ++i) PlaceAround(items[i], room, positions[items.size()][i]);
    if (std::exchange(scaledFor, items.size()) == items.size()) return;   // an animation may have changed it since
    // Going from five items to six turns all of them to 0.8, not just the new one.
    const float scale = items.size() > mostInFullSize ? smallScale : 1;
    for (const LayoutItem& item : items) item.node->scale = {scale, scale};
}

void RectSizeTranslater::Describe(Fields& f) { f(FIELDS(fromTransform, toTransform, maxSize, minSize)); }

// The order decides when the limits cross: 500 with a least of 450 and a most of 400 is first cut
// to 400, then raised to 450.
static float Within(float size, float least, float most) {
    if (most > 0) size = std::min(size, most);
    return least > 0 ? std::max(size, least) : size;
}

void RectSizeTranslater::OnLateUpdate() {
    if (!fromTransform || !toTransform) return;
    // It reads the arranged rect but writes the wished size in the box, so any size set there by
    // hand is replaced at the next late update.
    const Rect from = fromTransform->rect;
    toTransform->box.size = {Within(from.w, minSize.x, maxSize.x), Within(from.h, minSize.y, maxSize.y)};
}

}
