#pragma once
#include "core/StateController.h"
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <string>

namespace velmora {

class LoadingScreen;
class PauseController;
class Scenes;

/// What the loading screen does while one scene is loaded.
struct SceneLoadingParams {
    bool autoShowLoading = true;
    bool autoHideLoading = true;   // as soon as the bar is full
    bool updateProgressbar = true;
    float progressDisplayThreshold = 1;   // the scene's share of the bar

    /// As each scene wants it.
    static SceneLoadingParams GetTemplate(std::string_view sceneName);
};

/// Loads one scene and tells the game that it does. To change scenes, ask ISceneLoader.
class ScenesLoadingController : public StateControllerBase {
public:
    CallbackList<> BeforeLoadingStart, BeforeLoadingFinish;
    CallbackList<bool> LoadingStateChangeEvent;

    /// Also as long as the loading screen covers the game.
    bool IsLoading() const;

    /// Ends when the scene is in place; throws when it can't be loaded, or when another one is on its way.
    /// `alone` ends all others.
    Task<> LoadScene(std::string name, bool alone, SceneLoadingParams params);
    Task<> LoadSceneByTemplate(std::string name, bool alone) { return LoadScene(name, alone, SceneLoadingParams::GetTemplate(name)); }

private:
    Task<> LoadNow(std::string name, bool alone, SceneLoadingParams params);
    void SetLoading(bool loading);

    Scenes& scenes = Inject();
    LoadingScreen& loadingScreen = Inject();
    PauseController& pause = Inject();
    bool isLoading = false;
};

}
