/*
 * Matches a list of lobby types against the open lobby; with no lobby open, just an empty list or
 * a None in it passes.
 */
#include "shop/OfferUtils.h"
#include "core/SceneSingleton.h"
#include "ui/lobby/MainMenuController.h"
#include <algorithm>

namespace velmora {

bool OfferUtils::CanScheduleBeShownInCurrentLobby(const std::vector<MainMenuType>& availableMainMenuTypes) {
    SceneSingleton<MainMenuController> lobby;
    return availableMainMenuTypes.empty() || std::ranges::any_of(availableMainMenuTypes, [&](MainMenuType menu) {
        return menu == MainMenuType::None || (lobby && lobby->MenuType() == menu);
    });
}

}
