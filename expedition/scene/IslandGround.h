#pragma once
#include "engine/draw/Geometry.h"
#include "engine/object/Component.h"
#include "engine/record/OrderedMap.h"
#include "engine/ui/PointerTarget.h"
#include "expedition/IslandMap.h"

namespace velmora {

/// Draws sea, foam, sand and what grows on it. Pieces lie where four cells meet; each says which of the four have its soil.
class IslandGround : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override;
    void Show(const IslandMap& map);
    CallbackList<Cell> OnTapped;

private:
    struct Piece {
        Rect place;
        std::string picture;
        bool isFoam = false;
    };
    void OnDraw(Canvas& canvas) override;
    void Press(Vec2 at) override { pressedAt = at; }
    void Click() override;
    template <class Has> void Lay(const std::string& soil, const IslandMap& map, Has has);
    void Ripple(const IslandMap& map);
    void Decorate(const IslandMap& map);
    std::string SoilAt(Cell cell) const;

    OrderedMap<std::string, std::string> soils;   // of zones that have one of their own
    std::string common = "grass";                 // of all others
    std::vector<Cell> path;
    std::vector<std::string> bridges;   // under these is water

    Vec2 pressedAt;
    std::map<Cell, std::string> land;   // the soil of each cell
    std::vector<Piece> pieces;
    std::vector<Vec2> waves;
};

}
