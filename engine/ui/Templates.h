#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// Trees of nodes and components as data: scenes, windows and widgets. docs/templates.md tells how one is written.
class Templates {
public:
    /// Builds assets/KEY.json below the parent. Nothing of it is active before all of it has what it needs;
    /// then it is as the data says. Throws with the file and the place that is wrong, and leaves nothing behind.
    static Node& Make(const std::string& key, Node& parent);

    /// A view with all its parts: as assets/windows/VIEW.json or widgets/VIEW.json places them, the rest laid out from their names.
    template <class View> static View& MakeView(Node& parent) { return static_cast<View&>(MakeView(TypeOf<View>(), parent)); }
    static Component& MakeView(const ComponentType& type, Node& parent);
    /// The same with a second component on its node, whose parts are laid out too.
    static Component& MakeView(const ComponentType& type, const ComponentType& companion, Node& parent);

    /// An inactive copy: nodes as they are, components with the described fields of their originals and nothing else.
    static Node& Copy(Node& sample, Node& parent);
    template <class T> static T& Copy(T& sample, Node& parent) { return *Copy(*sample.node, parent).template Get<T>(); }

    /// The template of a view, whole, to be edited: what its file leaves out is written as it was laid out.
    static std::string Write(const ComponentType& type);
};

}
