#pragma once
#include "engine/object/Component.h"
#include <map>

namespace velmora {

/// Methods of components that clips and states call by name: after `AnimationEvents::Add<&PlayButtonWidget::Setup>()`
/// data says `{"at": 0.5, "call": "PlayButtonWidget.Setup"}`. A method may take one text, which data gives as "with".
class AnimationEvents {
public:
    template <auto... Methods> static void Add() { (Add(NameOf<Methods>(), &CallOn<Methods>), ...); }
    static bool Has(std::string_view name);
    /// On the nearest component of that class, at the node or above it. "Deactivate" makes the node itself inactive.
    /// What is missing is logged.
    static void Call(Node& node, std::string_view name, const std::string& with = "");

private:
    using Caller = bool (*)(Node& node, const std::string& with);
    using Callers = std::map<std::string, Caller, std::less<>>;
    static Callers& Known();
    static void Add(std::string name, Caller caller);

    template <auto Method> static std::string NameOf() {
        std::string_view text = __PRETTY_FUNCTION__;   // "... [Method = &velmora::PlayButtonWidget::Setup]"
        text = text.substr(text.rfind("Method = &") + 10);
        text.remove_suffix(1);
        return std::string(TypeName<typename ListenerMethod<Method>::Class>()) + "." + std::string(text.substr(text.rfind(':') + 1));
    }
    template <auto Method> static bool CallOn(Node& node, const std::string& with) {
        auto component = node.FindAbove<typename ListenerMethod<Method>::Class>();
        if (!component) return false;
        if constexpr (requires { ((*component).*Method)(with); }) ((*component).*Method)(with);
        else ((*component).*Method)();
        return true;
    }
};

}
