#include "ui/windows/BackButtonController.h"
#include "core/ISceneLoader.h"
#include "engine/Log.h"
#include "engine/object/ClassName.h"
#include "engine/ui/Pointer.h"
#include <algorithm>

namespace velmora {

static constexpr std::string_view order[] = {
    "TutorHandler",
    "WindowsHandler",
    "FurnishedPlaceHandler",
    "BackCoreLobbyHandler",
    "GameHandler",
    "EmptyMenuHandler",
};

BackButtonController::BackButtonController() { Listen<&BackButtonController::OnBackKey>(pointer.OnBackKey); }

void BackButtonController::RemoveBlocker(std::string_view id) {
    auto found = std::find(blockers.begin(), blockers.end(), id);
    if (found != blockers.end()) blockers.erase(found);
}

void BackButtonController::OnBackKey() {
    if (scenes->LoadingInProgress()) return;
    if (!blockers.empty()) return Log::Info("BackButtonController. Blockers prevents using. FirstBlocker:'{0}'", blockers.front());
    for (std::string_view name : order)
        for (BackButtonHandler& handler : handlers)
            if (ClassName(handler) == name)
                if (std::function<void()> command = handler.GetCommand()) return command();
}

}
