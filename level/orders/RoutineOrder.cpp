/*
 * Prepares the tree of a guest whose order brings its own: the order's file goes in first, then
 * the variables of his logic, if he has any.
 */
#include "level/orders/RoutineOrder.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "level/people/Guest.h"
#include "level/stations/Suite.h"

namespace velmora {

void RoutineOrder::InitBehavior(BehaviorTree& behavior) {
    behavior.SetExternalBehavior(ExternalBehavior);
    if (Ref<BehaviorTree> logic = Guest()->LogicBehavior) behavior.InstallAllOf(*logic);
}

void RoutineOrder::FillLocation(BehaviorTree& behavior) {
    if (!behavior.Has("location")) return;
    // This refers to the tree's own variable, so an assignment below already changes the tree. A
    // location that is set is kept.
    auto& location = behavior.Value<Ref<Node>>("location");
    if (location) return;
    const Ref<BehaviorTree> logic = Guest()->LogicBehavior;
    if (Guest()->Suite()) location = Guest()->Suite()->node;
    else if (logic && logic->Has("suite")) location = logic->Value<Ref<Node>>("suite");
    if (location) return;
    Log::Warning("Gran-gran eats wherever she wants!");
    // With no enabled room either, the location stays empty.
    if (const std::vector<Suite*>& rooms = Suite::EnabledSuites(); !rooms.empty()) location = Random::Shared().ElementOf(rooms)->node;
}

}
