/*
 * Puts a tutorial hole over a target node and passes the player's tap on to it. Init picks the
 * target and pins the view to it. Press only remembers the position, and Click later replays the
 * whole press on the target and reports to TutorScreen. isPassed closes the view to input after
 * the first tap or after HideView, until Init opens it again.
 */
#include "level/tutorial/TutorHighlightView.h"
#include "core/SceneSingleton.h"
#include "engine/animator/Animator.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "level/people/Guest.h"
#include "level/stations/Interactable.h"
#include "level/stations/TaskQueue.h"
#include "ui/widgets/CanvasPin.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<TutorHighlightView>(), true);

void TutorHighlightView::Describe(Fields& f) { f(FIELDS(finger, outline)); }

void TutorHighlightView::Init(const HoleTarget& hole, const TutorScreenArgs& step) {
    target = hole.target;
    // For a guest with an itemReceiver the hole follows that receiver, and the taps go there too.
    if (Ref<Guest> guest = target->Get<Guest>(); guest && guest->itemReceiver) target = guest->itemReceiver;
    needClickOnTarget = !step.NoFingers;
    isPassed = false;
    finger->SetActive(!step.NoFingers);
    outline->SetActive(step.ShowOutline);
    node->scale = hole.size;
    auto& pin = *node->Get<CanvasPin>();
    pin.SetOffset(hole.offset);
    pin.SetTarget(target);
    SetActive(true);
}

void TutorHighlightView::HideView() {
    isPassed = true;
    node->Get<Animator>()->SetTrigger("Hide");
}

Rect TutorHighlightView::OnScreen() const { return Layout::OnScreen(*node); }

void TutorHighlightView::Press(Vec2 at) { pressedAt = at; }

/// The staff do this next, whatever else had been asked of them.
static void MakeRoomFor(const Interactable& station) {
    // The queue is found by the station's servantRole, so only that role's tasks are cleared.
    if (Ref<TaskQueue> queue = TaskQueue::GetInstance(station.servantRole)) queue->Clear(true);
}

void TutorHighlightView::Click() {
    if (isPassed || !target) return;
    isPassed = true;   // it hands on one tap at most
    // A copy of the reference, because the handlers called below may lead to a new Init that
    // changes target, while the screen must hear which node was tapped.
    const Ref<Node> tapped = target;
    if (Ref<PointerTarget> hears = needClickOnTarget ? tapped->Get<PointerTarget>() : Ref<PointerTarget>()) {
        if (Ref<Interactable> station = tapped->Get<Interactable>()) MakeRoomFor(*station);
        hears->Press(pressedAt);
        // The target may vanish in its own Press or Release, so the reference is tested again
        // before each further call.
        if (hears) hears->Release(pressedAt);
        if (hears) hears->Click();
    }
    SceneSingleton<TutorScreen> screen;
    if (screen) screen->OnActionCompleted(tapped);
}

}
