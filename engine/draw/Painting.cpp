/*
 * Fills outlines with colours and lays pixel pictures over each other, on 32-bit pixels whose
 * colours are multiplied by their alpha. Painting::Fill takes an Outline through three steps:
 * Coverage turns the closed lines into a share from 0 to 1 for each pixel of a window, Shades
 * gives the colour for each place, and Over lays it on what is there. The direction of a line
 * decides whether it fills or cuts out, so whatever makes or changes an Outline has to keep to it.
 * Resizing, widening and Straight make new pictures and leave their source as it is.
 */
#include "engine/draw/Painting.h"
#include "engine/draw/Way.h"
#include <algorithm>

namespace velmora {

namespace {

using Pixel = std::uint32_t;

/// All four parts of a pixel times a share of 256, rounded: so what covers an opaque pixel leaves it opaque.
Pixel Times(Pixel pixel, Pixel share) {
    // Two parts share one multiplication, each in 16 bits of its own: alpha and green here, red
    // and blue below. 0x800080 adds a half to both. At most 255 * 256 + 128 = 65408 comes out, so
    // nothing runs into the neighbour; a share above 256 would break that.
    Pixel odd = ((pixel >> 8 & 0xff00ff) * share + 0x800080) & 0xff00ff00;
    return odd | (((pixel & 0xff00ff) * share + 0x800080) >> 8 & 0xff00ff);
}

/// One and the other, of which there is this share in 256.
Pixel Mixed(Pixel one, Pixel other, Pixel share) {
    // The two weights add up to 256, so the sums keep within 16 bits as in Times, and a pixel
    // mixed with itself stays the same.
    Pixel odd = ((one >> 8 & 0xff00ff) * (256 - share) + (other >> 8 & 0xff00ff) * share + 0x800080) & 0xff00ff00;
    return odd | (((one & 0xff00ff) * (256 - share) + (other & 0xff00ff) * share + 0x800080) >> 8 & 0xff00ff);
}

// The last term makes 256 out of 255: an opaque pixel leaves 256 - 255 - 1 = 0 of what is below, a
// clear one all 256. The sum is not checked, so no colour may be greater than its alpha, or it
// could run over into the next part.
Pixel Over(Pixel above, Pixel below) { return above + Times(below, 256 - (above >> 24) - (above >> 31)); }

// Rounds to the nearest: 200 at alpha 128 becomes (25600 + 127) / 255 = 100. No colour comes out
// above its alpha, which Over relies on.
Pixel Multiplied(Color color) {
    auto part = [&](int value) { return Pixel(value * color.a + 127) / 255; };
    return Pixel(color.a) << 24 | part(color.r) << 16 | part(color.g) << 8 | part(color.b);
}

/// The colours one after the other, in so many steps.
std::vector<Pixel> Ramp(const std::vector<Color>& colors, int steps) {
    // There has to be at least one colour, or colors.size() - 1 wraps around; Fill turns back
    // before that.
    std::vector<Pixel> ramp(std::size_t(std::max(steps, 1)));
    for (std::size_t i = 0; i < ramp.size(); ++i) {
        // With three colours and five steps, step 1 stands at 1 / 4 * 2 = 0.5, halfway between the
        // first two. The last step stands on the last colour, where right is held back to the same
        // one.
        float at = ramp.size() > 1 ? float(i) / float(ramp.size() - 1) * float(colors.size() - 1) : 0;
        std::size_t left = std::min(std::size_t(at), colors.size() - 1), right = std::min(left + 1, colors.size() - 1);
        float share = at - float(left);
        auto mix = [&](std::uint8_t a, std::uint8_t b) { return std::uint8_t(float(a) + (float(b) - float(a)) * share + 0.5f); };
        Color a = colors[left], b = colors[right];
        // Mixed while the colours are whole and multiplied only then, so a clear colour still
        // lends its hue to the steps beside it.
        ramp[i] = Multiplied({mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), mix(a.a, b.a)});
    }
    return ramp;
}

}

