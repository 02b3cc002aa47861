/*
 * Finds pictures by their key and paints them at the size asked for. A picture is a JSON file with
 * layers or a plain PNG; FindPicture reads it at the first request and keeps it for the rest of
 * the run. Pictures::Paint works out the scale, then PicturePainter walks through the layers,
 * passing transform, alpha and tint on to nested ones, and ends in Painting::Fill for outlines and
 * Painting::Put for glyphs and texts. SeenPartOf measures such a painting and remembers the
 * result. Rounded stands apart: it takes the bytes of an image and gives those of a PNG.
 */
#include "engine/draw/Pictures.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/asset/DataFile.h"
#include "engine/draw/TextLayout.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/record/Fields.h"
#include <SDL2/SDL_image.h>
#include <algorithm>
#include <map>
#include <stdexcept>

namespace velmora {

namespace {

/// One thing in a picture; which one is said by the key that it has. All places are x, y, width, height.
struct Layer {
    void Describe(Fields& f) {
        f(FIELDS(box, oval, polygon, blob, part, glyph, text, at, layers, colors, shading, blur, radius, hole, alpha, turn, scale, repeat,
                 spin, isMirrored, tint));
    }

    std::vector<float> box, oval;
    std::vector<float> polygon, blob;   // x, y, x, y, ...; a blob is round
    std::string part, glyph, text;      // a part is found by its name in the picture, else in pictures/parts; or is a picture
    std::vector<float> at;              // where these stand, and how large
    std::vector<Layer> layers;

    std::vector<Color> colors;
    Shading shading = Shading::Down;
    float blur = 0, radius = 0;
    float hole = 0;   // only a rim of that width is filled
    float alpha = 1;
    float turn = 0, scale = 1;
    bool isMirrored = false;
    Color tint;                  // what is white in the layers inside takes this colour
    // [3, 2, 40, 30] makes six copies, the last one moved by 80 and 30. Left out, it is one
    // column, one row and no step.
    std::vector<float> repeat;   // columns, rows, and the steps between them
    // [6, 50, 50] makes six copies, 60 degrees apart, around 50, 50.
    std::vector<float> spin;     // how often, around which point
};

struct Part {
    void Describe(Fields& f) { f(FIELDS(name, layers)); }
    std::string name;
    std::vector<Layer> layers;
};

struct Picture {
    void Describe(Fields& f) { f(FIELDS(size, parts, layers)); }
    std::vector<float> size;
    std::vector<Part> parts;
    std::vector<Layer> layers;
    Painting file;   // of a plain picture
};

// A single number left at the end is dropped.
std::vector<Vec2> ToPoints(const std::vector<float>& numbers) {
    std::vector<Vec2> points;
    for (std::size_t i = 0; i + 1 < numbers.size(); i += 2) points.push_back({numbers[i], numbers[i + 1]});
    return points;
}

float NumberAt(const std::vector<float>& numbers, std::size_t index, float otherwise = 0) {
    return index < numbers.size() ? numbers[index] : otherwise;
}

Rect ToRect(const std::vector<float>& n) { return {NumberAt(n, 0), NumberAt(n, 1), NumberAt(n, 2), NumberAt(n, 3)}; }

const Picture& FindPicture(std::string_view key);

// Paints the layers of one picture. tint and depth belong to the place in the tree where it is
// just now, so each step inwards has to put them back; the picture and the painting must outlive
// it.
class PicturePainter {
public:
    PicturePainter(const Picture& picture, Painting& painting) : picture(picture), painting(painting) {}

    void Paint(const std::vector<Layer>& layers, const Transform& where, float alpha) {
        // Sixteen levels are allowed. A throw leaves depth raised, but it also ends the painting
        // of the whole picture, and the painter goes with it.
        if (++depth > 16) throw std::runtime_error("a picture's part contains itself");
        for (const Layer& layer : layers) PaintAll(layer, where, alpha);
        --depth;
    }

private:
    void PaintAll(const Layer& layer, const Transform& where, float alpha) {
        int times = int(NumberAt(layer.spin, 0, 1));
        Vec2 around{NumberAt(layer.spin, 1), NumberAt(layer.spin, 2)};
        for (int i = 0; i < times; ++i) {
            // The turn comes before the steps of repeat, so a whole grid turns around the point
            // together. A spin of 0 paints nothing.
            Transform turned = where * Transform::Of({}, {1, 1}, 360.f * float(i) / float(times), around);
            for (int row = 0; row < int(NumberAt(layer.repeat, 1, 1)); ++row)
                for (int column = 0; column < int(NumberAt(layer.repeat, 0, 1)); ++column) {
                    Vec2 move{float(column) * NumberAt(layer.repeat, 2), float(row) * NumberAt(layer.repeat, 3)};
                    PaintOne(layer, turned * Transform::Of(move, {1, 1}, 0, {}), alpha * layer.alpha);
                }
        }
    }

