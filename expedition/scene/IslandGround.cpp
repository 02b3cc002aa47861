/*
 * Builds the island's ground as a list of pictures and draws it over drifting waves. Show first
 * gives each land cell a soil, then lays one soil after another from the lowest up, since later
 * pieces are drawn over earlier ones; decorations and railway tracks come last. The pieces of the
 * former state fade out over the new ones. A press and a click on the ground become the cell that
 * was tapped.
 */
#include "expedition/scene/IslandGround.h"
#include "engine/Format.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Pictures.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "expedition/Island.h"
#include "expedition/scene/IslandPictureFiles.h"
#include "expedition/scene/IslandPlaces.h"
#include <algorithm>
#include <cmath>
#include <numbers>
#include <set>

namespace velmora {

template struct Components<IslandGround>;

static constexpr int whole = 15;   // all four cells have that soil
static constexpr double foamBreath = 4;
static constexpr float changeTime = 2;

void IslandGround::Describe(Fields& f) { f(FIELDS(sea, shore, common, soils, under, grown, isShoreNarrow, flood, line, joins, path)); }

/// Small waves wherever the land is not near.
void IslandGround::Ripple(const IslandMap& map) {
    const Cell size = map.Size();
    // The loop goes three rows and four columns past the map, so that the sea around it has waves
    // too; ZoneAt must therefore bear cells outside the map.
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

void IslandGround::Show(const Island& island) {
    // Without a flood each cell counts as open, so a zone that opens would only give the same
    // pieces again.
    if (flood.empty() && !pieces.empty()) return;   // clouds change nothing on the ground
    const IslandMap& map = island.map;
    before = std::exchange(pieces, {});
    changedAt = Clock::RealNow();
    land.clear();
    if (waves.empty()) Ripple(map);
    const auto isOpen = [&](Cell cell) { return flood.empty() || island.Status(map.ZoneAt(cell)) == MapObjectStatusEnum::Open; };
    const auto isPart = [&](Cell cell) { return map.ZoneAt(cell) != ' '; };
    // An empty entry in `under` makes the cell water, while a missing one leaves it land, so null
    // and empty are told apart.
    const auto isLand = [&](Cell cell) {
        const Thing* thing = map.At(cell);
        const std::string* bare = thing ? under.Find(thing->key) : nullptr;
        return isPart(cell) && isOpen(cell) && !(bare && bare->empty());
    };
    // A cell with water only to its north is shore, but not when the shore is narrow: then it
    // needs water to the south, or on both west and east.
    const auto isShore = [&](Cell cell) {
        const bool west = isLand({cell.x - 1, cell.y}), east = isLand({cell.x + 1, cell.y});
        const bool north = isLand({cell.x, cell.y - 1}), south = isLand({cell.x, cell.y + 1});
        return isShoreNarrow ? !south || (!west && !east) : !(west && east && north && south);
    };
    const Cell size = map.Size();
    for (int y = 0; y < size.y; ++y)
        for (int x = 0; x < size.x; ++x) {
            const Cell cell{x, y};
            if (!isLand(cell)) continue;
            const Thing* thing = map.At(cell);
            const std::string* own = thing ? under.Find(thing->key) : nullptr;
            const std::string* ofZone = soils.Find(std::string(1, map.ZoneAt(cell)));
            // What stands on the cell decides before the shore does, and the shore before the
            // zone's own soil.
            land[cell] = own ? *own : isShore(cell) ? shore : ofZone ? *ofZone : common;
        }
    if (!flood.empty()) {
        Lay("shoal", map, [&](Cell cell) {
            for (int y = -1; y <= 1; ++y)
                for (int x = -1; x <= 1; ++x)
                    if (isPart({cell.x + x, cell.y + y})) return true;
            return false;
        });
        Lay(flood, map, [&](Cell cell) { return isPart(cell) && !isOpen(cell); });
    }
    // The shore's soil goes under all land, not just under shore cells, so that there is ground
    // below a higher soil's partial pieces. A soil that `grown` does not list is not laid at all,
    // and its cells show the shore's.
    for (const std::string& edge : {sea, std::string("foam"), shore}) Lay(edge, map, isLand);
    for (const std::string& soil : grown)
        if (soil != shore) Lay(soil, map, [&](Cell cell) { return SoilAt(cell) == soil; });
    const std::set<Cell> trodden(path.begin(), path.end());
    Lay("path", map, [&](Cell cell) { return trodden.contains(cell) && SoilAt(cell) != shore; });
    Decorate(map);
    LayLine(map);
}

/// Each piece of the railway looks where it goes on: 1 north, 2 east, 4 south, 8 west.
void IslandGround::LayLine(const IslandMap& map) {
    const auto isOn = [&](Cell cell) {
        const Thing* thing = map.At(cell);
        return thing &&
               (std::ranges::count(line, thing->key) || (std::ranges::count(joins, thing->key) && cell.y == thing->cells.back().y));
    };
    for (const Thing& thing : map.Things()) {
        if (!std::ranges::count(line, thing.key)) continue;
        const Cell at = thing.cells[0];
        // Neighbours to the north and south give 1 + 4 = 5, so the picture is track-5, or
        // track_snow-5 on snow.
        const int ways = isOn({at.x, at.y - 1}) + 2 * isOn({at.x + 1, at.y}) + 4 * isOn({at.x, at.y + 1}) + 8 * isOn({at.x - 1, at.y});
        const std::string picture = IslandPicture(Format("{0}-{1}", SoilAt(at) == "snow" ? "track_snow" : "track", ways));
        if (!picture.empty()) pieces.push_back({IslandPlaces::PictureOf(thing, picture), picture});
    }
}

std::string IslandGround::SoilAt(Cell cell) const {
    const auto found = land.find(cell);
    return found == land.end() ? "" : found->second;
}

/// What lies under a whole piece is not seen, and left out.
template <class Has> void IslandGround::Lay(const std::string& soil, const IslandMap& map, Has has) {
    const Cell size = map.Size();
    for (int y = -1; y <= size.y + 1; ++y)   // the shoal reaches beyond the land
        for (int x = -1; x <= size.x + 1; ++x) {
            // Around the corner, 1 is the upper left cell, 2 the upper right, 4 the lower left and
            // 8 the lower right. A lone cell (0, 0) gives 8 at corner (0, 0) and 1 at corner (1,
            // 1).
            const int shape = has({x - 1, y - 1}) + 2 * has({x, y - 1}) + 4 * has({x - 1, y}) + 8 * has({x, y});
            // Sea and foam matter only along the edge; further in, whole pieces of the shore's
            // soil follow in the same places.
            if (shape == 0 || (shape == whole && (soil == sea || soil == "foam"))) continue;
            std::string picture = Format("pictures/island/ground/{0}-{1}", soil, shape);
            // Whole pieces may vary: look 3 asks for the picture ending in "c", look 0 keeps the
            // plain one, and so does a look without a picture.
            if (const unsigned look = IslandPlaces::ChanceAt({x, y}, 1) % 6; shape == whole && look > 0)
                if (const std::string other = IslandPicture(Format("ground/{0}-{1}{2}", soil, shape, std::string(1, char('a' + look - 1))));
                    !other.empty())
                    picture = other;
            const Vec2 corner = IslandPlaces::CornerOf({x, y});
            const Rect place{corner.x - 89, corner.y - 69, 178, 148};
            // The erasing must come before the push, or the new piece would go too. Places can be
            // compared exactly, because both come from the same corner by the same sum.
            if (shape == whole) std::erase_if(pieces, [&](const Piece& below) { return below.place == place; });
            pieces.push_back({place, picture, soil == "foam"});
        }
}

/// Six of ten free cells have something small, not quite in their middle.
void IslandGround::Decorate(const IslandMap& map) {
    const std::set<Cell> trodden(path.begin(), path.end());
    for (const auto& [cell, soil] : land) {
        if (map.At(cell) || (trodden.contains(cell) && soil != shore) || IslandPlaces::ChanceAt(cell, 2) % 10 >= 6) continue;
        const std::string kind = IslandPicture(Format("ground/{0}-deco-1", soil)).empty() ? "grass" : soil;
        // Counts upward until a number has no picture, so the numbering must have no gaps.
        int looks = 1;
        while (!IslandPicture(Format("ground/{0}-deco-{1}", kind, looks + 1)).empty()) ++looks;
        const std::string picture =
            Format("pictures/island/ground/{0}-deco-{1}", kind, IslandPlaces::ChanceAt(cell, 3) % unsigned(looks) + 1);
        const Vec2 size = Pictures::SizeOf(picture), foot = IslandPlaces::FootOf(cell);
        const Vec2 moved{float(IslandPlaces::ChanceAt(cell, 4) % 50) - 25, float(IslandPlaces::ChanceAt(cell, 5) % 36) - 26};
        pieces.push_back({{foot.x + moved.x - size.x / 2, foot.y + moved.y + 24 - size.y, size.x, size.y}, picture});
    }
}

void IslandGround::Click() {
    // The cell may lie outside the map, since CellAt does not clamp.
    const Vec2 at = Layout::ToScreen(*node).Back(pressedAt) - Vec2{node->rect.x, node->rect.y};
    OnTapped(IslandPlaces::CellAt(at));
}

void IslandGround::OnDraw(Canvas& canvas) {
    const double now = Clock::RealNow();
    // Swings between 0.5 and 1. The remainder is taken in double, before the cast, because a float
    // would lose the small steps of a large clock value.
    const float breath = 0.75f + 0.25f * std::sin(float(std::fmod(now, foamBreath) / foamBreath) * 2 * std::numbers::pi_v<float>);
    for (const Vec2 wave : waves) {
        const float age = float(std::fmod(now / 7 + wave.x * 0.013, 1));   // it comes, drifts a little and goes
        const auto alpha = std::uint8_t(255 * std::min(1.f, std::sin(age * std::numbers::pi_v<float>) * 1.6f));
        canvas.Sprite({node->rect.x + wave.x + age * 40, node->rect.y + wave.y, 120, 40}, "pictures/island/ground/wave",
                      {255, 255, 255, alpha});
    }
    const auto draw = [&](const std::vector<Piece>& all, float alpha) {
        for (const Piece& piece : all) {
            const Rect place{node->rect.x + piece.place.x, node->rect.y + piece.place.y, piece.place.w, piece.place.h};
            canvas.Sprite(place, piece.picture, {255, 255, 255, std::uint8_t(255 * alpha * (piece.isFoam ? breath : 1))});
        }
    };
    // The new pieces are at full strength from the start and the old ones fade above them, so the
    // change leaves no gap.
    draw(pieces, 1);
    const float changed = float(now - changedAt) / changeTime;
    if (changed >= 1) before.clear();
    else draw(before, 1 - changed);
}

}