/// How much of each pixel in a window lies inside an outline.
class Coverage {
public:
    // AddPiece can write at width and width + 1, hence two spare columns. The spans begin inside
    // out, from width to 0, so that AddEdge can widen them with min and max.
    Coverage(int left, int top, int width, int height)
        : left(left),
          top(top),
          width(width),
          height(height),
          stride(width + 2),
          area(std::size_t(stride) * height),
          spans(std::size_t(height), Span{width, 0}) {}

    // The last point is joined to the first. All lines must be in before Sum, which replaces the
    // changes by shares.
    void Add(const std::vector<Vec2>& line) {
        for (std::size_t i = 0; i < line.size(); ++i) AddEdge(line[i], line[(i + 1) % line.size()]);
    }

    /// From the changes at the edges to the share of each pixel.
    void Sum() {
        for (int y = 0; y < height; ++y) {
            float sum = 0;
            float* row = Row(y);
            for (int x = spans[std::size_t(y)].first; x < spans[std::size_t(y)].end; ++x) {
                sum += row[x];
                // Clamping lets parts that overlap count once, and makes nothing of a hole that
                // reaches outside its shape, where the sum is -1.
                row[x] = std::clamp(sum, 0.f, 1.f);
            }
        }
    }

    /// Three box filters are as good as a bell.
    void Blur(float blur) {
        // A blur of 8 gives a reach of 4: each box is 9 pixels wide, and three passes carry an
        // edge 12 pixels outwards, within the margin of 14.8 that Fill leaves for it.
        int reach = std::max(1, int(blur / 2 + 0.5f));
        std::vector<float> line(std::size_t(std::max(width, height)));
        std::vector<float> sums(std::size_t(width), 0.f);
        for (int pass = 0; pass < 3; ++pass) {
            for (int y = 0; y < height; ++y) BlurRow(Row(y), line, reach);
            BlurColumns(reach, sums);
        }
        // The cover has spread beyond the edges' own spans, so whole rows have to be drawn now.
        std::fill(spans.begin(), spans.end(), Span{0, width});
    }

    /// The part of a row where there is anything.
    struct Span {
        int first, end;
    };
    Span SpanOf(int y) const { return spans[std::size_t(y)]; }
    float* Row(int y) { return &area[std::size_t(y) * stride]; }
    const int left, top, width, height;

private:
    void AddEdge(Vec2 a, Vec2 b) {
        a = a - Vec2{float(left), float(top)};
        b = b - Vec2{float(left), float(top)};
        // A level edge changes no cover, and the slope would divide by zero.
        if (a.y == b.y) return;
        float way = 1;
        // Each edge is walked downwards, and way remembers how it came: one going down adds what
        // lies right of it, one going up takes it away.
        if (a.y > b.y) std::swap(a, b), way = -1;
        // An edge that starts above the window is picked up where it enters the top row.
        float slope = (b.x - a.x) / (b.y - a.y), x = a.y < 0 ? a.x - a.y * slope : a.x;
        for (int y = std::max(0, int(a.y)), end = std::min(height, int(std::ceil(b.y))); y < end; ++y) {
            // high is how much of this row the edge passes: one from 2.25 down to 5 has 0.75 in
            // row 2 and 1 in the rows after.
            float high = std::min(float(y + 1), b.y) - std::max(float(y), a.y), next = x + slope * high;
            // An edge left of the window still covers all that is right of it, so it is pushed
            // onto column 0; one past the right border ends up in the spare columns.
            float from = std::clamp(std::min(x, next), 0.f, float(width)), to = std::clamp(std::max(x, next), 0.f, float(width));
            AddPiece(Row(y), from, to, high * way);
            Span& span = spans[std::size_t(y)];
            span = {std::min(span.first, int(from)), std::max(span.end, std::min(width, int(to) + 1))};
            x = next;
        }
    }

