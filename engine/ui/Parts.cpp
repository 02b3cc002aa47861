/*
 * Fills the member slots of a component through the functions of their PartKind, lists the nodes
 * they hold, and notes the names of the outermost fields while a component describes itself.
 */
#include "engine/ui/Parts.h"

namespace velmora {

bool PartSlot::Fill(Node& node) {
    bool hasOne = isList ? kind->append(ref, node) : kind->fill(ref, node);
    isFilled |= hasOne;
    return hasOne;
}

std::vector<Node*> PartSlot::Nodes() const {
    std::vector<Node*> nodes;
    if (!isList) nodes.push_back(kind->nodeOf(ref));
    else
        for (std::size_t i = 0; const void* item = kind->item(ref, i); ++i) nodes.push_back(kind->nodeOf(item));
    std::erase(nodes, nullptr);
    return nodes;
}

// Names are noted at depth 0 alone, so a part inside a record is listed under the name of the
// outer field. Leave lowers the depth again.
bool Description::Enter(std::string_view name) {
    if (depth++ == 0) names.push_back(name);
    return true;
}

}
