/*
 * Tints frozen guests, lets the tint pulse and thaws them. FreezeController holds the colour and
 * the frozen flag, FreezingPulse drives the colour with a tween, and AlpsGuest sets mood and
 * animator to match. WarmGuest merely starts the animation: the thaw itself comes from
 * CharacterWarm, which feeds the state's progress into SetTintColor until the flag drops and
 * Game_GuestWarmed is fired.
 */
#include "level/people/Freezing.h"
#include "core/EventManager.h"
#include "core/events/HotelPlayEvents.h"
#include "engine/animator/Animator.h"
#include "engine/animator/StateHook.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/Operations.h"
#include "ui/people/Person.h"
#include <algorithm>

namespace velmora {

static constexpr Color ownColors;

void FreezeController::Describe(Fields& f) { f(FIELDS(FreezedMaterial)); }

void FreezeController::OnDraw(Canvas& canvas) {
    if (tint != ownColors) canvas.Tint(tint);
}

void FreezeController::SetFreezedMaterial() {
    isFrozen = true;
    UpdateTintColor(FreezedMaterial, 0);
}

// Changes the colour and not the flag: factor 0 shows the given colour, 1 his own.
void FreezeController::UpdateTintColor(Color color, float factor) { tint = Mix(color, ownColors, factor); }

void FreezeController::SetTintColor(Color color, float factor) {
    const bool isWarm = factor == 1;
    // The event needs a change from frozen to factor 1, so a second call with 1 is silent. A
    // factor below 1 marks him as frozen, even if he was not.
    if (std::exchange(isFrozen, !isWarm) && isWarm) EventManager::Fire(Game_GuestWarmed{});
    UpdateTintColor(color, factor);
}

void FreezeController::OnDisable() {
    isFrozen = false;
    tint = ownColors;
}

void FreezingPulse::Describe(Fields& f) { f(FIELDS(gradient, colorFactor, duration, loops, isBackAndForth)); }

void FreezingPulse::PrepareFreezeMaterial() {
    if (const Ref<FreezeController> cold = node->Find<FreezeController>(false)) {
        cold->SetFreezedMaterial();
        // The call before sets the flag but also the cold tint, so his own colours are put back
        // until a wave begins.
        cold->UpdateTintColor(ownColors, 1);
    }
}

void FreezingPulse::SetTint(float position) {
    if (const Ref<FreezeController> cold = node->Find<FreezeController>(false))
        cold->UpdateTintColor(gradient(position), colorFactor(position));
}

void FreezingPulse::Freeze() {
    // Linear, because the gradient and the curve give the wave its shape.
    Tween wave =
        Tween::Value(0, 1, duration, [this](float position) { SetTint(position); }).Ease(Ease::Linear).Scaled().For(this).Repeat(loops);
    if (isBackAndForth) wave.BackAndForth();
    mainSequence.Replace(wave);
}

void FreezingPulse::Unfreeze() {
    // The wave has to end first, or its next step would tint him again. The frozen flag stays as
    // it was.
    KillSequence();
    if (const Ref<FreezeController> cold = node->Find<FreezeController>(false)) cold->UpdateTintColor(ownColors, 1);
}

int AlpsGuest::EnabledFrozenCount() { return int(std::ranges::count_if(Enlisted<AlpsGuest>::All(), &AlpsGuest::IsFrozen)); }

bool AlpsGuest::IsFrozen() const {
    const Ref<FreezeController> cold = node->Find<FreezeController>();
    return cold && cold->IsFrozen();
}

void AlpsGuest::Show(bool isCold) {
    if (const Ref<Animator> animator = node->Find<Animator>()) animator->SetBool("Freezing", isCold);
    if (const Ref<Person> person = node->Find<Person>()) person->SetMood(isCold ? "cold" : "glad");
}

void AlpsGuest::WarmGuest() {
    Show(false);
    if (const Ref<Animator> animator = node->Find<Animator>()) animator->SetTrigger("Warm");
}

void AlpsGuest::FreezeGuest() {
    Show(true);
    if (const Ref<FreezeController> cold = node->Find<FreezeController>()) cold->SetFreezedMaterial();
}

void AlpsGuest::OnDisable() {
    Enlisted<AlpsGuest>::Leave(*this);
    Show(false);
}

namespace {

/// Somebody frozen is himself again when the state has been played through, or something else interrupts it.
struct CharacterWarm : StateHook {
    void OnUpdate(Animator& animator) override { Thaw(animator, std::clamp(animator.NormalizedTime(), 0.f, 1.f)); }
    void OnExit(Animator& animator) override { Thaw(animator, 1); }
    static void Thaw(const Animator& animator, float share) {
        const Ref<FreezeController> cold = animator.node->FindAbove<FreezeController>();
        // The colour is mixed here and again in UpdateTintColor, so at share 0.5 about a quarter
        // of the cold is left. Once share 1 has cleared the flag, later updates and OnExit do
        // nothing.
        if (cold && cold->IsFrozen()) cold->SetTintColor(Mix(cold->InitialTintColor(), ownColors, share), share);
    }
};

const bool freezingAreKnown =
    (ComponentTypes::Add<FreezeController, FreezingPulse, AlpsGuest>(), StateHooks::Add<CharacterWarm>(),
     Operations::Add<&FreezingPulse::PrepareFreezeMaterial, &FreezingPulse::Freeze, &FreezingPulse::Unfreeze, &FreezingPulse::KillSequence,
                     &AlpsGuest::IsFrozen, &AlpsGuest::WarmGuest, &AlpsGuest::FreezeGuest>(),
     true);
}

}
