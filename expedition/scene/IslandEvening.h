#pragma once
#include "engine/draw/Geometry.h"
#include "engine/object/Component.h"
#include <optional>

namespace velmora {

class IslandThings;
class TimeController;

/// From eight o'clock on it is evening: what burns lights up what stands near it, and fireflies come. Fires flicker by day, too.
class IslandEvening : public Component {
public:
    void Describe(Fields& f) override;
    void Hold(std::optional<bool> evening) { held = evening; }   // for testers

private:
    struct Light {
        Ref<Node> thing;
        std::string picture;
        bool isFire = false;
    };
    void OnUpdate() override;
    void OnDraw(Canvas& canvas) override;
    bool IsEvening() const;
    std::vector<Light> Burning() const;
    void Shine(Canvas& canvas, const Light& light) const;
    void LightUp(Canvas& canvas, const std::vector<Light>& lights) const;
    void DrawAurora(Canvas& canvas) const;
    void DrawFireflies(Canvas& canvas) const;

    Ref<Node> island;   // which the camera moves
    Ref<IslandThings> things;
    bool hasAurora = false;
    std::optional<bool> held;
    float dusk = -1, heard = -1;   // 0: day, 1: evening; less: not asked yet
    TimeController& time = Inject();
};

}
