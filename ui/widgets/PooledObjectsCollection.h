#pragma once
#include "engine/ui/Templates.h"
#include <span>

namespace velmora {

/// As many copies of a sample as there is something to show. Those that are not needed now stay hidden until they are.
template <class T> class PooledObjectsCollection {
public:
    /// The copies stand beside the sample, which is hidden itself.
    std::span<const Ref<T>> SetActiveObjectsCount(T& sample, int count) {
        sample.SetActive(false);
        while (int(objects.size()) < count) objects.push_back(&Templates::Copy(sample, *sample.node->Parent()));
        active = std::size_t(std::max(count, 0));
        for (std::size_t i = 0; i < objects.size(); ++i) objects[i]->SetActive(i < active);
        return Active();
    }
    std::span<const Ref<T>> Active() const { return std::span(objects).first(active); }

private:
    std::vector<Ref<T>> objects;
    std::size_t active = 0;
};

}
