#pragma once
#include <string_view>

/// The scenes that every game has. Hotels are scenes too; the configuration names them.
namespace velmora::ScenesStaticData {

inline constexpr std::string_view ConsentSceneName = "Consent";
inline constexpr std::string_view EntryPointSceneName = "EntryPoint";   // the start menu
inline constexpr std::string_view RestartSceneName = "RestartScene";    // the same, after a reload
inline constexpr std::string_view HotelUISceneName = "GameScene";       // the lobby, and the interface of levels

}
