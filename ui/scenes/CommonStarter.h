#pragma once
#include "engine/object/Component.h"
#include "ui/windows/InterfaceBlocker.h"
#include <optional>

namespace velmora {

class GameState;
class Input;
class Scenes;

/// Brings the player's state to life from a scene, drives it in each frame and tells it when the player looks away.
/// Every scene in which the game runs has one; a second of the same class does nothing.
class CommonStarter : public Component {
public:
    /// No touch and no key reaches the game.
    void LockAllControls() { controlsLock.emplace(); }
    void UnlockAllControls() { controlsLock.reset(); }
    bool IsControlsLocked() const { return controlsLock.has_value(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void OnFocusChanged(bool hasFocus);
    void OnPauseChanged(bool isPaused);
    void RefuseSecond();

    GameState& state = Inject();
    Input& input = Inject();
    Scenes& scenes = Inject();
    bool isFirst = false;
    std::optional<InterfaceBlocker> controlsLock;
};

}
