#pragma once
#include "engine/object/Object.h"
#include <algorithm>

namespace velmora {

/// While anyone blocks, only forced saves run. A blocker that is destroyed blocks no more.
class StateSaveBlockHolder {
public:
    bool IsLocked() const {
        return std::ranges::any_of(blockers, [](const Ref<Object>& blocker) { return bool(blocker); });
    }
    void AddBlocker(Ref<Object> blocker) {
        RemoveBlocker(blocker);
        blockers.push_back(blocker);
    }
    void RemoveBlocker(Ref<Object> blocker) { std::erase(blockers, blocker); }

private:
    std::vector<Ref<Object>> blockers;
};

}
