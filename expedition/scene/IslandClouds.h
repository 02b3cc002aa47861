#pragma once
#include "core/sound/AudioEvent.h"
#include "engine/draw/Geometry.h"
#include "engine/object/Component.h"
#include "expedition/IslandMap.h"

namespace velmora {

class Island;

/// The clouds over closed zones. They are asleep; where one can come near, one sees their faces. When a zone opens, they wake up, rise
/// one after another and leave over the sea.
class IslandClouds : public Component {
public:
    void Describe(Fields& f) override;
    /// All as they are now.
    void Show(const Island& island);
    void Lift(char zone);
    AudioEvent LiftSound() const;
    /// Whoever is tapped there turns over.
    void Nudge(Cell cell);

private:
    struct Cloud {
        char zone = ' ';
        Vec2 foot;
        std::string picture;
        float size = 1, pace = 1;
        bool hasFace = false;
        float density = 1, leavesAt = -1;   // since the zone opened
        double nudged = -10;
    };
    void OnUpdate() override;
    void OnDraw(Canvas& canvas) override;

    void DrawShadows(Canvas& canvas) const;

    std::string kind = "cloud";   // pictures/island/cloud and those called after it; none: nothing lies on closed zones
    bool hasLegs = false;         // they yawn, and hop away
    std::vector<Cloud> clouds;
    std::map<char, double> lifted;   // when
    float middle = 0;
};

}
