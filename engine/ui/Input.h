#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class Pointer;
class Screen;

/// What the window hears of the player and of the system.
class Input : public Object {
public:
    /// Hands everything over that has come since the last frame.
    void Poll(const Screen& screen);

    CallbackList<bool> OnFocusChanged, OnPauseChanged;
    bool HasFocus = true, IsMinimised = false;   // for who comes later
    CallbackList<> OnQuit, OnLowMemory;

private:
    Pointer& pointer = Inject();
};

}