    void PaintOne(const Layer& layer, const Transform& where, float alpha) {
        Rect at = ToRect(layer.at);
        // The first kind that is there wins: a part or layers, then a glyph, then a text, then an
        // outline. Only this first kind heeds scale and isMirrored, and it turns around its own
        // start instead of its middle.
        if (!layer.part.empty() || !layer.layers.empty()) {
            Transform inside = Transform::Of({at.x, at.y}, {layer.isMirrored ? -layer.scale : layer.scale, layer.scale}, layer.turn, {});
            // Remembers the tint before the next line changes it, and puts it back whichever way
            // this block is left, so that the layers after this one are not tinted.
            AtEnd untinted([this, before = tint] { tint = before; });
            tint = Tinted(layer.tint);
            if (layer.part.starts_with("pictures/")) return PaintPicture(FindPicture(layer.part), where * inside, alpha);
            return Paint(layer.part.empty() ? layer.layers : PartOf(layer.part), where * inside, alpha);
        }
        // Turns around the middle of the place, before the outer transform is applied.
        auto turned = [&](Rect place) { return where * Transform::Of({}, {1, 1}, layer.turn, place.Centre()); };
        // Drawn at the size in pixels that it will have in the end, so that it need not be
        // stretched afterwards.
        if (!layer.glyph.empty()) return PaintSprite(GlyphOf(layer, at, where.Scale()), at, turned(at), alpha);
        if (!layer.text.empty()) return PaintSprite(TextOf(layer, at, where.Scale()), at, turned(at), alpha);

        std::vector<Color> colors = layer.colors;
        for (Color& color : colors) {
            color = Tinted(color);
            // alpha must stay within 0 and 1, or the product no longer fits into a byte.
            color.a = std::uint8_t(float(color.a) * alpha + 0.5f);
        }
        Outline outline = OutlineOf(layer);
        // The outline is in the picture's units until Moved takes it to pixels; the blur has to be
        // scaled on its own.
        painting.Fill(outline.Moved(turned(outline.Bounds())), {std::move(colors), layer.shading, layer.blur * where.Scale()});
    }

    // A painter of its own, so that names of parts are looked up in the other picture first. It
    // takes over depth, which also ends two pictures that contain each other, and the tint.
    void PaintPicture(const Picture& other, const Transform& where, float alpha) {
        PicturePainter inside(other, painting);
        inside.depth = depth;
        inside.tint = tint;
        inside.Paint(other.layers, where, alpha);
    }

    Color Tinted(Color color) const {
        // White takes the tint, black stays black: 200 under 100 gives 20000 / 255 = 78. Tints
        // inside each other multiply; the alpha stays the colour's own.
        auto part = [](int a, int b) { return std::uint8_t(a * b / 255); };
        return {part(color.r, tint.r), part(color.g, tint.g), part(color.b, tint.b), color.a};
    }

    static Outline OutlineOf(const Layer& layer) {
        if (!layer.polygon.empty()) return Outline::Polygon(ToPoints(layer.polygon));
        if (!layer.blob.empty()) return Outline::Blob(ToPoints(layer.blob));
        bool isOval = !layer.oval.empty();
        Rect place = ToRect(isOval ? layer.oval : layer.box);
        auto outline = [&](float inset) {
            // The inner corner is rounded by as much less as it lies further in, so the rim is
            // equally wide all round: radius 10 and hole 3 give 7 inside.
            return isOval ? Outline::Oval(place.Grown(-inset)) : Outline::Box(place.Grown(-inset), std::max(0.f, layer.radius - inset));
        };
        // A hole counts for boxes and ovals only; polygons and blobs have returned above.
        return layer.hole > 0 ? outline(0) - outline(layer.hole) : outline(0);
    }

    static Painting GlyphOf(const Layer& layer, Rect at, float scale) {
        return Fonts::Glyph(layer.glyph, int(at.w * scale + 0.5f), int(at.h * scale + 0.5f));
    }
    static Painting TextOf(const Layer& layer, Rect at, float scale) {
        // The first colour is for the letters, the second for their edge, which is clear if there
        // is none.
        Color ink = layer.colors.empty() ? Color() : layer.colors[0];
        Color edge = layer.colors.size() < 2 ? Color{0, 0, 0, 0} : layer.colors[1];
        return TextLayout::Of(layer.text, at.h, 0).Paint(scale, ink, edge);
    }

