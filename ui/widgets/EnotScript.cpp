#include "ui/widgets/EnotScript.h"
#include "core/sound/Sound.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<EnotScript>(), true);

static Ref<EnotScript> current;

Ref<EnotScript> EnotScript::Enot() { return current; }

void EnotScript::Describe(Fields& f) { f(FIELDS(animator, isShownFirst)); }

void EnotScript::OnStart() {
    if (isShownFirst) Show();
}

void EnotScript::Show() {
    if (current && !(current == Ref(this))) current->animator->SetBool("IsShown", false);
    current = this;
    animator->SetBool("IsShown", true);
}

void EnotScript::Tap() {
    Sound::Play(AudioEvent::BubbleAppear);
    if (!(current == Ref(this))) return Show();
    animator->SetTrigger("Tap");
}

}
