#include "engine/animator/AnimationEvents.h"
#include "engine/Log.h"
#include "engine/animator/StateHook.h"
#include <map>

namespace velmora {

template <class Made> static std::map<std::string, Made, std::less<>>& Known() {
    static std::map<std::string, Made, std::less<>> known;
    return known;
}

void AnimationEvents::Add(std::string name, Caller caller) { Known<Caller>()[std::move(name)] = caller; }
bool AnimationEvents::Has(std::string_view name) { return name == "Deactivate" || Known<Caller>().contains(name); }

void AnimationEvents::Call(Node& node, std::string_view name, const std::string& with) {
    if (name == "Deactivate") return node.SetActive(false);
    auto found = Known<Caller>().find(name);
    bool wasThere = Log::Guarded([&] { return found != Known<Caller>().end() && found->second(node, with); }, true);
    if (!wasThere) Log::Error("An animation of {0} calls {1}, which is not there", node.Path(), name);
}

using HookMaker = StateHook* (*)();
void StateHooks::Add(std::string_view type, HookMaker make) { Known<HookMaker>()[std::string(type)] = make; }
StateHook* StateHooks::Make(std::string_view type) {
    auto found = Known<HookMaker>().find(type);
    return found == Known<HookMaker>().end() ? nullptr : found->second();
}

}
