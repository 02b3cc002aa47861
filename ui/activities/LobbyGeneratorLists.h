#pragma once
#include "core/kinds/MainMenuType.h"
#include <string_view>
#include <vector>

namespace velmora {

/// Which generators a kind of lobby has, by name and in order.
struct LobbyGeneratorList {
    MainMenuType menu;
    std::vector<std::string_view> onEnable;   // asked once when the player enters
    std::vector<std::string_view> always;
};

/// None for a lobby without generators.
const LobbyGeneratorList* FindLobbyGeneratorList(MainMenuType menu);

}
