/*
 * Runs the two halves of a frame, with the player's input between them. Begin moves the clock
 * first, so posted work already sees the new time; Run then keeps a fixed order.
 */
#include "engine/Loop.h"
#include "engine/Log.h"
#include "engine/object/Inject.h"
#include "engine/object/NodeHooks.h"
#include "engine/task/Background.h"
#include "engine/task/Task.h"
#include "engine/time/Clock.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/tween/Tween.h"

namespace velmora {

static constexpr double longestFrame = 1 / 3.0;

void Loop::Begin(double realSeconds) {
    Clock::Advance(realSeconds, longestFrame);
    MainThread::RunPosted();
}

void Loop::Run() {
    All<ITickable> ticking = Inject();   // a service may be bound at any time
    // Guarded singly, so that a service that throws does not keep the others from their tick.
    for (ITickable& service : ticking) Log::Guarded([&] { service.Tick(); });
    NodeHooks::Start();
    BehaviorTree::UpdateAll();
    NodeHooks::Update();
    Tasks::Update();
    Tweens::Update();
    NodeHooks::LateUpdate();
    Tweens::LateUpdate();
    NodeHooks::Destroy();
}

}
