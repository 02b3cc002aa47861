/*
 * Registers the settings applier and the sound manager as singles of the container, and makes
 * ButtonSoundClicker known as a component.
 */
#include "core/Installer.h"
#include "core/sound/ButtonSoundClicker.h"
#include "core/sound/SoundManager.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static const Installer settings("AudioSettingsApplier", [](Container& c) { c.Single<AudioSettingsApplier>(); });
template struct Components<ButtonSoundClicker>;
static const Installer manager("SoundManager", [](Container& c) { c.Single<SoundManager>(); });

}
