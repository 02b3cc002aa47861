#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"

namespace velmora {

class Pointer;

/// Hears each tap as it begins, wherever on the screen and whatever is under the finger, also while the pointer is locked.
class ScreenTapTracker : public Object {
public:
    ScreenTapTracker();
    CallbackList<> Tapped;
    /// Ends with the next one.
    Task<> WaitForTap();

private:
    void OnDown();

    Pointer& pointer = Inject();
    int taps = 0;
};

}
