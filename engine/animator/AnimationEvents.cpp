/*
 * Calls a method on a node by the name that clip or state data gives, reading the data's text into
 * a variable of the kind the method takes.
 */
#include "engine/animator/AnimationEvents.h"
#include "engine/Log.h"

namespace velmora {

bool AnimationEvents::Has(std::string_view name) { return name == "Deactivate" || Operations::Find(name); }

static bool CallWithText(const Operation& operation, Node& node, const std::string& text) {
    std::vector<std::shared_ptr<Variable>> made;
    std::vector<Variable*> with;
    for (const VariableKind* kind : operation.takes) with.push_back(&*made.emplace_back(kind->make()));
    // The text goes to the first value; `made` owns the variables until the call has returned.
    if (!with.empty()) with[0]->ReadText(text);
    return operation.call(node, with, nullptr);
}

void AnimationEvents::Call(Node& node, std::string_view name, const std::string& with) {
    if (name == "Deactivate") return node.SetActive(false);
    const Operation* operation = Operations::Find(name);
    bool wasThere = Log::Guarded([&] { return operation && CallWithText(*operation, node, with); }, true);
    if (!wasThere) Log::Error("An animation of {0} calls {1}, which is not there", node.Path(), name);
}

}
