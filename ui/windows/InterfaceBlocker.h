#pragma once
#include "engine/object/Inject.h"

namespace velmora {

class Pointer;

/// While one of these lives, the player's touches reach nothing: `InterfaceBlocker blocker;` in a task that must not be disturbed.
class InterfaceBlocker {
public:
    InterfaceBlocker();
    InterfaceBlocker(const InterfaceBlocker&) = delete;
    ~InterfaceBlocker();

private:
    Pointer& pointer = Inject();
    static inline int living = 0;
};

}