    /// An edge's piece within one row changes the pixels that it crosses by what lies right of it.
    static void AddPiece(float* row, float from, float to, float change) {
        int first = int(from), last = int(std::ceil(to));
        if (last <= first + 1) {
            // An upright edge at 3.25 gives right = 0.25: pixel 3 gets 0.75 of the change and
            // pixel 4 the other 0.25, so that the running sum is complete from pixel 4 on.
            float right = (from + to) / 2 - float(first);
            row[first] += change * (1 - right);
            row[first + 1] += change * right;
            return;
        }
        float before = 0, steep = 1 / (to - from);
        for (int x = first; x < last; ++x) {
            float start = std::max(from, float(x)), end = std::min(to, float(x + 1));
            // passed is the share of the piece within this pixel, counted from its middle to the
            // pixel's right border; what ran through earlier pixels counts in full. A piece from 0
            // to 2 gives inside = 0.25, then 0.75, so the changes are 0.25, 0.5 and, after the
            // loop, 0.25.
            float passed = (end - start) * steep, inside = passed * (float(x + 1) - (start + end) / 2) + (start - from) * steep;
            row[x] += change * (inside - before);
            before = inside;
        }
        row[last] += change * (1 - before);
    }

    void BlurRow(float* row, std::vector<float>& line, int reach) {
        // The row is overwritten while its old values are still to be taken off the sum, so they
        // are read from a copy.
        std::copy(row, row + width, line.begin());
        float sum = 0, share = 1 / float(2 * reach + 1);
        for (int x = 0; x < std::min(reach, width); ++x) sum += line[std::size_t(x)];
        for (int x = 0; x < width; ++x) {
            // The sum slides along, one pixel in and one out, so a wide blur costs no more than a
            // narrow one. What lies beyond the ends counts as empty.
            if (x + reach < width) sum += line[std::size_t(x + reach)];
            if (x - reach > 0) sum -= line[std::size_t(x - reach - 1)];
            // Adding and taking away floats can leave a trace below zero.
            row[x] = std::max(0.f, sum * share);
        }
    }

    // The same sliding box downwards, with one sum for each column, so that memory is still read
    // row by row.
    void BlurColumns(int reach, std::vector<float>& sums) {
        std::vector<float> before = area;
        float share = 1 / float(2 * reach + 1);
        std::fill(sums.begin(), sums.end(), 0.f);
        auto add = [&](int y, float sign) {
            if (y < 0 || y >= height) return;
            const float* row = &before[std::size_t(y) * stride];
            for (int x = 0; x < width; ++x) sums[std::size_t(x)] += row[x] * sign;
        };
        // Row 0 needs the rows from 0 to reach; the last of them comes in with the first turn of
        // the loop below.
        for (int y = 0; y < reach; ++y) add(y, 1);
        for (int y = 0; y < height; ++y) {
            add(y + reach, 1);
            add(y - reach - 1, -1);
            float* row = Row(y);
            for (int x = 0; x < width; ++x) row[x] = std::max(0.f, sums[std::size_t(x)] * share);
        }
    }

    int stride;
    std::vector<float> area;
    std::vector<Span> spans;
};

/// Which colour a shape has where.
class Shades {
public:
    Shades(const Paint& paint, Rect bounds) : shading(paint.shading), bounds(bounds) {
        float reach = shading == Shading::Down ? bounds.h : shading == Shading::Across ? bounds.w : std::max(bounds.w, bounds.h);
        // About one step for each pixel along the way is enough. A single colour makes a ramp of
        // one step, and last = 0 then tells Blend that no distance matters.
        ramp = Ramp(paint.colors, paint.colors.size() > 1 ? std::clamp(int(reach), 2, 2048) : 1);
        last = float(ramp.size() - 1);
    }

