#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// Lets a scene say which of its nodes a feature may take: `"components": {"FilterChosenGameObjects": {"excluded": ["#cellar"]}}`.
class GameObjectFilterBase : public Component {
public:
    virtual bool IsObjectAppropriate(const Ref<Node>& node) const = 0;

    /// Those that pass, in their order; all of them without a filter.
    static std::vector<Ref<Node>> FilterObjects(std::vector<Ref<Node>> objects, const Ref<GameObjectFilterBase>& filter);
    template <class T> static std::vector<Ref<T>> FilterObjects(std::vector<Ref<T>> components, const Ref<GameObjectFilterBase>& filter) {
        if (filter) std::erase_if(components, [&](const Ref<T>& each) { return !filter->IsObjectAppropriate(each->node); });
        return components;
    }
};

/// All but the named ones.
class FilterChosenGameObjects : public GameObjectFilterBase {
public:
    void Describe(Fields& f) override;
    bool IsObjectAppropriate(const Ref<Node>& node) const override;

private:
    std::vector<Ref<Node>> excluded;
};

}
