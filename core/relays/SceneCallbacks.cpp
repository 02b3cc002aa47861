/*
 * Carries out the calls that a scene's data lists, through AnimationEvents, on nodes looked up by
 * name from the calling node outwards.
 */
#include "core/relays/SceneCallbacks.h"
#include "engine/Log.h"
#include "engine/animator/AnimationEvents.h"

namespace velmora {

static Ref<Node> FindNearest(std::string_view name, Node& from) {
    for (Node* around = &from; around; around = around->Parent())
        if (Ref<Node> found = around->FindNode(name)) return found;
    return {};
}

void Invoke(const SceneCallbacks& callbacks, Node& own, const std::string& told) {
    for (const SceneCallback& each : callbacks) {
        Ref<Node> target = each.target.empty() ? Ref<Node>(&own) : FindNearest(each.target, own);
        // A target that is not found costs only its own call: it is logged, and the rest of the
        // list still runs.
        if (target) AnimationEvents::Call(*target, each.call, each.with.empty() ? told : each.with);
        else Log::Error("{0} calls {1} on {2}, which is not there", own.Path(), each.call, each.target);
    }
}

}
