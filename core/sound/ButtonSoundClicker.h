#pragma once
#include "core/sound/AudioEvent.h"
#include "engine/object/Component.h"
#include "engine/record/Fields.h"

namespace velmora {

/// Says how a button sounds where its look does not tell.
class ButtonSoundClicker : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(sound)); }
    AudioEvent sound = AudioEvent::CommonButtonTap;
};

}
