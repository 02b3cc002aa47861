/*
 * All places share one list, whose last entry is the present one. Show hides the present place and
 * moves its own to the end; Hide takes its own out and shows whichever is last then. Places that
 * are gone are dropped whenever Enot looks.
 */
#include "ui/widgets/EnotScript.h"
#include "core/sound/Sound.h"
#include "engine/animator/AnimationEvents.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static const bool enotScriptIsKnown =
    (ComponentTypes::Add<EnotScript>(), AnimationEvents::Add<&EnotScript::Show, &EnotScript::Hide, &EnotScript::Tap>(), true);

/// In the order in which he was there, the present place last.
static std::vector<Ref<EnotScript>> places;

Ref<EnotScript> EnotScript::Enot() {
    std::erase_if(places, [](const Ref<EnotScript>& place) { return !place; });
    return places.empty() ? Ref<EnotScript>() : places.back();
}

void EnotScript::Describe(Fields& f) { f(FIELDS(animator, isShownFirst)); }

void EnotScript::OnStart() {
    if (isShownFirst) Show();
}

void EnotScript::Show() {
    const Ref<EnotScript> current = Enot(), own = this;
    if (current == own) return animator->SetTrigger("Tap");
    if (current) current->animator->SetBool("IsShown", false);
    // Keeps a place from being listed twice: after A, B and A again the list is B, A, and hiding A
    // leads back to B.
    std::erase(places, own);
    places.push_back(own);
    animator->SetBool("IsShown", true);
}

void EnotScript::Hide() {
    std::erase(places, Ref<EnotScript>(this));
    animator->SetBool("IsShown", false);
    if (const Ref<EnotScript> before = Enot()) before->animator->SetBool("IsShown", true);
}

void EnotScript::Tap() {
    Sound::Play(AudioEvent::BubbleAppear);
    Show();
}

}
