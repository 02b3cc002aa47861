/*
 * Switches on one child, chosen by name and number, and switches off its siblings.
 */
#include "ui/widgets/Variant.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<Variant>;

void Variant::Show(std::string_view name, std::size_t which) {
    std::vector<Node*> fitting;
    for (Node* child : node->Children())
        if (child->name == name) fitting.push_back(child);
    if (fitting.empty() && !node->Children().empty()) fitting.push_back(node->Children().back());
    // Any number will do, as it wraps around: with three fitting children, 4 chooses the second.
    // Without children nothing is chosen.
    const Node* chosen = fitting.empty() ? nullptr : fitting[which % fitting.size()];
    for (Node* child : node->Children()) child->SetActive(child == chosen);
}

}
