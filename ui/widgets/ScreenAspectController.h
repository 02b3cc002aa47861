#pragma once
#include "core/events/SceneEvents.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class SafeAreaController;

/// Watches the device's screen: a window gets another size, a phone is turned or unfolded.
class ScreenAspectController : public Object {
public:
    ScreenAspectController();

    /// Once a frame: where the game's picture stands now. While something loads it fills the widest screen.
    Rect Watch(Vec2 screen);

    bool IsFoldable = false;   // as the device tells it
    static FoldableScreenPosture PostureOf(const ScreenSnapshot& screen);

private:
    void CheckPosture(const ScreenSnapshot& screen);
    void CheckSafeArea(const ScreenSnapshot& screen, Rect picture);
    void OnLoadingScreenAction(const LoadingScreenAction& action);
    void EnableLetterboxingAfterLoading() { suppressLetterboxing = false; }

    SafeAreaController& safeArea = Inject();
    bool suppressLetterboxing = true;
    ScreenSnapshot lastScreen;
    Rect LastSafeArea;
};

}
