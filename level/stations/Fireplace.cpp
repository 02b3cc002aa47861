/*
 * Runs the fire from lighting to burning out, passes its changes on to the scene, and lets guests
 * warm themselves at it. Being enabled is the same as burning, so EnableWarm and DisableWarm
 * switch the component itself, and OnUpdate counts warmProcess from 0 to 1. The relay turns the
 * fire's two events into scene callbacks. WarmTask does not listen to them but asks IsWarm on each
 * update, and keeps a separate progress for its guest.
 */
#include "level/stations/Fireplace.h"
#include "core/EventManager.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "core/utils/ObjectPool.h"
#include "engine/animator/Animator.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/value/Operations.h"
#include "level/help/HintController.h"
#include "level/people/BaseCharacter.h"
#include "ui/widgets/Timer.h"

namespace velmora {

static const bool fireplaceAreKnown = (ComponentTypes::Add<Fireplace, FireplaceEventRelay>(),
                                       Operations::Add<&Fireplace::EnableWarm, &Fireplace::DisableWarm, &Fireplace::IsWarm>(), true);

void Fireplace::Describe(Fields& f) { f(FIELDS(WarmDuration, Animator, timer, onEnableWarm, onDisableWarm)); }

void Fireplace::Timer::Describe(Fields& f) { f(FIELDS(animator, fillImage)); }

void Fireplace::Timer::SetEnabled(bool enabled) const {
    if (animator) animator->SetBool("enabled", enabled);
}

void Fireplace::Timer::SetFillAmount(float share) const {
    if (fillImage) fillImage->SetFill(share);
}

// The end of the level puts the fire out by the same way as burning down does, so animator, timer
// and listeners all hear of it.
void Fireplace::OnEnable() { Listen<Level_End, &Fireplace::DisableWarm>(); }

void Fireplace::EnableWarm() {
    // Set back before anything is shown, so a fire that is lit again starts with a full timer.
    warmProcess = 0;
    SetEnabled(true);
    if (Animator) Animator->SetBool("Fire", true);
    timer.SetEnabled(true);
    UpdateTimerFill();
    onEnableWarm.Raise(*node);
}

void Fireplace::OnUpdate() {
    if (warmProcess >= 1) return;
    // Adds the share of this frame: with a WarmDuration of 15, a frame of 0.15 seconds adds 0.01.
    warmProcess += Clock::Delta() / WarmDuration;
    UpdateTimerFill();
    if (warmProcess >= 1) DisableWarm();
}

void Fireplace::DisableWarm() {
    // Has to come before SetEnabled, since IsWarm is true only while the component is enabled. The
    // event carries the seconds burnt: a share of 0.4 of 15 seconds gives 6. A fire that is
    // already out sends no such event, but onDisableWarm is still raised below.
    if (IsWarm()) EventManager::Fire(Game_FireplaceDisabled{warmProcess * WarmDuration});
    SetEnabled(false);
    if (Animator) Animator->SetBool("Fire", false);
    timer.SetEnabled(false);
    onDisableWarm.Raise(*node);
}

void FireplaceEventRelay::Describe(Fields& f) { f(FIELDS(invokeAppropriateEventOnEnable, onEnableWarm, onDisableWarm)); }

void FireplaceEventRelay::OnEnable() {
    // The events tell only of changes, so a relay that is enabled later can catch up here with the
    // state the fire is in now.
    if (invokeAppropriateEventOnEnable && firePlace) firePlace->IsWarm() ? OnEnableWarm() : OnDisableWarm();
}

void FireplaceEventRelay::OnStart() {
    if (!firePlace) return;
    Listen<&FireplaceEventRelay::OnEnableWarm>(firePlace->onEnableWarm);
    Listen<&FireplaceEventRelay::OnDisableWarm>(firePlace->onDisableWarm);
}

namespace {

/// A guest waits by the fire until he is warm: {"WarmTask": "$fireplace", "warmDuration": 5}. That takes so many seconds of a burning
/// fire. Whoever is called away goes on where he was.
class WarmTask : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(fireplaceObj, warmDuration)); }
    void OnStart() override {
        fireplace = *fireplaceObj ? (*fireplaceObj)->Find<Fireplace>() : Ref<Fireplace>();
        // Without a fire the task could never end well, so it throws; a missing pool or
        // HintController below only costs the bar.
        if (!fireplace) throw std::runtime_error("there is no fireplace");
        const Ref<ObjectPool> pool = fireplace->node->Find<ObjectPool>();
        const Ref<BaseCharacter> guest = Get<BaseCharacter>();
        SceneSingleton<HintController> above;
        if (!pool || !above) return;
        Node& bar = pool->Get(*above->node);
        timers = bar.FindAll<TimeSlider>();
        timerAnimator = bar.Find<Animator>();
        ShowProgress();
        // The bar hangs at the guest's bubblePin, or at the task's own node when there is no guest
        // or no pin.
        for (const Ref<TimeSlider>& timer : timers) timer->Show(guest && guest->bubblePin ? guest->bubblePin : Ref<Node>(&Own()));
        // Set to the opposite of the truth so that the first OnUpdate sees a change and triggers
        // the right look. If the fire burns, warming is false here, and the exchange there finds
        // false against true and shows "Warm".
        warming = !fireplace->IsWarm();
    }
    TaskStatus OnUpdate() override {
        if (!fireplace) return TaskStatus::Failure;
        const bool isWarm = fireplace->IsWarm();
        // Stores the new state and compares the old one in a single step, so the trigger is set
        // once per change and not on every frame.
        if (std::exchange(warming, isWarm) != isWarm) Show(isWarm ? "Warm" : "Freeze");
        if (isWarm) {
            // With a warmDuration of 5, half a second beside a burning fire adds 0.1. While it is
            // out nothing is added, and nothing is lost.
            warmProcess += Clock::Delta() / *warmDuration;
            ShowProgress();
        }
        return warmProcess < 1 ? TaskStatus::Running : TaskStatus::Success;
    }
    void OnEnd() override {
        // Must come before timerAnimator is cleared, or the trigger would reach nobody.
        // warmProcess is left alone here, so an interrupted guest keeps his warmth until
        // OnTreeEnd.
        Show("Hide");
        timers.clear();
        timerAnimator = {};
    }
    void OnTreeEnd() override { warmProcess = 0; }   // the next guest comes out of the cold, too

    void Show(const char* look) const {
        if (timerAnimator) timerAnimator->SetTrigger(look);
    }
    void ShowProgress() const {
        for (const Ref<TimeSlider>& timer : timers)
            if (timer) timer->SetProgress(warmProcess);
    }

    Var<Ref<Node>> fireplaceObj;
    Var<float> warmDuration{5};
    float warmProcess = 0;
    Ref<Fireplace> fireplace;
    std::vector<Ref<TimeSlider>> timers;
    Ref<Animator> timerAnimator;
    bool warming = false;
};

const bool fireplaceIsKnown = (TreeTasks::Add<WarmTask>(), true);
}

}
