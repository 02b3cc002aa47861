#pragma once
#include "engine/asset/DataFile.h"
#include "engine/draw/Geometry.h"
#include "meta/track/GrowthView.h"

namespace velmora {

/// The colours of a flower, by the event's skin.
struct FlowerLook {
    static constexpr std::string_view folder = "flowers";
    Color petals, innerPetals, heart, leaves;
    int petalsCount = 9;
    void Describe(Fields& f);
};

/// A flower in its pot. From stage to stage it gets taller, unfolds leaves, buds and opens; at last it is in full bloom.
class FloretView : public GrowthView {
public:
    void SetSkin(const std::string& skinId, int stages) override;
    void SetGrowthStage(int stage) override;
    Task<> PlayGrowthAnim(int stage) override;

private:
    void OnDraw(Canvas& canvas) override;
    struct Brush;
    void DrawBlossom(const Brush& brush, Vec2 at, float turn, float size, float opened) const;

    DataFile<FlowerLook> look{"FloretSpring"};
    float stages = 1, growth = 0;
    float joy = 0;   // while it grows
};

}
