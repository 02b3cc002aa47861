#pragma once
#include "core/SceneSingleton.h"
#include "engine/task/Task.h"
#include "state/progress/LevelId.h"

namespace velmora {

class BundleSceneManager;
class GameController;
class GameState;
class ISceneLoader;
class LevelTutorialController;
class ProgressControllerFacade;
class Scenes;
class SuperHardLevelController;
class TutorialSkipController;

/// Brings developers and testers to any level, whether the player has come so far or not.
class LevelJump : public Object {
public:
    /// Into the lobby of its hotel, where it is the next one. The player knows what the levels before it teach, and without `withLessons`
    /// also what has opened on the way.
    Task<> To(std::string branch, LevelId target, bool withLessons = true);
    /// Brings him beyond the last lesson of the ordinary hotels, if he isn't there yet.
    void OpenCoreFeatures();
    /// From the start of the program into the running level, past questions and lessons.
    Task<> Play(LevelId target);

private:
    Lazy<GameState> game = Inject();
    Lazy<ProgressControllerFacade> progress = Inject();
    Lazy<SuperHardLevelController> superHardLevel = Inject();
    Lazy<BundleSceneManager> bundleScenes = Inject();
    Lazy<ISceneLoader> sceneLoader = Inject();
    Lazy<Scenes> scenes = Inject();
    Lazy<TutorialSkipController> skipped = Inject();
    Lazy<LevelTutorialController> lessons = Inject();
    SceneSingleton<GameController> hotel;
};

}
