/*
 * Sizes and places a tree of boxes in two passes. Measure goes down with the room on offer and
 * brings the wanted sizes back up; Place then goes down with real rectangles and sets rect,
 * content and scroll. Place builds on wanted, content and scrollRange as Measure has just left
 * them, so Arrange runs the two as a pair. The flow of a box decides how its children stand, and
 * floating ones come last, outside that flow. Move and Reveal arrange again after they change a
 * parent or a scroll.
 */
#include "engine/ui/Layout.h"
#include "engine/draw/Painter.h"
#include <algorithm>
#include <cmath>

namespace velmora {

/// Children that stand beside each other in a wrapping box.
struct Layout::Line {
    // Children from begin up to, but without, end; some between them may take no room and must be
    // skipped again when placing.
    std::size_t begin, end;
    Vec2 size;
};

static bool Flows(const Node& node) { return node.IsActiveSelf() && !node.box.isFloating; }
// Reads wanted, so the node must have been measured. One that only grows counts even with no size
// of its own.
bool Layout::TakesRoom(const Node& node) { return Flows(node) && (node.wanted.x > 0 || node.wanted.y > 0 || node.box.grow > 0); }

void Layout::Arrange(Node& root, Rect place) {
    Measure(root, place.w);
    Place(root, place);
}

Vec2 Layout::SizeOf(Node& node, float room) {
    Measure(node, room);
    return node.wanted;
}

void Layout::Measure(Node& node, float room) {
    const Box& box = node.box;
    if (box.maxWidth > 0) room = std::min(room, box.maxWidth);
    const float inner = std::max(0.f, room - 2 * box.pad.x);
    Vec2 own = box.text.empty() && box.sprite.empty() ? Vec2{} : BoxContent::SizeOf(box, inner);
    // Holds just the size of the node's own text or sprite until Place reads it and puts a real
    // rectangle here.
    node.content = {0, 0, own.x, own.y};
    const Vec2 content = node.Children().empty() ? own : MeasureChildren(node, inner, own);

    node.wanted = {};
    node.scrollRange = {};
    // An empty box wants nothing, not even its padding, so it costs its parent no gap either.
    if (content == Vec2{} && box.size == Vec2{}) return;
    node.wanted = {std::max(box.size.x, content.x + 2 * box.pad.x), std::max(box.size.y, content.y + 2 * box.pad.y)};
    if (box.maxHeight > 0 && node.wanted.y > box.maxHeight)
        node.scrollRange.y = std::exchange(node.wanted.y, box.maxHeight) - box.maxHeight;
    if (box.flow == Flow::Row && box.maxWidth > 0 && node.wanted.x > box.maxWidth)
        node.scrollRange.x = std::exchange(node.wanted.x, box.maxWidth) - box.maxWidth;
    // The box asks for less height by its lift, and Place adds the same amount back at the top, so
    // it reaches over what stands above it.
    node.wanted.y = std::max(1.f, node.wanted.y - box.lift);
}

Vec2 Layout::MeasureChildren(Node& node, float room, Vec2 size) {
    for (Node* child : node.Children())
        if (child->IsActiveSelf()) Measure(*child, room);
    const Flow flow = node.box.flow;
    // Children of a free box are measured, as Place needs their sizes, but they don't enlarge it.
    if (flow == Flow::Free) return size;
    if (flow == Flow::Wrap) {
        const Vec2 lines = MeasureLines(node, room);
        return {std::max(size.x, lines.x), std::max(size.y, lines.y)};
    }
    // The node's own text or sprite stands as a first piece, so with one even the first child gets
    // a gap before it.
    bool isFirst = size == Vec2{};
    for (const Node* child : node.Children()) {
        if (!TakesRoom(*child)) continue;
        const Vec2 wanted = child->wanted;
        const float gap = std::exchange(isFirst, false) ? 0 : node.box.gap;
        size.x = flow == Flow::Row ? size.x + gap + wanted.x : std::max(size.x, wanted.x);
        size.y = flow == Flow::Column ? size.y + gap + wanted.y : std::max(size.y, wanted.y);
    }
    return size;
}

Layout::Line Layout::TakeLine(const Node& node, std::size_t& next, float room) {
    const std::vector<Node*>& children = node.Children();
    Line line{next, next, {}};
    for (; next < children.size(); line.end = ++next) {
        if (!TakesRoom(*children[next])) continue;
        const Vec2 wanted = children[next]->wanted;
        const float width = line.size.x > 0 ? line.size.x + node.box.gap + wanted.x : wanted.x;
        // The first child is taken however wide it is, so each call moves on. With a room of 100
        // and a gap of 10, two children of 45 fill a line exactly and a third starts the next; the
        // half unit forgives rounding.
        if (line.size.x > 0 && width > room + 0.5f) break;
        line.size = {width, std::max(line.size.y, wanted.y)};
    }
    return line;
}

Vec2 Layout::MeasureLines(const Node& node, float room) {
    Vec2 size;
    for (std::size_t next = 0; next < node.Children().size();) {
        Line line = TakeLine(node, next, room);
        // Only children without room were left, so no line and no gap is counted.
        if (line.size == Vec2{}) continue;
        size = {std::max(size.x, line.size.x), size.y + (size.y > 0 ? node.box.gap : 0) + line.size.y};
    }
    return size;
}

/// Whether it, or something in it, can do with less height, because it scrolls.
static bool Yields(const Node& node) {
    // A box without a limit of its own yields when a child does, since the lack is handed on to
    // that child as it is placed.
    return Flows(node) && (node.box.maxHeight > 0 || std::ranges::any_of(node.Children(), [](Node* child) { return Yields(*child); }));
}

void Layout::Place(Node& node, Rect place) {
    const Box& box = node.box;
    // A box placed lower than it wanted scrolls that much more. This adds to the range from
    // Measure, so placing twice after one Measure would count the lack twice.
    if (box.maxHeight > 0) node.scrollRange.y += std::max(0.f, node.wanted.y - place.h);
    if (box.maxWidth > 0 && box.flow == Flow::Row) node.scrollRange.x += std::max(0.f, node.wanted.x - place.w);
    place.y -= box.lift;
    place.h += box.lift;
    node.rect = place;
    // Saved before the next line overwrites it; PlaceRow still needs the size of the node's own
    // text or sprite.
    const Vec2 own{node.content.w, node.content.h};
    node.content = place;
    if (node.Children().empty()) return;

    // The range may have shrunk since the last time, and an old scroll would then point past the
    // end.
    node.scroll = {std::clamp(node.scroll.x, 0.f, node.scrollRange.x), std::clamp(node.scroll.y, 0.f, node.scrollRange.y)};
    // The children get the whole scrollable length, moved back by the scroll, and not just the
    // part that shows.
    Rect inside{place.x + box.pad.x - node.scroll.x, place.y + box.pad.y - node.scroll.y, place.w - 2 * box.pad.x + node.scrollRange.x,
                place.h - 2 * box.pad.y + node.scrollRange.y};
    switch (box.flow) {
        case Flow::Column: PlaceRow(node, inside, own, false); break;
        case Flow::Row: PlaceRow(node, inside, own, true); break;
        case Flow::Wrap: PlaceLines(node, inside); break;
        case Flow::Stack: PlaceStack(node, inside); break;
        case Flow::Free: PlaceFree(node, inside); break;
    }
    PlaceFloating(node);
}

/// A piece of a row or column.
static Rect Piece(Rect inside, Vec2 align, bool isRow, float at, float length, float breadth) {
    if (isRow) return {inside.x + at, inside.y + (inside.h - breadth) * align.y, length, breadth};
    return {inside.x + (inside.w - breadth) * align.x, inside.y + at, breadth, length};
}

void Layout::PlaceRow(Node& node, Rect inside, Vec2 own, bool isRow) {
    const Box& box = node.box;
    auto along = [isRow](Vec2 size) { return isRow ? size.x : size.y; };
    auto across = [isRow](Vec2 size) { return isRow ? size.y : size.x; };
    // Each child adds a gap before itself, so without own content the sum starts one gap below
    // zero: three children of 50 with a gap of 10 give -10 + 3 * 60 = 170.
    float used = own == Vec2{} ? -box.gap : along(own), grow = 0;
    bool isEmpty = true;
    for (const Node* child : node.Children()) {
        if (!TakesRoom(*child)) continue;
        isEmpty = false;
        used += box.gap + along(child->wanted);
        grow += child->box.grow;
    }
    if (isEmpty) return;

    float yielding = 0;   // what a column lacks is taken from those that scroll
    const float missing = isRow ? 0 : used - inside.h;
    if (missing > 0.5f)
        for (const Node* child : node.Children()) yielding += Yields(*child) ? child->wanted.y : 0;
    const float spare = std::max(0.f, along({inside.w, inside.h}) - used), breadth = across({inside.w, inside.h});
    // Growing children use up the spare length, so alignment has a say only when none grows.
    float at = grow > 0 ? 0 : spare * along(box.align);
    if (!(own == Vec2{})) {
        const Rect place = Piece(inside, box.align, isRow, at, along(own), across(own));
        // The padding is put around it again, because content includes the padding elsewhere too.
        node.content = {place.x - box.pad.x, place.y - box.pad.y, place.w + 2 * box.pad.x, place.h + 2 * box.pad.y};
        at += along(own) + box.gap;
    }
    for (Node* child : node.Children()) {
        if (!TakesRoom(*child)) continue;
        // Spare length is shared by weight: 90 spare with grow 1 and 2 gives 30 and 60.
        float length = along(child->wanted) + (grow > 0 ? spare * child->box.grow / grow : 0);
        // Each one that scrolls gives in proportion to its height: with 60 missing, those of 200
        // and 100 shrink to 160 and 80. Place then turns the loss into scroll range.
        if (yielding > 0 && Yields(*child)) length = std::max(0.f, length - missing * length / yielding);
        Place(*child,
              Piece(inside, box.align, isRow, at, length, child->box.grow > 0 ? breadth : std::min(across(child->wanted), breadth)));
        at += length + box.gap;
    }
}

void Layout::PlaceLines(Node& node, Rect inside) {
    float y = inside.y;
    for (std::size_t next = 0; next < node.Children().size();) {
        const Line line = TakeLine(node, next, inside.w);
        if (line.size == Vec2{}) continue;
        float x = inside.x + (inside.w - line.size.x) * node.box.align.x;
        for (std::size_t i = line.begin; i < line.end; ++i) {
            Node& child = *node.Children()[i];
            if (!TakesRoom(child)) continue;
            // A growing child gets the height of its line here, never more width; others stand in
            // the middle of the line.
            const float height = child.box.grow > 0 ? line.size.y : child.wanted.y;
            Place(child, {x, y + (line.size.y - height) / 2, child.wanted.x, height});
            x += child.wanted.x + node.box.gap;
        }
        y += line.size.y + node.box.gap;
    }
}

static Rect At(Rect around, Vec2 size, Vec2 align) {
    // An align of 0 is left or top, 0.5 the middle and 1 right or bottom: 50 wide in 200 at 1
    // starts 150 in.
    return {around.x + (around.w - size.x) * align.x, around.y + (around.h - size.y) * align.y, size.x, size.y};
}

void Layout::PlaceStack(Node& node, Rect inside) {
    for (Node* child : node.Children()) {
        if (!Flows(*child)) continue;
        Vec2 size = child->wanted;
        if (size.y > inside.h && Yields(*child)) size.y = inside.h;
        Place(*child, child->box.grow > 0 ? inside : At(inside, size, node.box.align));
    }
}

void Layout::PlaceFree(Node& node, Rect inside) {
    for (Node* child : node.Children())
        if (Flows(*child)) Place(*child, At(inside, child->wanted, {0.5f, 0.5f}));
}

void Layout::PlaceFloating(Node& node) {
    for (Node* child : node.Children()) {
        const Box& box = child->box;
        if (!child->IsActiveSelf() || !box.isFloating) continue;
        // Measured from the node's rect and not from the inner one, so padding and scroll don't
        // move floating children.
        Rect place = box.grow > 0 ? node.rect : At(node.rect, child->wanted, box.anchor);
        Place(*child, {place.x + box.shift.x, place.y + box.shift.y, place.w, place.h});
    }
}

Transform Layout::ToScreen(const Node& node) {
    Transform whole;
    // Goes from the node up to the root, and each ancestor's transform is applied after those
    // below it.
    for (const Node* at = &node; at; at = at->Parent()) whole = TransformOf(*at) * whole;
    return whole;
}

static float TurnOf(const Transform& transform) { return std::atan2(transform.right.y, transform.right.x) * 57.29578f; }

void Layout::Move(Node& node, Node& newParent) {
    const Transform before = node.Parent() ? ToScreen(*node.Parent()) : Transform(), now = ToScreen(newParent);
    // Where the node is seen now must be noted before it changes parents, since the way to the
    // screen runs through them.
    const Vec2 seen = ToScreen(node)(node.rect.Centre());
    node.SetParent(newParent);
    // Place takes the lift off the top again, so it is put in here and the new parent's rect stays
    // the same.
    Arrange(newParent, {newParent.rect.x, newParent.rect.y + newParent.box.lift, newParent.rect.w, newParent.rect.h - newParent.box.lift});
    // The layout has given the node a new rect; the position makes up the difference, so its
    // centre stays where it was seen. Scale and turn are evened out likewise: from a parent at
    // scale 1 to one at 2, the node's scale halves.
    node.position = now.Back(seen) - node.rect.Centre();
    node.scale = node.scale * (before.Scale() / now.Scale());
    node.turn += TurnOf(before) - TurnOf(now);
}

Rect Layout::OnScreen(const Node& node) { return ToScreen(node).Bounds(node.rect); }

bool Layout::Holds(Rect outer, Rect inner) {
    const Rect shared = inner.Within(outer);
    // One unit may be lacking each way, so rounding doesn't count as sticking out.
    return shared.w >= inner.w - 1 && shared.h >= inner.h - 1;
}

void Layout::Reveal(Node& node, Node& root) {
    for (Node* holder = node.Parent(); holder; holder = holder->Parent()) {
        Rect place = node.rect;
        // Place leaves the node's position out of rect, so it is added here to get where the node
        // really stands.
        place.x += node.position.x, place.y += node.position.y;
        if (holder->scrollRange == Vec2{} || Holds(holder->rect, place)) continue;
        holder->scroll += place.Centre() - holder->rect.Centre();
        // This keeps the new scroll within its range and renews the rects, which the next holder
        // outward is compared with.
        Arrange(root, root.rect);
    }
}

}
