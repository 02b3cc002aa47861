#include "expedition/scene/IslandGround.h"
#include "engine/Format.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Pictures.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "expedition/scene/IslandPlaces.h"
#include <algorithm>
#include <cmath>
#include <numbers>
#include <set>

namespace velmora {

template struct Components<IslandGround>;

static constexpr int whole = 15;   // all four cells have that soil
static constexpr double foamBreath = 4;

void IslandGround::Describe(Fields& f) { f(FIELDS(soils, common, path, bridges)); }

/// Small waves wherever the land is not near.
void IslandGround::Ripple(const IslandMap& map) {
    const Cell size = map.Size();
    for (int y = -3; y < size.y + 3; ++y)
        for (int x = -4; x < size.x + 4; ++x) {
            bool isNear = false;
            for (int dy = -1; dy <= 1; ++dy)
                for (int dx = -1; dx <= 1; ++dx) isNear |= map.ZoneAt({x + dx, y + dy}) != ' ';
            if (isNear || IslandPlaces::ChanceAt({x, y}, 6) % 5 > 0) continue;
            const Vec2 corner = IslandPlaces::CornerOf({x, y});
            waves.push_back(
                {corner.x + float(IslandPlaces::ChanceAt({x, y}, 7) % 60), corner.y + float(IslandPlaces::ChanceAt({x, y}, 8) % 80)});
        }
}

void IslandGround::Show(const IslandMap& map) {
    pieces.clear();
    land.clear();
    waves.clear();
    Ripple(map);
    const auto isLand = [&](Cell cell) {
        const Thing* thing = map.At(cell);
        return map.ZoneAt(cell) != ' ' && !(thing && std::ranges::count(bridges, thing->key));
    };
    const Cell size = map.Size();
    for (int y = 0; y < size.y; ++y)
        for (int x = 0; x < size.x; ++x) {
            const Cell cell{x, y};
            if (!isLand(cell)) continue;
            const std::string* own = soils.Find(std::string(1, map.ZoneAt(cell)));
            land[cell] = std::ranges::all_of(Beside(cell), isLand) ? (own ? *own : common) : "sand";
        }
    for (const char* shore : {"sea", "foam", "sand"}) Lay(shore, map, isLand);
    std::set<std::string> grown;
    for (const auto& [cell, soil] : land) grown.insert(soil);
    grown.erase("sand");
    for (const std::string soil : {"grass", "heath", "garden", "earth", "rock"})
        if (grown.contains(soil)) Lay(soil, map, [&](Cell cell) { return SoilAt(cell) == soil; });
    const std::set<Cell> trodden(path.begin(), path.end());
    Lay("path", map, [&](Cell cell) { return trodden.contains(cell) && SoilAt(cell) != "sand"; });
    Decorate(map);
}

std::string IslandGround::SoilAt(Cell cell) const {
    const auto found = land.find(cell);
    return found == land.end() ? "" : found->second;
}

/// What lies under a whole piece is not seen, and left out.
template <class Has> void IslandGround::Lay(const std::string& soil, const IslandMap& map, Has has) {
    const Cell size = map.Size();
    for (int y = 0; y <= size.y; ++y)
        for (int x = 0; x <= size.x; ++x) {
            const int shape = has({x - 1, y - 1}) + 2 * has({x, y - 1}) + 4 * has({x - 1, y}) + 8 * has({x, y});
            if (shape == 0 || (shape == whole && (soil == "sea" || soil == "foam"))) continue;
            std::string picture = Format("pictures/island/ground/{0}-{1}", soil, shape);
            const unsigned look = IslandPlaces::ChanceAt({x, y}, 1) % 6;
            if (shape == whole && look > 0) picture += char('a' + look - 1);
            const Vec2 corner = IslandPlaces::CornerOf({x, y});
            const Rect place{corner.x - 89, corner.y - 69, 178, 148};
            if (shape == whole) std::erase_if(pieces, [&](const Piece& below) { return below.place == place; });
            pieces.push_back({place, picture, soil == "foam"});
        }
}

/// Six of ten free cells have something small, not quite in their middle.
void IslandGround::Decorate(const IslandMap& map) {
    const std::set<Cell> trodden(path.begin(), path.end());
    for (const auto& [cell, soil] : land) {
        if (map.At(cell) || (trodden.contains(cell) && soil != "sand") || IslandPlaces::ChanceAt(cell, 2) % 10 >= 6) continue;
        const std::string kind = soil == "heath" || soil == "garden" ? "grass" : soil;
        const unsigned looks = kind == "grass" ? 6 : kind == "sand" ? 4 : 2;
        const std::string picture = Format("pictures/island/ground/{0}-deco-{1}", kind, IslandPlaces::ChanceAt(cell, 3) % looks + 1);
        const Vec2 size = Pictures::SizeOf(picture), foot = IslandPlaces::FootOf(cell);
        const Vec2 moved{float(IslandPlaces::ChanceAt(cell, 4) % 50) - 25, float(IslandPlaces::ChanceAt(cell, 5) % 36) - 26};
        pieces.push_back({{foot.x + moved.x - size.x / 2, foot.y + moved.y + 24 - size.y, size.x, size.y}, picture});
    }
}

void IslandGround::Click() {
    const Vec2 at = Layout::ToScreen(*node).Back(pressedAt) - Vec2{node->rect.x, node->rect.y};
    OnTapped(IslandPlaces::CellAt(at));
}

void IslandGround::OnDraw(Canvas& canvas) {
    const double now = Clock::RealNow();
    const float breath = 0.75f + 0.25f * std::sin(float(std::fmod(now, foamBreath) / foamBreath) * 2 * std::numbers::pi_v<float>);
    for (const Vec2 wave : waves) {
        const float age = float(std::fmod(now / 7 + wave.x * 0.013, 1));   // it comes, drifts a little and goes
        const auto alpha = std::uint8_t(255 * std::min(1.f, std::sin(age * std::numbers::pi_v<float>) * 1.6f));
        canvas.Sprite({node->rect.x + wave.x + age * 40, node->rect.y + wave.y, 120, 40}, "pictures/island/ground/wave",
                      {255, 255, 255, alpha});
    }
    const Color foam{255, 255, 255, std::uint8_t(255 * breath)};
    for (const Piece& piece : pieces) {
        const Rect place{node->rect.x + piece.place.x, node->rect.y + piece.place.y, piece.place.w, piece.place.h};
        canvas.Sprite(place, piece.picture, piece.isFoam ? foam : Color());
    }
}

}
