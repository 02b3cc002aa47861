#pragma once
#include <algorithm>
#include <vector>

namespace velmora {

/// A list that ends in a loop: first what comes once, then what is cyclic, again and again. Null behind the end of one without a loop.
template <class T, class IsCyclic> const T* ChainAt(const std::vector<const T*>& all, int step, IsCyclic isCyclic) {
    std::vector<const T*> once, cyclic;
    for (const T* one : all) (isCyclic(*one) ? cyclic : once).push_back(one);
    step = std::max(step, 0);
    if (step < int(once.size())) return once[step];
    return cyclic.empty() ? nullptr : cyclic[(step - once.size()) % cyclic.size()];
}

}