    /// A row of pixels from a place on, each by its share.
    void Blend(Pixel* row, const float* shares, int count, Vec2 start) const {
        float down = (start.y - bounds.y) / bounds.h, left = (start.x - bounds.x) / bounds.w, step = 1 / bounds.w;
        if (shading == Shading::Down || last == 0) return BlendRow(row, shares, count, [color = At(down)](int) { return color; });
        if (shading == Shading::Across) return BlendRow(row, shares, count, [&](int x) { return At(left + float(x) * step); });
        // Outwards counts from -1 to 1 around the middle, so the ramp ends on the oval that
        // touches all four sides. The corners of a box lie further out, and At holds them to the
        // last colour.
        float high = (down * 2 - 1) * (down * 2 - 1);
        BlendRow(row, shares, count, [&](int x) {
            float wide = (left + float(x) * step) * 2 - 1;
            return At(std::sqrt(wide * wide + high));
        });
    }

private:
    Pixel At(float share) const { return ramp[std::size_t(int(std::clamp(share, 0.f, 1.f) * last + 0.5f))]; }
    template <class ColorAt> static void BlendRow(Pixel* row, const float* shares, int count, ColorAt&& colorAt) {
        for (int x = 0; x < count; ++x) {
            int share = int(shares[x] * 256 + 0.5f);
            if (share == 0) continue;
            Pixel color = colorAt(x);
            row[x] = Over(share == 256 ? color : Times(color, Pixel(share)), row[x]);
        }
    }

    Shading shading;
    Rect bounds;
    std::vector<Pixel> ramp;
    float last;
};

namespace {

// Twice the area, above zero if the line runs clockwise on the screen, where y grows downwards.
float SignedArea(const std::vector<Vec2>& line) {
    float area = 0;
    for (std::size_t i = 0; i < line.size(); ++i) {
        Vec2 a = line[i], b = line[(i + 1) % line.size()];
        area += a.x * b.y - b.x * a.y;
    }
    return area;
}

/// Which pixels make up one of the result, and by how much.
struct PixelMix {
    // Can be below 0, and the shares can reach past the last pixel; Resized holds both to the
    // border.
    int first;
    std::vector<float> shares;
};

std::vector<PixelMix> Mixes(int from, int to) {
    // Shrinking widens the curve so that no pixel is passed over. From 200 to 100, wide is 2 and
    // the first centre 0.5, so pixels -3 to 4 are mixed.
    float step = float(from) / float(to), wide = std::max(1.f, step);
    std::vector<PixelMix> mixes(std::size_t(to), PixelMix{});
    for (int i = 0; i < to; ++i) {
        float centre = (float(i) + 0.5f) * step - 0.5f, sum = 0;
        PixelMix& mix = mixes[std::size_t(i)];
        mix.first = int(std::ceil(centre - 2 * wide));
        for (int at = mix.first; float(at) <= centre + 2 * wide; ++at) {
            float d = std::abs((float(at) - centre) / wide);
            // The Catmull-Rom curve: 1 in the middle, 0 at a distance of one and from two on, a
            // little below zero in between, which keeps edges crisp.
            float share = d < 1 ? 1 + d * d * (1.5f * d - 2.5f) : d < 2 ? 2 + d * (-4 + d * (2.5f - 0.5f * d)) : 0;
            mix.shares.push_back(share);
            sum += share;
        }
        // The shares add up only roughly to 1; this keeps an even area in its own colour.
        for (float& share : mix.shares) share /= sum;
    }
    return mixes;
}

}

Outline Outline::Box(Rect place, float radius) {
    float across = std::min(radius, place.w / 2), along = std::min(radius, place.h / 2);
    // A huge radius, as Oval gives, keeps half the width and half the height apart and so makes an
    // oval; with others the corners are parts of a circle.
    if (radius < 1e5f) across = along = std::min(across, along);
    // Larger corners get more points: a radius of 16 takes 4 * 2.5 = 10 steps, so 11 points.
    int steps = across < 0.3f ? 0 : int(std::clamp(std::sqrt(std::max(across, along)) * 2.5f, 3.f, 48.f));
    std::vector<Vec2> points;
    for (int corner = 0; corner < 4; ++corner) {
        Vec2 middle{corner == 1 || corner == 2 ? place.x + place.w - across : place.x + across,
                    corner >= 2 ? place.y + place.h - along : place.y + along};
        for (int i = 0; i <= steps; ++i) {
            // The first corner is the top left one, from 180 to 270 degrees: with y downwards,
            // from the left side to the top. The others follow clockwise.
            float angle = (float(corner) + (steps ? float(i) / float(steps) : 0) + 2) * 1.57079633f;
            points.push_back(middle + (steps ? Vec2{std::cos(angle) * across, std::sin(angle) * along} : Vec2{}));
        }
    }
    return Polygon(std::move(points));
}

