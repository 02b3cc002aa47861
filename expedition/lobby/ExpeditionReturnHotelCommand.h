#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"

namespace velmora {

class BundleSceneManager;
class ISceneLoader;
class ProgressControllerFacade;

/// The way from an island to the hotel. A second press while one goes on changes nothing.
class ExpeditionReturnHotelCommand : public Object {
public:
    /// Where the player came from.
    void GoHome();
    /// To the hotel whose levels bring energy, and on to the next level there.
    void Execute();

private:
    Task<> Go(bool isPlayWanted);

    ISceneLoader& scenes = Inject();
    ProgressControllerFacade& progress = Inject();
    BundleSceneManager& hotels = Inject();
    Task<> going;
};

}
