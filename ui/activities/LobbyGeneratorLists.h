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
    std::string_view scene = {};   // of an event's lobby, which EventLobby leads to
};

/// None for a lobby without generators.
const LobbyGeneratorList* FindLobbyGeneratorList(MainMenuType menu);
/// None for a scene that is no event's lobby.
const LobbyGeneratorList* FindEventLobby(std::string_view scene);

}
