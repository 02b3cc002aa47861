#include "core/Installer.h"
#include "core/sound/ButtonSoundClicker.h"
#include "core/sound/SoundManager.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static const Installer settings("AudioSettingsApplier", [](Container& c) { c.Single<AudioSettingsApplier>(); });
static const bool isKnown = (ComponentTypes::Add<ButtonSoundClicker>(), true);
static const Installer manager("SoundManager", [](Container& c) { c.Single<SoundManager>(); });

}
