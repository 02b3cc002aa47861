#include "app/EntryPoint.h"
#include "core/sound/Sound.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/Templates.h"

namespace velmora {

void EntryPoint::Describe(Fields& f) { f(FIELDS(startMenuParent, startMenu)); }

void EntryPoint::OnStart() {
    Sound::PlayMusic(AudioEvent::Music_Menu);
    Templates::Make(startMenu, *startMenuParent);
}

}
