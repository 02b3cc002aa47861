/*
 * Puts the scene services into the container as single instances when the two named installers
 * run. SceneLoader and ScenesLoadingController are bound to an interface too, and the conditional
 * event is added as a component type, so that scene files can name it.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/scenes/HotelLoader.h"
#include "ui/scenes/LevelReachedConditionalEvent.h"
#include "ui/scenes/SceneLoader.h"
#include "ui/scenes/SceneStateProvider.h"
#include "ui/scenes/ScenesLoadingController.h"

namespace velmora {

static const Installer sceneLoader("SceneLoaderInstaller", [](Container& c) {
    c.Single<SceneLoader>().As<ISceneLoader>();
    c.Single<SceneStateProvider>();
    c.Single<HotelLoader>();
    c.Single<BundleSceneManager>();
    ComponentTypes::Add<LevelReachedConditionalEvent>();
});

static const Installer scenesLoading("ScenesLoadingController",
                                     [](Container& c) { c.Single<ScenesLoadingController>().As<IStateControllerInterface>(); });

}
