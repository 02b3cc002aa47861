/*
 * Converts between cells, things and places in the picture, all with the same cell size and water
 * margin.
 */
#include "expedition/scene/IslandPlaces.h"
#include "engine/draw/Pictures.h"

namespace velmora::IslandPlaces {

Vec2 FootOf(const Thing& thing) {
    const Vec2 first = FootOf(thing.cells.front()), last = FootOf(thing.cells.back());
    return {(first.x + last.x) / 2, last.y};
}

/// It stands 40 above the picture's lower edge.
Rect PictureOf(const Thing& thing, const std::string& picture) {
    const Vec2 size = Pictures::SizeOf(picture), foot = FootOf(thing);
    return {foot.x - size.x / 2, foot.y + 40 - size.y, size.x, size.y};
}

Vec2 SizeOf(const IslandMap& map) {
    const Vec2 land{float(map.Size().x) * cellSize.x, float(map.Size().y) * cellSize.y};
    return land + water * 2;
}

// Rounds down and not towards zero: a place 10 to the left of the land is in column -1, not 0.
Cell CellAt(Vec2 place) { return {int(std::floor((place.x - water.x) / cellSize.x)), int(std::floor((place.y - water.y) / cellSize.y))}; }

unsigned ChanceAt(Cell cell, unsigned salt) {
    // Negative cells wrap around when they become unsigned, which is well defined.
    unsigned mixed = unsigned(cell.x) * 73856093u ^ unsigned(cell.y) * 19349663u ^ salt * 83492791u;
    mixed ^= mixed >> 13;
    mixed *= 0x5bd1e995u;
    return mixed ^ mixed >> 15;
}

}
