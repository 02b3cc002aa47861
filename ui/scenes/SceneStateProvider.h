#pragma once
#include "core/kinds/SceneLifeType.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "state/progress/LocationInfo.h"
#include <string>
#include <vector>

namespace velmora {

class Assets;
class HotelLocationInfosFacade;
struct HotelBranch;
class ProgressControllerFacade;
class Scenes;

/// What kind each scene is, and which of them stand.
class SceneStateProvider : public Object {
public:
    SceneState GetState(std::string_view sceneName) const;
    bool IsLoaded(std::string_view sceneName) const { return GetState(sceneName) == SceneState::Loaded; }
    /// Those that stand, in the order in which they came.
    std::vector<std::string> GetLoadedScenes(SceneLifeType lifeType) const;
    /// Empty when there is none.
    std::string GetLoadedHotelScene() const;
    /// Several may share a scene: the one in which the player is comes first. None for a scene without a hotel.
    LocationInfoRef GetHotelOf(std::string_view sceneName) const;

    /// None and an error in the log for a name that nobody knows.
    SceneLifeType GetSceneLifeType(std::string_view sceneName) const;
    /// The scene that must stand beside this one. Empty for most. An event's lobby stands before the newest hotel.
    std::string GetDependencyScene(std::string_view sceneName) const;

private:
    const HotelBranch* FindBranchOf(std::string_view hotelScene) const;

    Scenes& scenes = Inject();
    Lazy<Assets> assets = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
    Lazy<ProgressControllerFacade> progress = Inject();
};

}
