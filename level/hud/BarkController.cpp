/*
 * Shows spoken lines in pooled bubbles and decides what puts them away. The controller takes a
 * bubble from the pool for the line's skin and hands it the line; the bubble then follows its
 * speaker, keeps itself on the screen and hides by time, by a tap on it or by a call. Lines that
 * end with a tap anywhere also wait in a queue, and the blocker is active as long as that queue
 * holds something.
 */
#include "level/hud/BarkController.h"
#include "core/events/TutorialEvents.h"
#include "core/time/PauseController.h"
#include "engine/animator/Animator.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "engine/ui/TouchEventTrigger.h"
#include "ui/widgets/CanvasPin.h"

namespace velmora {

template struct Components<BarkBubble, BarkController>;

void BarkBubble::Describe(Fields& f) { f(FIELDS(text, speechFrame, tapToContinue)); }

void BarkBubble::Play(const Ref<Node>& point, BarkLine said) {
    line = std::move(said);
    text->SetTerm(line.term);
    tapToContinue->SetActive(line.pause);
    // The value -1 means no time limit, as OnUpdate acts only from 0 upwards. Real time is used so
    // that a line which pauses the game can still run out.
    hidesAt = line.seconds > 0 ? Clock::RealNow() + line.seconds : -1;
    node->Get<CanvasPin>()->SetTarget(point);
    // This comes after the line is stored, since OnEnable reads line.pause.
    SetActive(true);
}

void BarkBubble::OnEnable() {
    // A bubble from the pool may still carry the shift of an earlier line.
    speechFrame->position = {};
    if (line.pause) pause.PauseBy(*this);
}

// The pause ends here and not in Hide, so the game stands until the bubble has really gone.
void BarkBubble::OnDisable() { pause.UnpauseBy(*this); }

void BarkBubble::Hide() {
    hidesAt = Clock::RealNow();   // and again, if it was put away on its way out
    node->Get<Animator>()->SetTrigger("Disappear");
}

void BarkBubble::Click() {
    if (line.hideAction != BarkHideAction::TapBark) return;
    Hide();
    // The callback is taken out before it is called, so a second tap during the way out does not
    // call it again.
    if (auto tell = std::exchange(line.onHideClick, nullptr)) tell();
}

void BarkBubble::OnUpdate() {
    if (hidesAt >= 0 && Clock::RealNow() >= hidesAt) Hide();
}

/// How far a line has to move to lie inside another one.
static float WayInside(float from, float length, float outerFrom, float outerLength) {
    // A start at -30 in a screen from 0 gives +30.
    if (from < outerFrom) return outerFrom - from;
    // With a screen of 800, a frame of 100 at 750 gives -50; one at 300 gives 0.
    return std::min(0.f, outerFrom + outerLength - from - length);
}

void BarkBubble::OnLateUpdate() {
    if (line.allowOffscreen) return;
    const Rect screen = Layout::OnScreen(*node->Parent()), seen = Layout::OnScreen(*speechFrame);
    // The measured place includes last frame's shift. Without taking it off, a frame just moved
    // inside would need no shift, jump back out and flicker.
    const Vec2 unmoved = Vec2{seen.x, seen.y} - speechFrame->position;
    speechFrame->position = {WayInside(unmoved.x, seen.w, screen.x, screen.w), WayInside(unmoved.y, seen.h, screen.y, screen.h)};
}

void BarkController::Describe(Fields& f) { f(FIELDS(pool, barkPoolCriticalRecommendation, bubblesLayer, blocker)); }

void BarkController::OnEnable() {
    Listen<&BarkController::HideOldest>(blocker->Get<TouchEventTrigger>()->PointerClickEvent);
    Listen<Tutor_Tapped, &BarkController::HideOldest>();
    ShowQueue();
}

Ref<BarkBubble> BarkController::Play(const Ref<Node>& point, BarkLine line) {
    const Ref<ObjectPool>& from = line.skin == BarkSkinType::Default ? pool : barkPoolCriticalRecommendation;
    Ref<BarkBubble> bubble = from->Get(*bubblesLayer).Get<BarkBubble>();
    // This has to happen before the line is moved into the bubble below.
    if (line.hideAction == BarkHideAction::TapScreen) tapQueue.push_back(bubble);
    bubble->Play(point, std::move(line));
    ShowQueue();
    return bubble;
}

void BarkController::HideOldest() {
    if (tapQueue.empty()) return;
    // An empty reference is skipped but still popped, so it cannot hold up those behind it.
    if (Ref<BarkBubble> oldest = tapQueue.front()) oldest->Hide();
    tapQueue.pop_front();
    ShowQueue();
}

void BarkController::ShowQueue() { blocker->SetActive(!tapQueue.empty()); }

}
