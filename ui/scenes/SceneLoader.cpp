/*
 * Takes requests for a scene, lets them through one at a time and brings each scene in by its life
 * type. A Single scene goes to ReplaceAll, which loads it alone; others go to Replace, which first
 * sees to the scene that must stand beside and then to the wanted one. Load hands hotels to
 * HotelLoader and the rest to ScenesLoadingController. A std::exception out of this leads to
 * ReturnToStartMenu while the turn is still held, and then on to the caller.
 */
#include "ui/scenes/SceneLoader.h"
#include "core/EventManager.h"
#include "core/events/SceneEvents.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/object/Scenes.h"
#include "ui/loading/LoadingScreen.h"
#include "ui/scenes/HotelLoader.h"
#include "ui/scenes/SceneStateProvider.h"
#include "ui/scenes/ScenesLoadingController.h"
#include "ui/scenes/ScenesStaticData.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class LoadBundleFailedWindow;

using namespace ScenesStaticData;

static void LogFinished(std::string_view what, double start) {
    Log::Info("[SceneLoaderLogger] {0} finished in {1:F1} ms", what, (Clock::RealNow() - start) * 1000);
}

Task<> SceneLoader::LoadScene(std::string name) {
    if (name.empty()) throw std::invalid_argument("SceneName is null or empty");
    if (sceneStates.GetSceneLifeType(name) == SceneLifeType::None)
        throw std::runtime_error("The handler for loading scene: " + name + " wasn't found");
    // Asked before the wait for a turn: a scene that stands now is to begin anew, while one that
    // an earlier request in the queue brings is left as it is by Change.
    const bool isRestart = sceneStates.IsLoaded(name);
    ++requests;
    AtEnd ended([this] { --requests; });
    auto turn = co_await turns.Enter();
    // co_await is not allowed inside a catch block, so the exception is kept here until the menu
    // is back.
    std::exception_ptr failure;
    try {
        co_await Change(name, isRestart);
    } catch (const std::exception&) { failure = std::current_exception(); }
    if (!failure) co_return;
    co_await ReturnToStartMenu(name);
    std::rethrow_exception(failure);
}

Task<> SceneLoader::Change(std::string name, bool isRestart) {
    if (!isRestart && sceneStates.IsLoaded(name)) co_return;   // an earlier request has brought it
    const double start = Clock::RealNow();
    Log::Info("[SceneLoaderLogger] Execution started");
    if (sceneStates.GetSceneLifeType(name) == SceneLifeType::Single) co_await ReplaceAll(name);
    else co_await Replace(name, isRestart);
    LogFinished("Execution", start);
}

Task<> SceneLoader::ReplaceAll(std::string name) {
    const double start = Clock::RealNow();
    Log::Info("[SceneLoaderLogger] Started LoadSceneCommand {0}", name);
    // Taken before the load, which ends these scenes: afterwards their number, and so that of the
    // Complete events due, would be lost.
    const std::vector<std::string> left = sceneStates.GetLoadedScenes(SceneLifeType::Hotel);
    for (std::size_t i = 0; i < left.size(); ++i) EventManager::Fire(UnloadingHotelBegin());
    co_await loading.LoadSceneByTemplate(name, true);
    for (std::size_t i = 0; i < left.size(); ++i) EventManager::Fire(UnloadingHotelComplete());
    LogFinished("LoadSceneCommand " + name, start);
}

Task<> SceneLoader::Replace(std::string name, bool isRestart) {
    loadingScreen.Show(name);
    const std::string beside = sceneStates.GetDependencyScene(name);
    // Between the hotels of the game and an event's, the interface changes too: nobody stays behind with the wrong one.
    if (sceneStates.GetSceneLifeType(name) == SceneLifeType::Hotel && !sceneStates.IsLoaded(beside)) UnloadAll(SceneLifeType::Hotel);
    // The neighbour comes first, and the start menu goes just before the wanted scene: if
    // GameScene fails, the menu still stands.
    for (std::string scene : {beside, name}) {
        if (scene.empty()) continue;
        if (scene == name) UnloadAll(SceneLifeType::Single);
        // A restart spares nothing of this type, so the neighbour is loaded anew too; otherwise a
        // scene that stands already is kept.
        UnloadAll(sceneStates.GetSceneLifeType(scene), isRestart ? "" : scene);
        co_await Load(scene);
    }
    loadingScreen.Hide();
}

Task<> SceneLoader::Load(std::string name) {
    if (sceneStates.IsLoaded(name)) co_return;
    const double start = Clock::RealNow();
    Log::Info("[SceneLoaderLogger] Started LoadSceneCommand {0}", name);
    if (sceneStates.GetSceneLifeType(name) == SceneLifeType::Hotel) co_await hotels.Load(name);
    else if (sceneStates.GetLoadedHotelScene().empty()) co_await loading.LoadSceneByTemplate(name, false);
    else co_await loading.LoadScene(name, false, {.autoShowLoading = false, .autoHideLoading = false, .updateProgressbar = false});
    LogFinished("LoadSceneCommand " + name, start);
}

void SceneLoader::UnloadAll(SceneLifeType lifeType, std::string_view except) {
    // The list holds copies of the names, so unloading does not disturb the loop.
    for (const std::string& name : sceneStates.GetLoadedScenes(lifeType))
        if (name != except) Unload(name);
}

void SceneLoader::Unload(const std::string& name) {
    const bool isHotel = sceneStates.GetSceneLifeType(name) == SceneLifeType::Hotel;
    if (isHotel) EventManager::Fire(UnloadingHotelBegin());
    Log::Info("Scene '{0}' unload started", name);
    scenes.Unload(name);
    if (isHotel) EventManager::Fire(UnloadingHotelComplete());
}

Task<> SceneLoader::ReturnToStartMenu(std::string failed) {
    // Runs on each way out, also when a Single scene still stands or when loading the menu throws.
    AtEnd told([this] {
        loadingScreen.Hide();
        windows.ShowWindow(windowType<LoadBundleFailedWindow>, "SceneLoader");
    });
    UnloadAll(SceneLifeType::Hotel);
    UnloadAll(SceneLifeType::UI);
    if (!sceneStates.GetLoadedScenes(SceneLifeType::Single).empty()) co_return;
    co_await loading.LoadSceneByTemplate(std::string(failed == EntryPointSceneName ? RestartSceneName : EntryPointSceneName), true);
}

}
