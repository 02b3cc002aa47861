/*
 * Prepares the optional features and starts the menu's music on each start, but logs the device's
 * id only on the first.
 */
#include "app/EntryPoint.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/device/DeviceInfo.h"
#include "core/sound/Sound.h"
#include "engine/Log.h"

namespace velmora {

void EntryPoint::OnStart() {
    if (!std::exchange(initialized, true)) Log::Info("Your unique device id: {0}", DeviceId());   // testers are known by it
    optionalFeatures.Prepare();
    Sound::PlayMusic(AudioEvent::Music_Menu);
}

}
