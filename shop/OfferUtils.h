#pragma once
#include "core/kinds/MainMenuType.h"
#include <vector>

namespace velmora::OfferUtils {

/// Whether an offer for these lobbies shows in the one that is open. No lobby named, or None among them: in each.
bool CanScheduleBeShownInCurrentLobby(const std::vector<MainMenuType>& availableMainMenuTypes);

}