Outline Outline::Polygon(std::vector<Vec2> points) {
    Outline outline;
    // AddEdge adds what lies right of an edge going down, so the left side of a filled line has to
    // go down. The other way round its sum would be -1, clamped to nothing.
    if (SignedArea(points) > 0) std::reverse(points.begin(), points.end());
    outline.lines.push_back(std::move(points));
    return outline;
}

Outline Outline::Blob(const std::vector<Vec2>& points) {
    std::vector<Vec2> curve;
    std::size_t n = points.size();
    for (std::size_t i = 0; i < n; ++i) {
        Vec2 a = points[(i + n - 1) % n], b = points[i], c = points[(i + 1) % n], d = points[(i + 2) % n];
        // Stops at 11 / 12, since the next piece begins where this one ends.
        for (int step = 0; step < 12; ++step) curve.push_back(Way::Between(a, b, c, d, float(step) / 12));
    }
    return Polygon(std::move(curve));
}

Outline Outline::Band(const std::vector<Vec2>& line, float width) {
    std::vector<Vec2> around(line.size() * 2);
    for (std::size_t i = 0; i < line.size(); ++i) {
        // The direction at a point goes from the one before to the one after; at both ends the
        // point itself stands in for the missing one.
        const Vec2 way = line[std::min(i + 1, line.size() - 1)] - line[i > 0 ? i - 1 : 0];
        const Vec2 aside = Vec2{-way.y, way.x} * (width / 2 / std::max(std::hypot(way.x, way.y), 0.001f));
        around[i] = line[i] + aside;
        // The second side is filled in from the back, so that the line runs there and back again:
        // of three points, the first gives places 0 and 5.
        around[around.size() - 1 - i] = line[i] - aside;
    }
    return Polygon(std::move(around));
}

Outline Outline::operator-(const Outline& hole) const {
    Outline rest = *this;
    for (std::vector<Vec2> line : hole.lines) {
        // Turned around, the hole takes away what the shape adds, 1 - 1 = 0. It needs lines that
        // fill, as Polygon leaves them.
        std::reverse(line.begin(), line.end());
        rest.lines.push_back(std::move(line));
    }
    return rest;
}

Outline Outline::Above(float bottom) const {
    Outline upper = *this;
    // Lower points are pressed onto that height, and AddEdge passes over the level edges between
    // them.
    for (std::vector<Vec2>& line : upper.lines)
        for (Vec2& point : line) point.y = std::min(point.y, bottom);
    return upper;
}

Outline Outline::Moved(const Transform& where) const {
    Outline moved = *this;
    // A mirror turns every direction around, so all lines, holes too, are turned back; otherwise
    // the shape would vanish.
    bool isMirrored = where.right.x * where.down.y < where.right.y * where.down.x;
    for (std::vector<Vec2>& line : moved.lines) {
        for (Vec2& point : line) point = where(point);
        if (isMirrored) std::reverse(line.begin(), line.end());
    }
    return moved;
}

Rect Outline::Bounds() const {
    float left = 1e9f, top = 1e9f, right = -1e9f, bottom = -1e9f;
    for (const std::vector<Vec2>& line : lines)
        for (Vec2 point : line) {
            left = std::min(left, point.x), right = std::max(right, point.x);
            top = std::min(top, point.y), bottom = std::max(bottom, point.y);
        }
    return {left, top, right - left, bottom - top};
}

Painting::Painting(const void* argb, int width, int height, int rowBytes, bool isMultiplied) : Painting(width, height) {
    for (int y = 0; y < height; ++y) {
        // Rows can have padding at their end, so steps go by rowBytes; the padding is left behind.
        auto* row = reinterpret_cast<const Pixel*>(static_cast<const char*>(argb) + std::ptrdiff_t(y) * rowBytes);
        std::copy(row, row + width, pixels.begin() + std::ptrdiff_t(y) * width);
    }
    if (isMultiplied) return;
    for (Pixel& p : pixels) p = Multiplied({std::uint8_t(p >> 16), std::uint8_t(p >> 8), std::uint8_t(p), std::uint8_t(p >> 24)});
}

