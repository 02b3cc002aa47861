/*
 * Drops the nodes that a filter component turns down; the filter here does so by a list from the
 * scene's data.
 */
#include "core/relays/GameObjectFilter.h"
#include "engine/record/Fields.h"
#include <algorithm>

namespace velmora {

std::vector<Ref<Node>> GameObjectFilterBase::FilterObjects(std::vector<Ref<Node>> objects, const Ref<GameObjectFilterBase>& filter) {
    if (filter) std::erase_if(objects, [&](const Ref<Node>& each) { return !filter->IsObjectAppropriate(each); });
    return objects;
}

void FilterChosenGameObjects::Describe(Fields& f) { f(FIELDS(excluded)); }

bool FilterChosenGameObjects::IsObjectAppropriate(const Ref<Node>& node) const {
    // Only the listed nodes themselves are compared: a child of an excluded node still passes.
    return std::find(excluded.begin(), excluded.end(), node) == excluded.end();
}

}
