#pragma once
#include "engine/value/Operations.h"

namespace velmora {

/// Methods of components that clips and states call by name: after `AnimationEvents::Add<&PlayButtonWidget::Setup>()`
/// data says `{"at": 0.5, "call": "PlayButtonWidget.Setup"}`. A method may take one value, which data gives as the text "with".
class AnimationEvents {
public:
    template <auto... Methods> static void Add() { Operations::Add<Methods...>(); }
    static bool Has(std::string_view name);
    /// On the nearest component of that class, at the node or above it. "Deactivate" makes the node itself inactive.
    /// What is missing is logged.
    static void Call(Node& node, std::string_view name, const std::string& with = "");
};

}
