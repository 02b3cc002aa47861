/*
 * A click plays the Happy state and the voice, if one is set. It does nothing without an Animator
 * or while Happy still plays.
 */
#include "ui/widgets/ClickablePet.h"
#include "core/sound/Sound.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<ClickablePet>;

void ClickablePet::Describe(Fields& f) { f(FIELDS(voice)); }

void ClickablePet::Click() {
    Ref<Animator> pet = node->Get<Animator>();
    if (!pet || pet->IsIn("Happy")) return;
    pet->Play("Happy");
    if (voice != AudioEvent::Unknown) Sound::Play(voice);
}

}