    void PaintSprite(const Painting& sprite, Rect at, const Transform& where, float alpha) {
        Vec2 middle = where(at.Centre());
        // Onto whole pixels, with the middle where it belongs: nothing is mixed, and letters stay
        // sharp.
        if (where.IsUpright())
            return painting.Put(sprite, int(middle.x - float(sprite.width) / 2 + 0.5f), int(middle.y - float(sprite.height) / 2 + 0.5f),
                                alpha);
        // The sprite has its final size already, so the scale is taken out of the transform and
        // only the direction is left.
        float scale = 1 / where.Scale();
        Transform turned{where.right * scale, where.down * scale, {}};
        // Set last: with the start still at zero, turned gives the way from the sprite's corner to
        // its middle, which is then taken off.
        turned.start = middle - turned(Vec2{float(sprite.width), float(sprite.height)} * 0.5f);
        painting.Put(sprite, turned, alpha);
    }

    const std::vector<Layer>& PartOf(const std::string& name) {
        // The picture's own parts come first and so hide shared ones of the same name.
        for (const Picture* from : {&picture, &FindPicture("pictures/parts")})
            for (const Part& part : from->parts)
                if (part.name == name) return part.layers;
        throw std::runtime_error("a picture has no part " + name);
    }

    const Picture& picture;
    Painting& painting;
    Color tint;
    int depth = 0;
};

/// Nothing for what is no picture.
Painting ToPainting(SDL_Surface* read) {
    if (!read) return {};
    // ARGB8888 has the order of Painting's pixels. The constructor copies them and multiplies the
    // colours, so both surfaces can go afterwards; the one passed in is used up here.
    SDL_Surface* surface = SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_ARGB8888, 0);
    Painting painting(surface->pixels, surface->w, surface->h, surface->pitch, false);
    SDL_FreeSurface(surface);
    SDL_FreeSurface(read);
    return painting;
}

Picture Load(const std::string& key) {
    if (!StaysInside(key)) throw std::runtime_error("a picture stands in assets, not in " + key);
    Picture picture;
    const std::string file = Folders::AssetFile(key + ".json");
    // If there is a JSON file, a PNG of the same key is not looked at.
    if (std::optional<std::string> text = ReadWhole(file)) {
        FromJson(*text, picture, UnknownFieldsIn(file));
        return picture;
    }
    picture.file = ToPainting(IMG_Load(Folders::AssetFile(key + ".png").c_str()));
    if (picture.file.width == 0) throw std::runtime_error("there is no picture " + key);
    // A plain picture has one unit for each pixel.
    picture.size = {float(picture.file.width), float(picture.file.height)};
    return picture;
}

const Picture& FindPicture(std::string_view key) {
    static std::map<std::string, Picture, std::less<>> pictures;
    auto found = pictures.find(key);
    if (found != pictures.end()) return found->second;
    // The entry is made before loading: a picture that can't be read stays in the map as an empty
    // one, so its error is logged once and not at each request. References stay good, as a
    // std::map doesn't move its entries.
    Picture& picture = pictures[std::string(key)];
    try {
        picture = Load(std::string(key));
    } catch (const std::exception& error) { Log::Error("The picture {0} can't be read: {1}", key, error.what()); }
    return picture;
}

}

/// "pictures/bush#shape" is all that is solid in a picture, in white.
static constexpr std::string_view shapeOnly = "#shape";

// Both forms of a key so share one loaded picture.
static std::string_view WithoutShape(std::string_view key) {
    if (key.ends_with(shapeOnly)) key.remove_suffix(shapeOnly.size());
    return key;
}

static void KeepShape(Painting& painting) {
    constexpr int shadow = 130;
    for (std::uint32_t& pixel : painting.pixels) {
        // Alpha up to 130 becomes clear and from 215 on opaque, with a short slope between: 170
        // gives 40 * 3 = 120. That keeps soft shadows out and edges smooth.
        const std::uint32_t solid = std::uint32_t(std::clamp((int(pixel >> 24) - shadow) * 3, 0, 255));
        pixel = solid << 24 | solid << 16 | solid << 8 | solid;
    }
}

bool Pictures::IsPicture(std::string_view sprite) {
    // More than one character, none of them zero or, where char is signed, beyond ASCII. Whether
    // there is such a picture is not looked up.
    return !sprite.empty() && std::all_of(sprite.begin(), sprite.end(), [](char c) { return c > 0; }) && sprite.size() > 1;
}

// Zero by zero for a picture that couldn't be read.
Vec2 Pictures::SizeOf(std::string_view key) {
    const Picture& picture = FindPicture(WithoutShape(key));
    return {NumberAt(picture.size, 0), NumberAt(picture.size, 1)};
}

