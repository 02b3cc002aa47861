#pragma once
#include "engine/tree/Var.h"
#include "ui/scenes/Waypoint.h"

namespace velmora {

/// A thing of the scene that a tree names: the variable "$seat", or the waypoint "guest-spawn".
class SceneObject {
public:
    SceneObject(std::string waypoint = "") : waypoint(std::move(waypoint)) {}
    /// None when there is no such thing now.
    Ref<Node> Find() const {
        if (!named) return Waypoint::Get(waypoint);
        return &named->Kind() == &KindOf<std::string>() ? Waypoint::Get(named->As<std::string>()) : named->As<Ref<Node>>();
    }
    bool IsNamed() const { return named || !waypoint.empty(); }
    void DescribeValue(Fields& f) {
        if (NamesVariable(f)) named.DescribeValue(f);
        else f.Value(waypoint);
    }

private:
    AnyVar named;
    std::string waypoint;
};

}
