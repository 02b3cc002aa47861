#pragma once
#include "engine/draw/Size.h"
#include "engine/object/Component.h"

namespace velmora {

/// Bends the text of its node along a curve: each letter stands as high as the curve is there, and leans with it.
class WarpText : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(VertexCurve, CurveScale)); }

    std::vector<Size> VertexCurve{{0, 0}, {0.25f, 2}, {0.5f, 0}, {0.75f, 2}, {1, 0}};   // from 0 to 1; the line swings through its points
    float CurveScale = 1;                                                               // ten units for each that it is high

private:
    friend class Painter;
    struct Letter;

    void DrawText(Canvas& canvas, Rect place, Color ink, Color edge) const;
    std::vector<Letter> LettersIn(Rect place, Color ink) const;
    float HeightAt(float share) const;
    float SlopeAt(std::size_t point) const;
};

}
