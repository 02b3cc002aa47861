#include "ui/lobby/ActivityBlocker.h"
#include <algorithm>

namespace velmora {

ActivityBlocker::ActivityBlocker(std::string id) : blockerId(std::move(id)) {
    blockers.ids.push_back(blockerId);
    blockers.OnChanged();
}

ActivityBlocker::~ActivityBlocker() {
    blockers.ids.erase(std::ranges::find(blockers.ids, blockerId));
    blockers.OnChanged();
}

}
