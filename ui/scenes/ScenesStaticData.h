#pragma once
#include "core/kinds/MainMenuType.h"
#include <string>

/// The scenes that every game has. Hotels are scenes too; the configuration names them.
namespace velmora::ScenesStaticData {

inline constexpr std::string_view ConsentSceneName = "Consent";
inline constexpr std::string_view EntryPointSceneName = "EntryPoint";   // the start menu
inline constexpr std::string_view RestartSceneName = "RestartScene";    // the same, after a reload
inline constexpr std::string_view HotelUISceneName = "GameScene";       // the lobby, and the interface of levels

/// An event's lobby has one of its own, also where it stands before a hotel of the event: "LunaParkGameScene".
inline std::string LobbySceneName(MainMenuType lobby) {
    return (lobby == MainMenuType::Main ? "" : std::string(ToText(lobby))) + std::string(HotelUISceneName);
}
inline bool IsEventLobby(std::string_view scene) {
    MainMenuType lobby{};
    return scene != HotelUISceneName && scene.ends_with(HotelUISceneName) &&
           FromText(scene.substr(0, scene.size() - HotelUISceneName.size()), lobby);
}

}