void Painting::Blend(Coverage& coverage, const Shades& shades) {
    for (int y = std::max(0, coverage.top); y < std::min(height, coverage.top + coverage.height); ++y) {
        auto [start, end] = coverage.SpanOf(y - coverage.top);
        // The window can stick out of the painting. A row without an edge gives a count below
        // zero, and nothing is drawn.
        int first = std::max(0, coverage.left + start), count = std::min(width, coverage.left + end) - first;
        Vec2 place{float(first) + 0.5f, float(y) + 0.5f};
        shades.Blend(&pixels[std::size_t(y) * width + first], coverage.Row(y - coverage.top) + first - coverage.left, count, place);
    }
}

void Painting::Fill(const Outline& outline, const Paint& paint) {
    Rect bounds = outline.Bounds();
    float margin = paint.blur > 0 ? paint.blur * 1.6f + 2 : 0;
    // The painting is grown too, since a blurred shape just outside still smears into it.
    Rect seen = bounds.Grown(margin).Within(Rect{0, 0, float(width), float(height)}.Grown(margin));
    if (seen.w <= 0 || seen.h <= 0 || paint.colors.empty()) return;
    int left = int(std::floor(seen.x)), wide = int(std::ceil(seen.x + seen.w)) - left;
    int top = int(std::floor(seen.y)), bottom = int(std::ceil(seen.y + seen.h));
    // A few rows at a time stay in the processor's cache; a blur needs all at once.
    int rows = paint.blur > 0 ? bottom - top : std::max(8, 32768 / std::max(1, wide));
    // Made once from the bounds of the whole outline, so that the colours run on from one group of
    // rows to the next.
    Shades shades(paint, bounds);
    for (; top < bottom; top += rows) {
        Coverage coverage(left, top, wide, std::min(rows, bottom - top));
        for (const std::vector<Vec2>& line : outline.lines) coverage.Add(line);
        coverage.Sum();
        if (paint.blur > 0) coverage.Blur(paint.blur);
        Blend(coverage, shades);
    }
}

void Painting::Put(const Painting& other, int x, int y, float alpha) {
    // alpha goes from 0 to 1; 1 becomes 256, with which Times changes nothing.
    Pixel share = Pixel(alpha * 256 + 0.5f);
    for (int row = std::max(0, -y); row < std::min(other.height, height - y); ++row)
        for (int column = std::max(0, -x); column < std::min(other.width, width - x); ++column) {
            Pixel& below = pixels[std::size_t(y + row) * width + (x + column)];
            below = Over(Times(other.pixels[std::size_t(row) * other.width + column], share), below);
        }
}

void Painting::Put(const Painting& other, const Transform& where, float alpha) {
    Pixel share = Pixel(alpha * 256 + 0.5f);
    Rect seen = where.Bounds({0, 0, float(other.width), float(other.height)}).Grown(1).Within({0, 0, float(width), float(height)});
    auto pixel = [&](int x, int y) {
        return x < 0 || y < 0 || x >= other.width || y >= other.height ? 0 : other.pixels[std::size_t(y) * other.width + x];
    };
    for (int y = int(seen.y); y < int(seen.y + seen.h); ++y)
        for (int x = int(seen.x); x < int(seen.x + seen.w); ++x) {
            // Going back from each pixel here to the other picture leaves no gaps, however it is
            // turned. Pixels have their middle at a half: 3.5 becomes 3, which is pixel 3 alone.
            Vec2 from = where.Back({float(x) + 0.5f, float(y) + 0.5f}) - Vec2{0.5f, 0.5f};
            int left = int(std::floor(from.x)), top = int(std::floor(from.y));
            // At -1 the right or lower neighbours are still inside; mixed with clear pixels they
            // give a smooth border.
            if (left < -1 || top < -1 || left >= other.width || top >= other.height) continue;
            Pixel right = Pixel((from.x - float(left)) * 256), down = Pixel((from.y - float(top)) * 256);
            Pixel high = Mixed(pixel(left, top), pixel(left + 1, top), right);
            Pixel low = Mixed(pixel(left, top + 1), pixel(left + 1, top + 1), right);
            Pixel& below = pixels[std::size_t(y) * width + x];
            below = Over(Times(Mixed(high, low, down), share), below);
        }
}

