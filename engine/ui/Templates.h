#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// Trees of nodes and components as data: scenes, windows and widgets.
class Templates {
public:
    /// Builds assets/KEY.json below the parent. Nothing of it is active before all of it has what it needs;
    /// then it is as the data says. Throws with the file and the place that is wrong, and leaves nothing behind.
    static Node& Make(const std::string& key, Node& parent);

    /// A view with all its parts: as its template places them, the rest laid out from their names.
    template <class View> static View& MakeView(Node& parent) { return static_cast<View&>(MakeView(TypeOf<View>(), parent)); }
    static Component& MakeView(const ComponentType& type, Node& parent);

    /// An inactive copy, with components in the state in which the template made them.
    static Node& Copy(Node& sample, Node& parent);
    template <class T> static T& Copy(T& sample, Node& parent) { return *Copy(*sample.node, parent).template Get<T>(); }
};

}
