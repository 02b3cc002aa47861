#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "state/progress/LocationInfo.h"

namespace velmora {

class HotelLocationInfosFacade;
class IProgressControllerFacade;
class LoadingScreen;
class SceneStateProvider;
class Scenes;

/// Brings a hotel in: its content, its scene and its lobby. Without the content it takes the newest hotel that the device has.
class HotelLoader : public Object {
public:
    /// Ends when the player stands in the lobby; throws when no hotel could be loaded, or when another one is on its way.
    Task<> Load(std::string name);
    bool IsLoading() const { return isLoading; }

    /// The newest hotel that the player has reached and the device has. The last resort is the first hotel, whatever the device has.
    /// None when all of them are in the list.
    Task<LocationInfoRef> FindAvailableHotel(std::vector<std::string> ignoreList);

private:
    SceneStateProvider& sceneStates = Inject();
    Scenes& scenes = Inject();
    LoadingScreen& loadingScreen = Inject();
    Lazy<IProgressControllerFacade> progress = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
    bool isLoading = false;
};

}
