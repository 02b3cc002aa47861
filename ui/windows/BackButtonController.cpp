/*
 * Passes the back key to the first handler that has something to do, unless a scene is loading or
 * a blocker is set.
 */
#include "ui/windows/BackButtonController.h"
#include "core/ISceneLoader.h"
#include "engine/Log.h"
#include "engine/ui/Pointer.h"
#include <algorithm>

namespace velmora {

BackButtonController::BackButtonController() { Listen<&BackButtonController::OnBackKey>(pointer.OnBackKey); }

void BackButtonController::RemoveBlocker(std::string_view id) {
    auto found = std::find(blockers.begin(), blockers.end(), id);
    // Takes away one entry at most, and an unknown id changes nothing.
    if (found != blockers.end()) blockers.erase(found);
}

void BackButtonController::OnBackKey() {
    if (scenes->LoadingInProgress()) return;
    if (!blockers.empty()) return Log::Info("BackButtonController. Blockers prevents using. FirstBlocker:'{0}'", blockers.front());
    std::vector<BackButtonHandler*> inTurn;
    for (BackButtonHandler& handler : handlers) inTurn.push_back(&handler);
    // The lowest turn comes first, and handlers with equal turns keep their order.
    std::ranges::stable_sort(inTurn, {}, &BackButtonHandler::turn);
    // An empty command passes the key on, and the first real one ends the search.
    for (BackButtonHandler* handler : inTurn)
        if (std::function<void()> command = handler->GetCommand()) return command();
}

}
