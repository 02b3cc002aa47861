#pragma once
#include "engine/draw/Geometry.h"
#include "engine/object/Component.h"
#include "engine/record/OrderedMap.h"
#include "engine/ui/PointerTarget.h"
#include "expedition/IslandMap.h"

namespace velmora {

class Island;

/// Draws sea, foam, sand and what grows on it. Pieces lie where four cells meet; each says which of the four have its soil.
class IslandGround : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override;
    void Show(const Island& island);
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
    void LayLine(const IslandMap& map);
    void Ripple(const IslandMap& map);
    void Decorate(const IslandMap& map);
    std::string SoilAt(Cell cell) const;

    // By their names: "grass" is pictures/island/ground/grass-15
    std::string sea = "sea", shore = "sand", common = "grass";
    OrderedMap<std::string, std::string> soils, under;   // of zones with one of their own; under things, where nothing is water
    std::vector<std::string> grown{"grass", "heath", "garden", "earth", "rock"};   // what lies over what
    bool isShoreNarrow = false;
    std::string flood;                      // lies on closed zones
    std::vector<std::string> line, joins;   // things that are a railway, and others that go on with it
    std::vector<Cell> path;

    Vec2 pressedAt;
    std::map<Cell, std::string> land;    // the soil of each cell
    std::vector<Piece> pieces, before;   // what was there a moment ago fades away
    double changedAt = -10;
    std::vector<Vec2> waves;
};

}
