/*
 * Draws a tree of nodes onto a canvas and works out where the sprite and text of a box go. A node
 * that can be seen pushes its transform and alpha if it has any, then draws its box, its
 * components, its children and its scroll bar, so later ones lie on top. The ink and edge colours
 * of a skin pass down to the nodes inside through two members, which are put back after each node.
 * What a node pushes or clips on the canvas has to be popped before it returns.
 */
#include "engine/draw/Painter.h"
#include "engine/Log.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Skins.h"
#include "engine/draw/WarpText.h"
#include "engine/object/Component.h"
#include <algorithm>

namespace velmora {

namespace {

constexpr float gap = 8;   // between sprite and text

/// A picture without a size of its own and without words beside it is the box's background.
bool IsBackground(const Box& box) { return box.spriteSize <= 0 && box.text.empty() && Pictures::IsPicture(box.sprite); }

float SpriteSizeOf(const Box& box) {
    if (box.sprite.empty() || IsBackground(box)) return 0;
    // Without a size of its own the sprite follows the font: 24 gives 30.
    return box.spriteSize > 0 ? box.spriteSize : box.fontSize * 1.25f;
}

Vec2 TextSizeOf(const Box& box, float maxWidth) {
    if (box.text.empty()) return {};
    // A room of 0 stands for no given width, so a real but narrow width is held at 1 or more and
    // can't be taken for it.
    float sprite = SpriteSizeOf(box), room = maxWidth > 0 ? std::max(1.f, maxWidth - sprite - (sprite > 0 ? gap : 0)) : 0;
    return MeasureText(box.text, box.fontSize, room);
}

/// As large as fits, whole, with what is seen of it in the middle.
Rect FitPicture(std::string_view key, Rect place) {
    const Rect seen = Pictures::SeenPartOf(key);
    // The seen part is fitted, not the whole picture, so clear margins may reach beyond the place.
    // If the middle 50 by 50 of a 100 by 100 picture is seen, a place of 100 by 100 at the origin
    // gives a scale of 2 and a start of -50. The 1 keeps an empty part from dividing by zero.
    const float scale = std::min(place.w / std::max(seen.w, 1.f), place.h / std::max(seen.h, 1.f));
    const Vec2 size = Pictures::SizeOf(key) * scale, start = place.Centre() - seen.Centre() * scale;
    return {start.x, start.y, size.x, size.y};
}

}

Vec2 BoxContent::SizeOf(const Box& box, float maxWidth) {
    float sprite = SpriteSizeOf(box);
    Vec2 text = TextSizeOf(box, maxWidth);
    return {sprite + text.x + (sprite > 0 && text.x > 0 ? gap : 0), std::max(sprite, text.y)};
}

BoxContent::BoxContent(const Box& box, Rect place) {
    if (IsBackground(box)) {
        sprite = place;
        return;
    }
    Rect inside{place.x + box.pad.x, place.y + box.pad.y, place.w - 2 * box.pad.x, place.h - 2 * box.pad.y};
    float spriteSize = SpriteSizeOf(box);
    Vec2 words = TextSizeOf(box, inside.w + 0.5f), size = SizeOf(box, inside.w + 0.5f);
    // An alignment of 0 is left or top, 1 is right or bottom. Content 80 wide in 200 at 0.5 begins
    // 60 from the left.
    float left = inside.x + (inside.w - size.x) * box.align.x, middle = inside.y + size.y / 2 + (inside.h - size.y) * box.align.y;
    sprite = {left, middle - spriteSize / 2, spriteSize, spriteSize};
    if (spriteSize > 0 && Pictures::IsPicture(box.sprite)) sprite = FitPicture(box.sprite, sprite);
    // Set from the right end of the content, which leaves the gap between sprite and words; both
    // share one middle line.
    text = {left + size.x - words.x, middle - words.y / 2, words.x, words.y};
}

Transform TransformOf(const Node& node) { return Transform::Of(node.position, node.scale, node.turn, node.rect.Centre()); }

std::vector<Node*> ChildrenAsDrawn(const Node& node) {
    std::vector<Node*> drawn = node.Children();
    auto isBelow = [](const Node* a, const Node* b) {
        return a->box.isFloating != b->box.isFloating ? b->box.isFloating : a->box.order < b->box.order;
    };
    // An insertion sort: the upper bound puts a child behind those of equal order, so siblings
    // keep their order in the tree. Floating ones come after all others, whatever their order.
    for (auto next = drawn.begin(); next != drawn.end(); ++next)   // mostly in order already
        std::rotate(std::upper_bound(drawn.begin(), next, *next, isBelow), next, next + 1);
    return drawn;
}

void Painter::Draw(Node& node) {
    if (!node.IsActiveSelf() || node.alpha <= 0 || node.scale.x == 0 || node.scale.y == 0) return;
    const std::size_t depth = canvas.Depth();
    bool isPlain = node.position == Vec2{} && node.scale == Vec2{1, 1} && node.turn == 0 && node.alpha >= 1;
    // A node with nothing to change saves the push, and its children draw straight into the canvas
    // as it stands.
    if (!isPlain) canvas.Push(node.position, node.scale, node.turn, node.rect.Centre(), node.alpha);
    DrawPlaced(node);
    while (canvas.Depth() > depth) canvas.Pop();   // a component that failed may have left more
}

/// What scrolls up and down may cast its shadow to the sides.
static Rect MaskOf(const Node& node) {
    // A node 300 wide that scrolls only down gets a mask 348 wide and no taller than itself; a box
    // that is a mask gets exactly its own place.
    const float beside = node.box.isMask ? 0 : 24, x = node.scrollRange.x > 0 ? 0 : beside, y = node.scrollRange.y > 0 ? 0 : beside;
    return {node.rect.x - x, node.rect.y - y, node.rect.w + 2 * x, node.rect.h + 2 * y};
}

void Painter::DrawPlaced(Node& node) {
    // The box may change both colours for everything below this node, and siblings must not
    // inherit them.
    Color inkBefore = ink, edgeBefore = inkEdge;
    DrawBox(node);
    for (Component* component : node.Components())
        if (component->IsEnabled()) Log::Guarded([&] { component->OnDraw(canvas); });
    bool isMask = node.box.isMask || node.scrollRange != Vec2{};
    // Corners are rounded only where a skin draws a panel with that radius.
    if (isMask) canvas.Clip(MaskOf(node), node.box.skin.empty() ? 0 : node.box.radius);
    for (Node* child : ChildrenAsDrawn(node)) Draw(*child);
    if (isMask) canvas.Pop();
    // Comes after the pop, as the bar stands 9 units beyond the right edge, where a box's mask
    // would cut it off.
    if (node.scrollRange.y > 0) DrawScrollBar(node);
    ink = inkBefore, inkEdge = edgeBefore;
}

void Painter::DrawScrollBar(const Node& node) {
    constexpr float width = 9, shortest = 42;
    constexpr Color color{196, 142, 88, 190};
    const Rect& place = node.rect;
    // The bar takes the share of the content that shows. A height of 400 with 400 more to scroll
    // gives a length of 200, and scrolled by 200 it starts 100 down. The range must be above 0, as
    // it divides below.
    const float length = std::max(shortest, place.h * place.h / (place.h + node.scrollRange.y));
    const float top = place.y + (place.h - length) * node.scroll.y / node.scrollRange.y;
    canvas.Shape({place.x + place.w + width, top, width, length}, width / 2, color, color);
}

void Painter::DrawBox(Node& node) {
    const Box& box = node.box;
    if (const Skin* skin = Skin::Find(box.skin)) {
        canvas.Panel(node.rect, box.skin, box.radius, {box.fill, box.fillFrom});
        // Without a skin, the colours of the nearest skin above stay in force.
        ink = skin->ink, inkEdge = skin->inkEdge;
    }
    if (box.sprite.empty() && box.text.empty()) return;
    BoxContent content(box, node.content);
    // The fill applies once: to the panel if there is a skin, else to the sprite.
    const Fill fill = box.skin.empty() ? Fill(box.fill, box.fillFrom) : Fill();
    // The box's ink tints a sprite that stands alone. Beside words it belongs to the words, and
    // the sprite keeps its own colours under white.
    canvas.Sprite(content.sprite, box.sprite, box.text.empty() && box.ink.a > 0 ? box.ink : Color(), fill);
    if (box.text.empty()) return;
    const Rect words = content.text.Grown(0.5f);   // half a unit more, so that lines break as they were measured
    // Clear ink means none was chosen, so the inherited one is used.
    const Color own = box.ink.a > 0 ? box.ink : ink;
    if (Ref<WarpText> bent = node.Get<WarpText>()) bent->DrawText(canvas, words, own, inkEdge);
    else canvas.Text(words, box.text, box.fontSize, own, inkEdge);
}

}
