#pragma once
#include "core/ISceneLoader.h"
#include "core/kinds/SceneLifeType.h"
#include "engine/object/Inject.h"
#include "engine/task/Semaphore.h"

namespace velmora {

class BundleSceneManager;
class HotelLoader;
class LoadingScreen;
class SceneStateProvider;
class Scenes;
class ScenesLoadingController;
class WindowManager;

/// Changes scenes, one request after the other, behind the loading screen. A hotel stands beside the lobby's scene and replaces
/// the hotel before it; a scene of life type Single replaces all. A scene that stands already begins anew.
///
/// When a change fails, the player comes back to the start menu, and whoever asked for the scene hears the failure.
class SceneLoader : public Object, public ISceneLoader {
public:
    bool LoadingInProgress() const override { return requests > 0; }
    Task<> LoadScene(std::string name) override;

private:
    Task<> Change(std::string name, bool isRestart);
    Task<> ReplaceAll(std::string name);
    Task<> Replace(std::string name, bool isRestart);
    Task<> Load(std::string name);
    void UnloadAll(SceneLifeType lifeType, std::string_view except = "");
    void Unload(const std::string& name);
    Task<> ReturnToStartMenu(std::string failed);

    Scenes& scenes = Inject();
    SceneStateProvider& sceneStates = Inject();
    ScenesLoadingController& loading = Inject();
    HotelLoader& hotels = Inject();
    LoadingScreen& loadingScreen = Inject();
    WindowManager& windows = Inject();
    Semaphore turns;
    int requests = 0;
};

}