Painting Painting::Widened(int newWidth) const {
    Painting wide(newWidth, height);
    for (int y = 0; y < height; ++y) {
        const Pixel* from = &pixels[std::size_t(y) * width];
        Pixel* to = &wide.pixels[std::size_t(y) * newWidth];
        std::copy(from, from + width / 2, to);
        // newWidth must not be below width. From 9 to 20, columns 0 to 3 stay, column 4 fills
        // places 4 to 14, and columns 4 to 8 end at 19.
        std::fill(to + width / 2, to + newWidth - width + width / 2, from[width / 2]);
        std::copy(from + width / 2, from + width, to + newWidth - width + width / 2);
    }
    return wide;
}

Painting Painting::Resized(int newWidth, int newHeight) const {
    // First across, then down, which takes far fewer steps than both at once. Floats hold what is
    // below 0 or above 255 in between.
    std::vector<float> narrow(std::size_t(newWidth) * height * 4);
    std::vector<PixelMix> across = Mixes(width, newWidth), along = Mixes(height, newHeight);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < newWidth; ++x) {
            float* sum = &narrow[(std::size_t(y) * newWidth + x) * 4];
            const PixelMix& mix = across[std::size_t(x)];
            for (std::size_t i = 0; i < mix.shares.size(); ++i) {
                Pixel p = pixels[std::size_t(y) * width + std::clamp(mix.first + int(i), 0, width - 1)];
                for (int part = 0; part < 4; ++part) sum[part] += float(p >> (8 * part) & 255) * mix.shares[i];
            }
        }
    Painting result(newWidth, newHeight);
    for (int y = 0; y < newHeight; ++y)
        for (int x = 0; x < newWidth; ++x) {
            float sum[4]{};
            const PixelMix& mix = along[std::size_t(y)];
            for (std::size_t i = 0; i < mix.shares.size(); ++i) {
                const float* from = &narrow[(std::size_t(std::clamp(mix.first + int(i), 0, height - 1)) * newWidth + x) * 4];
                for (int part = 0; part < 4; ++part) sum[part] += from[part] * mix.shares[i];
            }
            float alpha = std::clamp(sum[3], 0.f, 255.f);
            Pixel p = Pixel(alpha + 0.5f) << 24;
            // Shares below zero can overshoot, so colours are held to their alpha again, as Over
            // needs it.
            for (int part = 0; part < 3; ++part) p |= Pixel(std::clamp(sum[part], 0.f, alpha) + 0.5f) << (8 * part);
            result.pixels[std::size_t(y) * newWidth + x] = p;
        }
    return result;
}

std::vector<std::uint32_t> Painting::Straight() const {
    // Colours are read from pixels and written to the copy, so a borrowed one does not wander on
    // to further pixels.
    std::vector<Pixel> straight = pixels;
    for (std::size_t i = 0; i < pixels.size(); ++i) {
        Pixel pixel = pixels[i], alpha = pixel >> 24;
        if (alpha == 255) continue;
        // Filters look at clear pixels too: they take the colour of the shape that they touch.
        for (std::size_t next : {i - 1, i + 1, i - std::size_t(width), i + std::size_t(width)})
            if (alpha == 0 && next < pixels.size()) pixel = pixels[next], alpha = pixel >> 24;
        if (alpha == 0) continue;
        // 64 at alpha 128 becomes (16320 + 64) / 128 = 128. For a clear pixel, alpha is the
        // neighbour's here, while its own 0 is kept below.
        auto part = [&](int shift) { return std::min<Pixel>(255, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha) << shift; };
        straight[i] = (pixels[i] & 0xff000000) | part(16) | part(8) | part(0);
    }
    return straight;
}

// True for a painting without pixels as well.
bool Painting::IsOpaque() const {
    return std::all_of(pixels.begin(), pixels.end(), [](Pixel pixel) { return pixel >> 24 == 255; });
}

}
