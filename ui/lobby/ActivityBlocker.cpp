/*
 * Keeps a list of ids that hold back the lobby's activities and calls OnChanged after each change
 * to it. The named calls allow an id once, while ActivityBlocker objects may add the same id
 * several times.
 */
#include "ui/lobby/ActivityBlocker.h"
#include "engine/Log.h"
#include <algorithm>

namespace velmora {

void ActivityBlockers::AddActivityBlocker(std::string blockerId) {
    if (HasActivityBlocker(blockerId)) return Log::Error("AddActivityBlocker failed, blockerId already exist: blockerId={0};", blockerId);
    ids.push_back(std::move(blockerId));
    OnChanged();
}

void ActivityBlockers::RemoveActivityBlocker(std::string_view blockerId) {
    if (!HasActivityBlocker(blockerId)) return Log::Error("RemoveActivityBlocker failed, blockerId not exist: blockerId={0};", blockerId);
    ClearActivityBlocker(blockerId);
}

void ActivityBlockers::ClearActivityBlocker(std::string_view blockerId) {
    auto found = std::ranges::find(ids, blockerId);
    if (found == ids.end()) return;
    // Removes one entry: of two with the same id the other remains, and HasActivityBlocker still
    // says true.
    ids.erase(found);
    OnChanged();
}

bool ActivityBlockers::HasActivityBlocker(std::string_view blockerId) const { return std::ranges::find(ids, blockerId) != ids.end(); }

/// Several may stand under one id; the last that ends frees the lobby.
ActivityBlocker::ActivityBlocker(std::string id) : blockerId(std::move(id)) {
    // Goes past AddActivityBlocker, which would refuse a second entry and leave the two objects
    // sharing one.
    blockers.ids.push_back(blockerId);
    blockers.OnChanged();
}

ActivityBlocker::~ActivityBlocker() { blockers.ClearActivityBlocker(blockerId); }

}
