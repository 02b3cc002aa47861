#pragma once
#include "engine/object/Callbacks.h"
#include "engine/record/Fields.h"

namespace velmora {

class Node;

/// What a scene lets happen, by the names that animations call too: `{"target": "door", "call": "Door.Open"}`.
struct SceneCallback {
    std::string target;   // the nearest node of this name; none: the relay's own
    std::string call, with;
    void Describe(Fields& f) { f(FIELDS(target, call, with)); }
};

using SceneCallbacks = std::vector<SceneCallback>;
/// A call that names no text of its own gets the one that the event has to tell.
void Invoke(const SceneCallbacks& callbacks, Node& own, const std::string& told = "");

/// What a component announces to its scene, as the data says, and to code: `Listen<&Can::Pour>(flower->onStartGrowing)`.
struct SceneEvent : CallbackList<> {
    SceneCallbacks calls;
    void Raise(Node& own) {
        (*this)();
        Invoke(calls, own);
    }
    void DescribeValue(Fields& f) { f.Value(calls); }
};

}
