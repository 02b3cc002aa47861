#include "app/EntryPoint.h"
#include "core/sound/Sound.h"

namespace velmora {

void EntryPoint::OnStart() { Sound::PlayMusic(AudioEvent::Music_Menu); }

}
