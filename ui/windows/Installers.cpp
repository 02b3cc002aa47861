/*
 * Registers the window services, the back key's controller and its handlers with the container,
 * each as a single object.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "ui/windows/BackButtonHandlers.h"
#include "ui/windows/LobbyWindowStateDispatcher.h"
#include "ui/windows/WindowBackgroundController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const Installer windows("WindowsInstaller", [](Container& c) {
    c.Single<WindowManager>();
    // Registered under the base class, the handlers reach BackButtonController through its
    // All<BackButtonHandler>.
    c.Single<WindowsHandler>().As<BackButtonHandler>();
    // As a LobbyStep it can wait for its turn in the lobby; EmptyMenuHandler requires it by its
    // own type.
    c.Single<ShowQuitWindow>().As<LobbyStep>();
    c.Single<BackCoreLobbyHandler>().As<BackButtonHandler>();
    c.Single<EmptyMenuHandler>().As<BackButtonHandler>();
    ComponentTypes::Add<LobbyWindowStateDispatcher>();
});
static const Installer background("WindowBackgroundController", [](Container& c) { c.Single<WindowBackgroundController>(); });
static const Installer backButton("BackButtonController",
                                  [](Container& c) { c.Single<BackButtonController>().As<IStateControllerInterface>(); });

}
