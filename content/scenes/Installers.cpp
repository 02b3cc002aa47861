/*
 * Registers the scene services with the container, one instance of each. The loader and the
 * loading controller are also bound to interfaces, so whoever asks for those need not know the
 * concrete classes.
 */
#include "content/scenes/BundleSceneManager.h"
#include "content/scenes/HotelLoader.h"
#include "content/scenes/SceneLoader.h"
#include "content/scenes/SceneStateProvider.h"
#include "content/scenes/ScenesLoadingController.h"
#include "core/Installer.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer sceneLoader("SceneLoaderInstaller", [](Container& c) {
    c.Single<SceneLoader>().As<ISceneLoader>();
    c.Single<SceneStateProvider>();
    c.Single<HotelLoader>();
    c.Single<BundleSceneManager>();
});

static const Installer scenesLoading("ScenesLoadingController",
                                     [](Container& c) { c.Single<ScenesLoadingController>().As<IStateControllerInterface>(); });

}
