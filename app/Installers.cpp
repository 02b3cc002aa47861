/*
 * Adds the components of the start's scenes to the known types when the installers are run.
 */
#include "app/EntryPoint.h"
#include "app/consent/GdprSceneController.h"
#include "core/Installer.h"
#include "engine/ui/ComponentTypes.h"
#include "ui/menu/StartMenu.h"

namespace velmora {

static const Installer startUp("StartUp", [](Container&) { ComponentTypes::Add<GdprSceneController, EntryPoint, StartMenu>(); });
}
