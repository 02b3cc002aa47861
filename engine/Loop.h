#pragma once
#include "engine/Log.h"

namespace velmora {

/// A service that runs in each frame, before the components.
class ITickable {
public:
    virtual ~ITickable() = default;
    virtual void Tick() = 0;
};

/// One frame after the other, in this order: posted work, input, ticking services, first-frame hooks, behaviour trees,
/// component updates, waiting tasks, tweens and animators, late updates, destroys; whoever draws does it after that.
class Loop {
public:
    /// `pollInput` hands over what the player did.
    template <class F> static void Frame(double realSeconds, F pollInput) {
        Begin(realSeconds);
        Log::Guarded(pollInput);
        Run();
    }
    static void Frame(double realSeconds) {
        Begin(realSeconds);
        Run();
    }

private:
    static void Begin(double realSeconds);
    static void Run();
};

}
