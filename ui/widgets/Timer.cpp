/*
 * Drives two bars that are pinned over a node of the level. One counts the game's time in its
 * update and asks to leave when that is used up, the other shows whatever share its owner sets.
 * Both appear and leave through the same two helpers.
 */
#include "ui/widgets/Timer.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/value/Operations.h"
#include "state/wallet/BoostersController.h"
#include "ui/widgets/CanvasPin.h"

namespace velmora {

static const bool timerAreKnown = (ComponentTypes::Add<Timer, TimeSlider>(), Operations::Add<&Timer::Hide>(), true);

void Timer::Describe(Fields& f) { f(FIELDS(bar, diCog)); }
void TimeSlider::Describe(Fields& f) { f(FIELDS(Bar)); }

static void PinTo(Component& widget, const Ref<Node>& point) {
    widget.node->Get<CanvasPin>()->SetTarget(point);
    widget.SetActive(true);
}

static void Leave(const Component& widget) {
    // Without an Animator nothing happens here, and the widget stays active.
    if (Ref<Animator> animator = widget.node->Find<Animator>()) animator->SetTrigger("Hide");
}

void Timer::ShowFrom(const Ref<Node>& point, float startTime, float time) {
    // This also sets the passed time to zero, so the start time has to be stored after it.
    SetDuration(time);
    passed = startTime;
    Fill();
    diCog->SetActive(boosters->IsBoosterActive(BoosterName::SuperStation));
    PinTo(*this, point);
}

void Timer::SetDuration(float seconds) {
    duration = seconds;
    passed = 0;
}

void Timer::Hide() const { Leave(*this); }

// 3 of 10 seconds fill 0.3 of the bar, and 12 of 10 still fill it just once.
void Timer::Fill() { bar->SetFill(std::min(1.f, passed / duration)); }

void Timer::OnUpdate() {
    passed += Clock::Delta();
    Fill();
    if (passed >= duration) Hide();
}

void TimeSlider::SetProgress(float share) {
    // The share is kept as it came and only the picture is limited: after 1.3 the bar is full, but
    // Progress() returns 1.3.
    progress = share;
    Bar->SetFill(std::clamp(share, 0.f, 1.f));
}

void TimeSlider::Show(const Ref<Node>& point) { PinTo(*this, point); }
void TimeSlider::Hide() const { Leave(*this); }

}
