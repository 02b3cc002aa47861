/*
 * Sorts scene names into life types and tells which scenes stand, worked out on each call from the
 * loaded nodes, the hotels' configuration, the progress and the assets; no result is kept.
 * SceneLoader builds on the answers: the life type decides what a scene replaces, and the
 * dependency names its neighbour. A hotel and its scene may have different names, so the searches
 * compare both.
 */
#include "ui/scenes/SceneStateProvider.h"
#include "engine/Log.h"
#include "engine/asset/Assets.h"
#include "engine/object/Scenes.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/scenes/ScenesStaticData.h"
#include <algorithm>

namespace velmora {

using namespace ScenesStaticData;

static constexpr std::string_view beforeTheHotel[] = {ConsentSceneName, EntryPointSceneName, RestartSceneName};

SceneState SceneStateProvider::GetState(std::string_view sceneName) const {
    Ref<Node> scene = scenes.Find(sceneName);
    if (!scene) return SceneState::NotLoaded;
    // A node that is there but inactive counts as in process, not as standing; GetLoadedScenes
    // leaves it out too.
    return scene->IsActiveSelf() ? SceneState::Loaded : SceneState::InProcess;
}

std::vector<std::string> SceneStateProvider::GetLoadedScenes(SceneLifeType lifeType) const {
    std::vector<std::string> names;
    for (const Node* scene : scenes.Loaded())
        if (scene->IsActiveSelf() && GetSceneLifeType(scene->name) == lifeType) names.push_back(scene->name);
    return names;
}

std::string SceneStateProvider::GetLoadedHotelScene() const {
    std::vector<std::string> loaded = GetLoadedScenes(SceneLifeType::Hotel);
    return loaded.empty() ? "" : loaded.front();
}

LocationInfoRef SceneStateProvider::GetHotelOf(std::string_view sceneName) const {
    const HotelLocationInfosProvider& known = hotels->LocationInfosProvider();
    LocationInfoRef current = progress->CurrentProgress().CurrentLocation();
    if (current && known.GetLocationName(current->Name) == sceneName) return current;
    // After the current hotel, one of this very name wins over one whose configuration merely
    // points to the scene.
    if (LocationInfoRef named = known.GetLocationInfo(sceneName, true)) return named;
    for (const auto& [name, info] : known.GetAllInfos())
        if (known.GetLocationName(name) == sceneName) return info;
    return nullptr;
}

SceneLifeType SceneStateProvider::GetSceneLifeType(std::string_view sceneName) const {
    if (std::ranges::count(beforeTheHotel, sceneName)) return SceneLifeType::Single;
    if (sceneName == HotelUISceneName || IsEventLobby(sceneName)) return SceneLifeType::UI;
    // Hotels must be asked before the assets: a hotel's scene lies under "scenes/" as well and
    // would otherwise pass for Single, which replaces all.
    if (FindBranchOf(sceneName)) return SceneLifeType::Hotel;
    if (assets->Has("scenes/" + std::string(sceneName))) return SceneLifeType::Single;
    Log::Error("SceneLifeTypeProvider error: try get unavailable scene life type, sceneName={0};", sceneName);
    return SceneLifeType::None;
}

/// A hotel's scene has the hotel's name, or the one that its balance gives.
const HotelBranch* SceneStateProvider::FindBranchOf(std::string_view hotelScene) const {
    for (const HotelLocationInfosProvider& branch : hotels->AllProviders())
        for (const auto& [name, main] : branch.GetAllMainInfos(true))
            if (name == hotelScene || branch.GetLocationName(name) == hotelScene) return FindHotelBranch(branch.Id());
    return nullptr;
}

std::string SceneStateProvider::GetDependencyScene(std::string_view sceneName) const {
    if (IsEventLobby(sceneName)) return hotels->LocationInfosProvider().GetLocationName((*progress)["Core"]->LastLocationName());
    if (GetSceneLifeType(sceneName) != SceneLifeType::Hotel) return "";
    const HotelBranch* branch = FindBranchOf(sceneName);
    // The id of an event's branch goes before the common name, as in "LunaParkGameScene";
    // OldNewYork of the Core branch gets plain "GameScene".
    return (branch && branch->isOfEvent ? std::string(branch->id) : "") + std::string(HotelUISceneName);
}

}
