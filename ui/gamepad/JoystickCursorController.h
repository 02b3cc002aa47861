#pragma once
#include "core/events/SceneEvents.h"
#include "engine/Loop.h"
#include "engine/object/Inject.h"
#include "engine/object/Node.h"
#include "engine/task/Task.h"

namespace velmora {

class GamePads;
class IRemoteSettingsProvider;
class Pointer;
class Scenes;

/// Whoever has a game pad moves a finger over the screen with it, which taps and pulls like his own.
class JoystickCursorController : public Object, public ITickable {
public:
    static constexpr float DefaultCursorSpeed = 1600, ReferenceScreenWidth = 2668;   // pixels a second, on a screen of that width
    static constexpr float PointerClickMaxDistance = 100;                            // a finger that slips no further than this has tapped

    JoystickCursorController();
    void Tick() override;

private:
    Task<> ReadSpeed();
    void Show(bool isVisible);
    void MoveCursor();
    void HandlePointerInteraction(bool isUsable);
    void OnLoadingScreenAction(const LoadingScreenAction& action);
    void OnStartMenuLoaded() { isLoading = false; }

    GamePads& pads = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
    Pointer& pointer = Inject();
    Scenes& scenes = Inject();
    float cursorSpeed = DefaultCursorSpeed;
    Ref<Node> view;
    Vec2 place, pressedAt;   // of the finger's tip
    bool isViewMade = false, isLoading = false, isHeld = false, isPressing = false;
};

}
