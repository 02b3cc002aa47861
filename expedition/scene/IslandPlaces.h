#pragma once
#include "engine/draw/Geometry.h"
#include "expedition/IslandMap.h"

namespace velmora {

/// Where things stand in the island's picture: in the scene's own units, from its upper left corner. Around the land there is water.
namespace IslandPlaces {

inline constexpr Vec2 cellSize{150, 110}, water{600, 270};

inline Vec2 CornerOf(Cell cell) { return {water.x + float(cell.x) * cellSize.x, water.y + float(cell.y) * cellSize.y}; }
/// Where somebody stands in it.
inline Vec2 FootOf(Cell cell) { return CornerOf(cell) + Vec2{cellSize.x / 2, cellSize.y - 30}; }
/// Of a thing: the middle of its cells, on the same line as somebody who stands in the lowest row.
Vec2 FootOf(const Thing& thing);
/// Of the picture of one of its looks.
Rect PictureOf(const Thing& thing, const std::string& picture);
Vec2 SizeOf(const IslandMap& map);
Cell CellAt(Vec2 place);
/// Chance, but the same for a cell at each visit.
unsigned ChanceAt(Cell cell, unsigned salt);

}

}
