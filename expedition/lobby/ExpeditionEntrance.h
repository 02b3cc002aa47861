#pragma once
#include "core/SceneSingleton.h"
#include "engine/task/Task.h"

namespace velmora {

class Expedition;
class ExpeditionBundlesController;
class ISceneLoader;
class LevelStarter;
class WindowManager;

/// The way from the hotel to an island. It waits until no window is open, and gives up when a level begins meanwhile.
class ExpeditionEntrance : public Object {
public:
    void Enter(Expedition& expedition);
    bool IsGoing() const { return !going.IsDone(); }
    bool hasToldOfEnergy = false;   // since the game began

private:
    Task<> Go(Ref<Expedition> expedition);

    ExpeditionBundlesController& bundles = Inject();
    ISceneLoader& scenes = Inject();
    WindowManager& windows = Inject();
    SceneSingleton<LevelStarter> starter;
    Task<> going;
};

}
