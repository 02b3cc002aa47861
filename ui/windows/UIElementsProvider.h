#pragma once
#include "engine/Log.h"
#include "engine/object/Component.h"

namespace velmora {

/// Gives what stands below its node by name, for code that does not know which template it meets.
class UIElementsProvider : public Component {
public:
    /// None, and a warning, when there is no such element or it is something else.
    template <class T> Ref<T> GetElement(std::string_view key) const {
        if (key.empty()) return Log::Warning("[UIElementsProvider] Key is null or empty"), Ref<T>();
        Ref<Node> element = node->FindNode(key);
        if (!element) return Log::Warning("[UIElementsProvider] Element with key '{0}' not found", key), Ref<T>();
        Ref<T> found = element->Get<T>();
        if (!found) Log::Warning("[UIElementsProvider] Element with key '{0}' is not of type {1}", key, TypeOf<T>().name);
        return found;
    }
    template <class T> bool TryGetElement(std::string_view key, Ref<T>& element) const {
        Ref<Node> named = key.empty() ? Ref<Node>() : node->FindNode(key);
        element = named ? named->Get<T>() : Ref<T>();
        return bool(element);
    }
};

}
