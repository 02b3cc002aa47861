/*
 * Registers the settings controller, also under IStateControllerInterface, and makes the music and
 * sound buttons known as component types.
 */
#include "core/Installer.h"
#include "core/settings/SettingsController.h"
#include "core/settings/SoundSwitches.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static const Installer settingsControllerInstaller("SettingsController", [](Container& c) {
    c.Single<SettingsController>().As<IStateControllerInterface>();
    ComponentTypes::Add<MusicButton, SoundButton>();
});
}
