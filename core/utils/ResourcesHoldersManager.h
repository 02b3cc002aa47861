#pragma once
#include "engine/object/Object.h"
#include <algorithm>
#include <map>
#include <stdexcept>
#include <vector>

namespace velmora {

/// Knows who uses each loaded resource, so that the last one lets it go. Whoever is gone holds nothing any more.
template <class Id> class ResourcesHoldersManager {
public:
    void AddHolder(const Id& id, Ref<Object> holder) {
        if (!holder) throw std::invalid_argument("holder");
        std::vector<Ref<Object>>& present = Present(id);
        if (std::ranges::find(present, holder) == present.end()) present.push_back(std::move(holder));
    }
    /// Gives how many are left; 0: the resource is free.
    int RemoveHolder(const Id& id, const Ref<Object>& holder) {
        std::erase(Present(id), holder);
        return CheckHasHolders(id) ? int(holders[id].size()) : 0;
    }
    void ClearHolders(const Id& id) { holders.erase(id); }

    bool CheckHasHolders(const Id& id) {
        if (!Present(id).empty()) return true;
        ClearHolders(id);
        return false;
    }
    bool HasAnyHolders() const {
        auto isHeld = [](const auto& each) {
            return std::ranges::any_of(each.second, [](const Ref<Object>& holder) { return bool(holder); });
        };
        return std::ranges::any_of(holders, isHeld);
    }

private:
    std::vector<Ref<Object>>& Present(const Id& id) {
        std::vector<Ref<Object>>& present = holders[id];
        std::erase_if(present, [](const Ref<Object>& holder) { return !holder; });
        return present;
    }

    std::map<Id, std::vector<Ref<Object>>> holders;
};

}
