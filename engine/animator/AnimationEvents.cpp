#include "engine/animator/AnimationEvents.h"
#include "engine/Log.h"

namespace velmora {

AnimationEvents::Callers& AnimationEvents::Known() {
    static Callers known;
    return known;
}

void AnimationEvents::Add(std::string name, Caller caller) { Known()[std::move(name)] = caller; }
bool AnimationEvents::Has(std::string_view name) { return name == "Deactivate" || Known().contains(name); }

void AnimationEvents::Call(Node& node, std::string_view name, const std::string& with) {
    if (name == "Deactivate") return node.SetActive(false);
    auto found = Known().find(name);
    bool wasThere = Log::Guarded([&] { return found != Known().end() && found->second(node, with); }, true);
    if (!wasThere) Log::Error("An animation of {0} calls {1}, which is not there", node.Path(), name);
}

}
