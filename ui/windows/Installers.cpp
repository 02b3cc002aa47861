#include "core/Installer.h"
#include "engine/object/Container.h"
#include "ui/windows/BackButtonHandlers.h"
#include "ui/windows/WindowBackgroundController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const Installer windows("WindowsInstaller", [](Container& c) {
    c.Single<WindowManager>();
    c.Single<WindowsHandler>().As<BackButtonHandler>();
    c.Single<ShowQuitWindow>();
    c.Single<EmptyMenuHandler>().As<BackButtonHandler>();
});
static const Installer background("WindowBackgroundController", [](Container& c) { c.Single<WindowBackgroundController>(); });
static const Installer backButton("BackButtonController",
                                  [](Container& c) { c.Single<BackButtonController>().As<IStateControllerInterface>(); });

}
