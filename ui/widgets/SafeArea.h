#pragma once
#include "core/events/SceneEvents.h"
#include "engine/object/Component.h"

namespace velmora {

/// What of the device's screen the game may use, in canvas units.
class SafeAreaController : public Object {
public:
    /// Where the game's picture stands: a very wide screen keeps a black bar at each side.
    static Rect PictureOn(Vec2 screen);

    // As the device tells it.
    ScreenOrientation Orientation = ScreenOrientation::Unknown;   // in landscape, the side where its top is
    std::vector<Rect> Cutouts;                                    // the notches and holes of the screen
    Rect DeviceArea;                                              // what the system leaves free; without a size: everything

    /// The largest part that nothing covers. Each cutout is pushed to its nearest edge.
    Rect GetSafeArea(Rect picture) const;
    /// Some devices lose their notch for a moment: then the area stays as it was on the same screen.
    static Rect ResolveSafeArea(Rect previous, Rect current, bool isSameScreen, Rect picture);

private:
    Rect WithoutCutouts(Rect picture) const;
};

/// Keeps its node away from what lies under a notch: one that fills its parent shrinks, one that stands `at` a place moves.
/// Backgrounds stay outside, buttons inside.
class SafeArea : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override { authored = node->box; }

private:
    void OnLateUpdate() override;

    bool IgnoreXAxis = false, IgnoreYAxis = false;
    Box authored;
    Rect LastSafeArea;
    ScreenSnapshot lastScreen;
    SafeAreaController& safeArea = Inject();
};

}