Rect Pictures::SeenPartOf(std::string_view key) {
    constexpr float lookedAt = 96;   // pixels
    constexpr std::uint32_t shadow = 60;
    static std::map<std::string, Rect, std::less<>> parts;
    if (auto found = parts.find(key); found != parts.end()) return found->second;
    const Vec2 size = SizeOf(key);
    // The longer side becomes 96 pixels, so the result is only as fine as that: 480 units give a
    // scale of 0.2 and steps of 5 units. The 1 keeps an empty picture from dividing by zero.
    const float scale = lookedAt / std::max({size.x, size.y, 1.f});
    const Painting painting = Paint(key, std::max(int(size.x * scale), 1), std::max(int(size.y * scale), 1));
    int left = painting.width, top = painting.height, right = 0, bottom = 0;
    for (int y = 0; y < painting.height; ++y)
        for (int x = 0; x < painting.width; ++x) {
            if (painting.pixels[std::size_t(y) * painting.width + x] >> 24 < shadow) continue;
            // right and bottom stand one past the last pixel, so that the differences below are
            // whole sizes.
            left = std::min(left, x), right = std::max(right, x + 1);
            top = std::min(top, y), bottom = std::max(bottom, y + 1);
        }
    Rect seen{0, 0, size.x, size.y};
    // With a scale of 0.2, columns 10 up to 50 become x = 50 and a width of 200. If nothing is
    // solid enough, the whole picture counts.
    if (left < right) seen = {float(left) / scale, float(top) / scale, float(right - left) / scale, float(bottom - top) / scale};
    return parts.emplace(key, seen).first->second;
}

Painting Pictures::Paint(std::string_view key, int width, int height) {
    const Picture& picture = FindPicture(WithoutShape(key));
    Vec2 size = SizeOf(key);
    Painting painting(width, height);
    if (size.x <= 0 || size.y <= 0) return painting;
    // The larger scale covers the whole painting, and what sticks out is cut off equally on both
    // sides: 100 by 50 in 100 by 100 is doubled and starts at x = -50.
    float scale = std::max(float(width) / size.x, float(height) / size.y);
    Vec2 start = (Vec2{float(width), float(height)} - size * scale) * 0.5f;
    if (picture.file.width > 0)
        painting.Put(picture.file.Resized(int(size.x * scale + 0.5f), int(size.y * scale + 0.5f)), int(start.x), int(start.y));
    else Log::Guarded([&] { PicturePainter(picture, painting).Paint(picture.layers, {{scale, 0}, {0, scale}, start}, 1); });
    // Comes last, since it works from the alpha of all layers together.
    if (key.ends_with(shapeOnly)) KeepShape(painting);
    return painting;
}

std::string Pictures::Rounded(std::string_view png, int side, float radius) {
    // The 1 has SDL close the reader itself. What is no image gives an empty string.
    const Painting whole = ToPainting(IMG_Load_RW(SDL_RWFromConstMem(png.data(), int(png.size())), 1));
    if (whole.width == 0) return "";
    // The shorter side fills the square and the longer one is cut at both ends: 200 by 100 for a
    // side of 50 becomes 100 by 50, put at x = -25.
    const float scale = float(side) / float(std::min(whole.width, whole.height));
    const Painting sized = whole.Resized(int(float(whole.width) * scale + 0.5f), int(float(whole.height) * scale + 0.5f));
    Painting cut(side, side), shape(side, side);
    cut.Put(sized, (side - sized.width) / 2, (side - sized.height) / 2);
    shape.Fill(Outline::Box({0, 0, float(side), float(side)}, radius), {{Color()}});
    // PNG wants colours that are not multiplied. Only the alpha is then lowered by the rounded
    // shape, so the colours at the corners stay as they are.
    std::vector<std::uint32_t> pixels = cut.Straight();
    for (std::size_t i = 0; i < pixels.size(); ++i)
        pixels[i] = (pixels[i] & 0xFFFFFF) | (pixels[i] >> 24) * (shape.pixels[i] >> 24) / 255 << 24;

    // Room for the raw pixels and some more. The writer below points into this string, so it may
    // not be resized before the file is saved.
    std::string written(pixels.size() * 4 + 4096, 0);
    SDL_RWops* file = SDL_RWFromMem(written.data(), int(written.size()));
    // The surface uses the pixels without copying them, so they have to live until it is freed.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), side, side, 32, side * 4, SDL_PIXELFORMAT_ARGB8888);
    // The 0 leaves the file open, as its position afterwards tells how many bytes were written.
    const bool isWritten = IMG_SavePNG_RW(surface, file, 0) == 0;
    written.resize(isWritten ? std::size_t(SDL_RWtell(file)) : 0);
    SDL_FreeSurface(surface);
    SDL_RWclose(file);
    return written;
}

}
