#pragma once
#include "core/sound/AudioEvent.h"
#include "engine/object/Component.h"
#include "engine/ui/PointerTarget.h"

namespace velmora {

/// Someone in the hotel who is happy when the player taps him.
class ClickablePet : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override;
    void Click() override;

private:
    AudioEvent voice = AudioEvent::Unknown;   // none: its animator says something itself
};

}
