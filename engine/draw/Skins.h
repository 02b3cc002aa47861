#pragma once
#include "engine/draw/Painting.h"
#include <string>
#include <string_view>
#include <vector>

namespace velmora {

class Fields;

/// How a panel looks, as a row of assets/skins.json.
struct Skin {
    void Describe(Fields& f);

    std::string name;
    std::vector<Color> colors;   // from top to bottom
    Color edge{0, 0, 0, 0};      // the line around it
    float edgeWidth = 0;
    Color lip{0, 0, 0, 0};   // the side of a thick panel, seen below its face
    float lipHeight = 0;
    std::vector<Color> frame;   // a band between the edge and the face
    float frameWidth = 0;
    float gloss = 0;                  // how much its upper half shines
    float light = 0;                  // how bright the rim is where the light falls on it
    float shadow = 0;                 // how dark the ground below it is
    Color ink, inkEdge{0, 0, 0, 0};   // of what is written on it

    /// Nothing for a name that no skin has.
    static const Skin* Find(std::string_view name);
    /// Room around the panel for its shadow, in canvas units.
    float Margin() const { return shadow > 0 ? 24 : 1; }
    /// The panel of that size in canvas units with its margin, `scale` pixels for each.
    Painting Paint(Vec2 size, float radius, float scale) const;
};

}
