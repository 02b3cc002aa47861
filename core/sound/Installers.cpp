#include "core/Installer.h"
#include "core/sound/SoundManager.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer settings("AudioSettingsApplier", [](Container& c) { c.Single<AudioSettingsApplier>(); });
static const Installer manager("SoundManager", [](Container& c) { c.Single<SoundManager>(); });

}
