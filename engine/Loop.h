#pragma once
#include "engine/object/Inject.h"

namespace velmora {

/// A service that runs in each frame, before the components.
class ITickable {
public:
    virtual ~ITickable() = default;
    virtual void Tick() = 0;
};

/// One frame after the other, in this order: posted work, input, ticking services, first-frame hooks, component updates,
/// waiting tasks, tweens and animators, late updates, destroys, drawing.
class Loop {
public:
    void Frame(double realSeconds);

private:
    All<ITickable> ticking = Inject();
};

}
