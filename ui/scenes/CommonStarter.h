#pragma once
#include "engine/object/Component.h"

namespace velmora {

class GameState;
class Input;
class Scenes;

/// Brings the player's state to life from a scene, drives it in each frame and tells it when the player looks away.
/// Every scene in which the game runs has one; a second of the same class does nothing.
class CommonStarter : public Component {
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
    double updatedAt = Clock::RealNow();
    bool isFirst = false;
};

}
