/*
 * Turns drawing calls in canvas units into a list of strokes in pixels. A stack of layers holds
 * the transform, clip, tint and light in force: Push, Clip, Tint and Light change a copy of the
 * top layer and lay it on top, and Pop takes it off again, so the calls have to be paired. Panel,
 * Sprite, Text, Shape and Line make a key, let Find get a texture for it at a fitting scale, and
 * hand that to Put, which appends a stroke. A group's stroke stands before its members and learns
 * their count and bounds only in Pop, so the list is complete once the layers are popped.
 */
#include "engine/draw/Canvas.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Skins.h"
#include "engine/draw/TextLayout.h"
#include "engine/draw/Textures.h"

namespace velmora {

namespace {

constexpr float largestSide = 4096;   // of a painting; what is larger is stretched

// Never less than one pixel: 0.3 units at scale 1 would round to 0 and leave no painting.
int PixelsOf(float units, float scale) { return std::max(1, int(std::round(units * scale))); }

/// What tells one painting from all others.
template <class... Part> std::string KeyOf(char kind, std::string_view name, Part... parts) {
    // The kind keeps a panel and a sprite of the same name apart.
    std::string key(1, kind);
    // The zero byte ends a name before the raw bytes of the numbers begin. Keys compare bytes, not
    // values, so each part has to be a plain value.
    key.append(name).append(1, '\0');
    (key.append(reinterpret_cast<const char*>(&parts), sizeof parts), ...);
    return key;
}

}

Canvas::Canvas(Textures& textures, Vec2 pixels, float pixelsPerUnit) : textures(textures) {
    Transform toPixels{{pixelsPerUnit, 0}, {0, pixelsPerUnit}, {}};
    // This layer has to outlast all others: Find and HidesAll come back to it for the scale and
    // size of the whole screen.
    layers.push_back({toPixels, {0, 0, pixels.x, pixels.y}, noGroup, pixelsPerUnit, !textures.Rests(pixelsPerUnit), {}});
}

std::size_t Canvas::BeginGroup() {
    strokes.emplace_back();
    // An index and not a pointer, as the vector may move its strokes while the group fills.
    return strokes.size() - 1;
}

void Canvas::Push(Vec2 move, Vec2 scale, float turn, Vec2 around, float alpha) {
    Layer layer = layers.back();
    // The new transform stands on the right, so it acts on the coordinates first and the outer
    // layers act on its result.
    layer.transform = layer.transform * Transform::Of(move, scale, turn, around);
    // With a scale of 1 the copy keeps what its parent had, so a still node inside a growing one
    // counts as moving too.
    if (scale != Vec2{1, 1}) {
        layer.scale = layer.transform.Scale();
        layer.isMoving = !textures.Rests(layer.scale);
    }
    // With its parent's group in the copy, Pop would close that group too early.
    layer.group = noGroup;
    if (alpha < 1) {
        layer.group = BeginGroup();
        strokes.back().tint.a = std::uint8_t(std::max(0.f, alpha) * 255 + 0.5f);
        // The empty clip makes Shows say no to all that follows, so nothing is painted for it, and
        // Pop removes the group without members. An alpha of 0.001 comes to this as well, since
        // 0.755 is cut to 0.
        if (strokes.back().tint.a == 0) layer.clip = {};
    }
    layers.push_back(layer);
}

void Canvas::Clip(Rect inside, float radius) {
    Layer layer = layers.back();
    Rect pixels = layer.transform.Bounds(inside);
    float left = std::round(pixels.x), top = std::round(pixels.y);
    // Both edges are rounded, not the width: 10.4 to 20.6 becomes 10 to 21, and a neighbour that
    // starts at 20.6 starts at 21 too.
    pixels = {left, top, std::round(pixels.x + pixels.w) - left, std::round(pixels.y + pixels.h) - top};
    layer.clip = layer.clip.Within(pixels);
    layer.group = noGroup;
    // Square corners need only the clip. Round ones need a group to be cut as one picture, and a
    // turned layer gets the plain box without them.
    if (radius > 0 && layer.transform.IsUpright()) {
        layer.group = BeginGroup();
        // The mask is the whole place, not what the outer clip leaves of it, so round corners stay
        // put when the screen's edge cuts through.
        strokes.back().mask = pixels;
        strokes.back().radius = std::min({radius * layer.transform.Scale(), pixels.w / 2, pixels.h / 2});
    }
    layers.push_back(layer);
}

// Rounds down, and 255 changes nothing: 200 with 100 gives 78.
static std::uint8_t Product(std::uint8_t a, std::uint8_t b) { return std::uint8_t(a * b / 255); }

static Color Product(Color a, Color b) { return {Product(a.r, b.r), Product(a.g, b.g), Product(a.b, b.b), Product(a.a, b.a)}; }

void Canvas::Tint(Color color) {
    Layer layer = layers.back();
    // Tints inside each other multiply. Sprite is the one that reads the result.
    layer.tint = Product(layer.tint, color);
    layer.group = noGroup;
    layers.push_back(layer);
}

void Canvas::Light(float strength) {
    Layer layer = layers.back();
    // Replaces the outer strength instead of multiplying with it.
    layer.light = strength;
    layer.group = noGroup;
    layers.push_back(layer);
}

void Canvas::Pop() {
    std::size_t group = layers.back().group;
    layers.pop_back();
    if (group == noGroup) return;
    Stroke& whole = strokes[group];
    // Counts all strokes behind the head, inner groups with their members too: a head at 4 in a
    // list of 8 has 3.
    whole.members = strokes.size() - group - 1;
    if (whole.members == 0) return strokes.pop_back();
    // Starts from a real member, as an empty rectangle would pull the bounds to the corner of the
    // screen. Inner groups were popped before and have theirs.
    whole.bounds = strokes[group + 1].bounds;
    for (std::size_t i = group + 1; i < strokes.size(); ++i) {
        Rect all = whole.bounds, one = strokes[i].bounds;
        float left = std::min(all.x, one.x), top = std::min(all.y, one.y);
        whole.bounds = {left, top, std::max(all.x + all.w, one.x + one.w) - left, std::max(all.y + all.h, one.y + one.h) - top};
    }
}

Rect Canvas::OnWholePixels(Rect place) const {
    // Finds how far the corner is from a whole pixel and goes that far in units: at scale 1.5, x =
    // 3 lies on pixel 4.5 and moves by 0.5 / 1.5 to reach pixel 5.
    auto snap = [&](Vec2 corner) {
        const Vec2 pixel = layers.back().transform(corner);
        return corner + Vec2{std::round(pixel.x) - pixel.x, std::round(pixel.y) - pixel.y} * (1 / layers.back().scale);
    };
    const Vec2 from = snap({place.x, place.y}), to = snap({place.x + place.w, place.y + place.h});
    return {from.x, from.y, to.x - from.x, to.y - from.y};
}

bool Canvas::Shows(Rect place) const {
    Rect clip = layers.back().clip;
    return clip.w > 0 && clip.h > 0 && layers.back().transform.Bounds(place).Touches(clip);
}

template <class Paint> Canvas::Painted Canvas::Find(std::string thing, Rect place, Paint&& paint, bool isCostly) {
    const Layer& layer = layers.back();
    // What appears by growing is painted for the size that it will have.
    float wanted = layer.isMoving ? std::max(layer.scale, layers.front().scale) : layer.scale;
    // The key has no scale in it yet, so one thing is known by the same key at all its sizes.
    float scale = textures.SharpnessFor(thing, wanted, layer.isMoving, isCostly);
    // A place 5000 units wide is painted at 0.8192 at most, which makes 4096 pixels, and Put
    // stretches it.
    scale = std::min(scale, largestSide / std::max(place.w, place.h));
    thing.append(reinterpret_cast<const char*>(&scale), sizeof scale);
    return {textures.Get(thing, [&] { return paint(scale); }), scale};
}

/// Leaves so much of a picture, beside the margin for its shadow.
static void Cut(Stroke& stroke, float margin, Fill fill) {
    if (fill.from == FillFrom::Around) {
        stroke.around = fill.share;
        return;
    }
    const bool isUpright = fill.from == FillFrom::Bottom || fill.from == FillFrom::Top;
    const bool isFromEnd = fill.from == FillFrom::Bottom || fill.from == FillFrom::Right;
    auto cut = [&](float& start, float& length, float& placeStart, float& placeLength) {
        // Only one margin counts, the other is cut away with its side. Of 120 pixels with a margin
        // of 10, a share of 0.3 leaves 10 + 100 * 0.3 = 40, and the place shrinks by the same
        // third.
        const float shown = std::round(margin + (length - 2 * margin) * fill.share), share = shown / length;
        if (isFromEnd) start += length - shown, placeStart += placeLength * (1 - share);
        length = shown;
        placeLength *= share;
    };
    if (isUpright) cut(stroke.source.y, stroke.source.h, stroke.place.y, stroke.place.h);
    else cut(stroke.source.x, stroke.source.w, stroke.place.x, stroke.place.w);
}

void Canvas::Put(const Texture& texture, Rect place, float margin, Color tint, Fill fill) {
    if (!texture.handle || fill.share <= 0) return;
    const Layer& layer = layers.back();
    const Transform& t = layer.transform;
    float across = std::hypot(t.right.x, t.right.y), along = std::hypot(t.down.x, t.down.y);
    // Screen pixels for each texture pixel. The place does not include the margins, so they are
    // taken off: 100 units at 1.5 and a texture of 170 with margins of 10 give 150 / 150 = 1.
    Vec2 stretch{place.w * across / (float(texture.width) - 2 * margin), place.h * along / (float(texture.height) - 2 * margin)};
    // A painting that was made for just this size is not filtered once more.
    bool isExact = t.IsUpright() && std::abs(stretch.x * float(texture.width) - float(texture.width)) < 1.01f &&
                   std::abs(stretch.y * float(texture.height) - float(texture.height)) < 1.01f;
    if (isExact) stretch = {1, 1};
    Vec2 size = Vec2{float(texture.width), float(texture.height)} * stretch, middle = t(place.Centre());

    Stroke stroke;
    stroke.texture = texture.handle;
    stroke.source = {0, 0, float(texture.width), float(texture.height)};
    stroke.place = {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
    // Between two pixels even an unstretched texture would be blended and look soft.
    if (isExact) stroke.place.x = std::round(stroke.place.x), stroke.place.y = std::round(stroke.place.y);
    // The two axes then span a negative area, as right (-2, 0) and down (0, 2) do.
    stroke.isMirrored = t.right.x * t.down.y < t.right.y * t.down.x;
    if (!t.IsUpright())
        stroke.turn = std::atan2(stroke.isMirrored ? -t.right.y : t.right.y, stroke.isMirrored ? -t.right.x : t.right.x) * 57.29578f;
    stroke.tint = tint;
    stroke.clip = layer.clip;
    if (layer.light > 0) {
        stroke.isLight = true;
        stroke.tint.a = std::uint8_t(float(stroke.tint.a) * layer.light);
    }
    if (fill.share < 1) {
        // Has to be taken before Cut moves the place. A stroke turns around its own middle, so the
        // rest's middle must first be turned around the whole's: the left 30 of 100 lie 35 to the
        // left, and after a quarter turn 35 above.
        const Vec2 whole = stroke.place.Centre();
        Cut(stroke, margin, fill);
        // What is left lies to one side of the picture as it is turned.
        const Vec2 part = Transform::Of({}, {stroke.isMirrored ? -1.f : 1.f, 1}, stroke.turn, whole)(stroke.place.Centre());
        stroke.place.x = part.x - stroke.place.w / 2, stroke.place.y = part.y - stroke.place.h / 2;
    }
    Rect bounds = stroke.place;
    if (stroke.turn != 0) bounds = Transform::Of({}, {1, 1}, stroke.turn, bounds.Centre()).Bounds(bounds);
    stroke.bounds = bounds.Grown(1).Within(layer.clip);
    // Comes before the stroke is added, or it would be cleared with the others.
    if (texture.isOpaque && HidesAll(stroke)) strokes.clear();
    if (stroke.bounds.w > 0 && stroke.bounds.h > 0) strokes.push_back(stroke);
}

/// A whole scene may stand behind another one.
bool Canvas::HidesAll(const Stroke& stroke) const {
    const Rect screen = layers.front().clip, seen = stroke.place.Within(stroke.clip);
    // Layers with an open group hold indices into the strokes, which clearing would break, and a
    // fading group would let the things behind show.
    return stroke.turn == 0 && stroke.around == 1 && stroke.tint.a == 255 && !stroke.isLight && seen.Within(screen) == screen &&
           std::ranges::all_of(layers, [](const Layer& layer) { return layer.group == noGroup; });
}

void Canvas::Panel(Rect place, std::string_view name, float radius, Fill fill) {
    const Skin* skin = Skin::Find(name);
    // The margin counts, as a shadow can be in sight when its panel is not.
    if (!skin || place.w <= 0 || place.h <= 0 || !Shows(place.Grown(skin->Margin()))) return;
    Vec2 size{place.w, place.h};
    auto [texture, scale] = Find(KeyOf('p', name, size, radius), place, [&](float scale) { return skin->Paint(size, radius, scale); });
    // In pixels of the painting, so it goes by the scale that Find chose and not by the layer's.
    Put(texture, place, std::ceil(skin->Margin() * scale), {}, fill);
}

void Canvas::Sprite(Rect place, std::string_view sprite, Color tint, Fill fill) {
    if (sprite.empty() || place.w <= 0 || place.h <= 0 || !Shows(place)) return;
    bool isPicture = Pictures::IsPicture(sprite);
    auto paint = [&](float scale) {
        int width = PixelsOf(place.w, scale), height = PixelsOf(place.h, scale);
        return isPicture ? Pictures::Paint(sprite, width, height) : Fonts::Glyph(sprite, width, height);
    };
    auto [texture, scale] = Find(KeyOf('s', sprite, place.w, place.h), place, paint, isPicture);
    if (!isPicture) {
        // A glyph's texture may be smaller than asked for. The place shrinks to it: 60 by 80
        // pixels at scale 2 take 30 by 40 units around the same middle.
        Vec2 middle = place.Centre(), size = Vec2{float(texture.width), float(texture.height)} * (1 / scale);
        place = {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
    }
    Put(texture, place, 0, Product(tint, layers.back().tint), fill);
}

void Canvas::Text(Rect place, std::string_view text, float fontSize, Color ink, Color edge) {
    if (text.empty() || fontSize <= 0) return;
    const TextLayout& layout = TextLayout::Of(text, fontSize, place.w);
    Vec2 middle = place.Centre();
    // From here on the place is the room the lines take, and the key uses it: places of different
    // width that break the text alike share a painting. Text higher than its place sticks out
    // evenly above and below.
    place = {middle.x - layout.size.x / 2, middle.y - layout.size.y / 2, layout.size.x, layout.size.y};
    if (place.w <= 0 || !Shows(place.Grown(fontSize / 4))) return;
    auto [texture, scale] =
        Find(KeyOf('t', text, fontSize, place.w, place.h, ink, edge), place, [&](float scale) { return layout.Paint(scale, ink, edge); });
    Put(texture, place, TextLayout::Margin(fontSize * scale));
}

void Canvas::Shape(Rect place, float radius, Color top, Color bottom) {
    if (place.w <= 0 || place.h <= 0 || !Shows(place)) return;
    auto paint = [&](float scale) {
        Painting painting(PixelsOf(place.w, scale), PixelsOf(place.h, scale));
        painting.Fill(Outline::Box({0, 0, float(painting.width), float(painting.height)}, radius * scale), {{top, bottom}});
        return painting;
    };
    Put(Find(KeyOf('f', "", place.w, place.h, radius, top, bottom), place, paint).texture, place, 0);
}

/// Then lines that go on from each other are moved alike when they are put on whole pixels.
static Rect OnPixelsOf(float scale, Rect place) {
    // Outwards on both sides, so nothing is cut: at scale 2, 1.3 to 4.2 becomes 1 to 4.5.
    const float left = std::floor(place.x * scale) / scale, top = std::floor(place.y * scale) / scale;
    return {left, top, std::ceil((place.x + place.w) * scale) / scale - left, std::ceil((place.y + place.h) * scale) / scale - top};
}

void Canvas::Line(Vec2 move, const std::vector<Vec2>& line, float width, Color color) {
    const Outline outline = Outline::Band(line, width);
    const Rect around = OnPixelsOf(layers.back().scale, outline.Bounds());
    const Rect place{move.x + around.x, move.y + around.y, around.w, around.h};
    if (!Shows(place)) return;
    // The points go into the key without the move, so a line drawn in many places is painted once.
    const std::string_view points(reinterpret_cast<const char*>(line.data()), line.size() * sizeof(Vec2));
    auto paint = [&](float scale) {
        Painting painting(PixelsOf(place.w, scale), PixelsOf(place.h, scale));
        // Moved so that the upper left corner of its bounds lies at the painting's origin.
        painting.Fill(outline.Moved(Transform::Of(Vec2{-around.x, -around.y} * scale, {scale, scale}, 0, {})), {{color}});
        return painting;
    };
    Put(Find(KeyOf('l', points, width, color), place, paint).texture, place, 0);
}

void Canvas::Draw(Node& root) { Painter(*this).Draw(root); }

Vec2 MeasureText(std::string_view text, float fontSize, float maxWidth) { return TextLayout::Of(text, fontSize, maxWidth).size; }

}
