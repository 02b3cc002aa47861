#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// What of the device's screen the game may use, in canvas units.
class SafeAreaController : public Object {
public:
    /// Where the game's picture stands: a very wide screen keeps a black bar at each side.
    static Rect PictureOn(Vec2 screen);
    /// The notches and holes of the screen.
    std::vector<Rect> Cutouts;
    /// The largest part that none of them covers, when each is pushed to its nearest edge.
    Rect Within(Rect picture) const;
};

/// Fits its node into the parent without what lies under a notch. Backgrounds stay outside, buttons inside.
class SafeArea : public Component {
private:
    void OnLateUpdate() override;

    SafeAreaController& safeArea = Inject();
};

}
