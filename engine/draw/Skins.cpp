/*
 * Reads the skins once for each folder of assets, finds them by name and paints panels from them.
 * Paint works from the back to the front: shadow, edge, lip, frame, face and gloss, while the face
 * shrinks inwards and the radius of its corners with it. Wide panels are painted narrow and
 * widened at the end.
 */
#include "engine/draw/Skins.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/record/Fields.h"
#include <map>
#include <set>

namespace velmora {

namespace {

struct SkinTable {
    std::vector<Skin> skins;
    std::map<std::string_view, const Skin*> byName;

    void Describe(Fields& f) { f(FIELDS(skins)); }
    explicit SkinTable(const std::string& assets) {
        std::string file = assets + "/skins.json";
        Log::Guarded([&] { FromJson(ReadWhole(file).value_or("{}"), *this, UnknownFields::Refused); });
        if (skins.empty()) Log::Error("There are no skins in {0}", file);
        // The map points into the skins above, so they must stay as they are once it is filled. Of
        // two rows with one name the later counts.
        for (const Skin& skin : skins) byName[skin.name] = &skin;
    }
};

Color White(float share) { return {255, 255, 255, std::uint8_t(share * 255)}; }

}

void Skin::Describe(Fields& f) {
    f(FIELDS(name, colors, edge, edgeWidth, lip, lipHeight, frame, frameWidth, gloss, light, shadow, ink, inkEdge));
}

const Skin* Skin::Find(std::string_view name) {
    static std::map<std::string, SkinTable> tables;   // by folder of assets
    // The table is read only when the folder is new to the map. Entries of a map don't move, so
    // the pointers handed out stay valid.
    const SkinTable& table = tables.try_emplace(Folders::Assets(), Folders::Assets()).first->second;
    if (auto found = table.byName.find(name); found != table.byName.end()) return found->second;
    static std::set<std::string, std::less<>> told;
    if (!name.empty() && told.emplace(name).second) Log::Error("There is no skin {0}", name);
    return nullptr;
}

Painting Skin::Paint(Vec2 size, float radius, float scale) const {
    float margin = std::ceil(Margin() * scale);
    Rect place{margin, margin, std::max(1.f, std::round(size.x * scale)), std::max(1.f, std::round(size.y * scale))};
    // Nothing changes across the middle: a narrow panel is painted and then drawn out.
    int wholeWidth = int(place.w + 2 * margin);
    // With scale 1, radius 10, a height of 60 and a shadow this is at most 10 * 2 + 4 * 24 + 8 =
    // 124: a panel of 600 is painted 124 + 48 = 172 wide and widened to 648.
    place.w = std::min(place.w, std::ceil(std::min(radius * scale, place.h / 2)) * 2 + 4 * margin + 8);
    Painting painting(int(place.w + 2 * margin), int(place.h + 2 * margin));
    radius = std::min(radius * scale, std::min(place.w, place.h) / 2);
    auto shape = [&](Rect r, float inset) { return Outline::Box(r, std::max(0.f, radius - inset)); };
    auto lowered = [](Rect r, float by) { return Rect{r.x, r.y + by, r.w, r.h}; };

    if (shadow > 0) {
        Color dark{20, 18, 60, std::uint8_t(shadow * 255)};
        painting.Fill(shape(lowered(place, 8 * scale), 0), {{dark}, Shading::Down, 9 * scale});
        painting.Fill(shape(lowered(place, 3 * scale), 0), {{dark}, Shading::Down, 2 * scale});
    }
    float line = edge.a == 0 ? 0 : std::max(1.f, edgeWidth * scale);
    Rect face = place.Grown(-line);
    bool isSheer = !colors.empty() && colors[0].a < 255;
    // Under a sheer face the edge is only a ring, or it would shine through. The first colour
    // alone decides.
    if (line > 0) painting.Fill(isSheer ? shape(place, 0) - shape(face, line) : shape(place, 0), {{edge}});
    if (lip.a > 0) {
        painting.Fill(shape(face, line), {{lip}});
        // The face gives up its lowest part, at most 14 percent of its height, and there the lip
        // shows: a face 50 high with a lip of 10 gives up 7.
        face.h -= std::min(lipHeight * scale, face.h * 0.14f);
    }
    auto paintFront = [&](const std::vector<Color>& shades) {
        Outline front = shape(face, line);
        painting.Fill(front, {shades});
        if (light <= 0) return;
        float thick = std::max(1.f, 2.5f * scale);
        // A shape minus itself moved down leaves a thin strip along its top; moved up, one along
        // its bottom.
        painting.Fill(front - shape(lowered(face, thick), line), {{White(light), White(light * 0.4f)}});
        painting.Fill(front - shape(lowered(face, -thick), line), {{Color{60, 20, 60, std::uint8_t(light * 45)}}});
    };
    if (!frame.empty()) {
        paintFront(frame);
        float band = frameWidth * scale;
        face = face.Grown(-band);
        line += band;
        painting.Fill(shape(face.Grown(1.5f * scale), line - 1.5f * scale), {{edge}});
    }
    paintFront(colors);
    if (gloss > 0) {
        float inset = std::min(5 * scale, face.h * 0.1f);
        Rect inner = face.Grown(-inset);
        Outline shine = shape(inner, line + inset).Above(inner.y + std::min(face.h * 0.42f, 60 * scale));
        painting.Fill(shine, {{White(gloss), White(gloss * 0.25f)}});
    }
    return painting.width < wholeWidth ? painting.Widened(wholeWidth) : painting;
}

}
