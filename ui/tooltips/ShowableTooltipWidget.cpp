/*
 * Fades a bubble in and out by moving through Hidden, Showing, Shown and Hiding. Hide can come
 * from a caller, the timer in OnUpdate or a press elsewhere. Its fade ends in End, which switches
 * the node off; OnDisable then sets the state back to Hidden, so a bubble that is switched off
 * halfway starts afresh as well.
 */
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "engine/object/Scenes.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Pointer.h"
#include "ui/tooltips/TooltipBase.h"

namespace velmora {

template struct Components<ShowableTooltipWidget>;

static constexpr float fadeTime = 0.2f;

void ShowableTooltipWidget::Describe(Fields& f) { f(FIELDS(hideOnInput)); }

void ShowableTooltipWidget::OnEnable() { Listen<&ShowableTooltipWidget::OnDown>(pointer.OnDown); }

void ShowableTooltipWidget::OnDisable() {
    fade.Kill();
    state = State::Hidden;
    SetActive(false);   // else half of it would stand there for good once what it belongs to is shown again
}

void ShowableTooltipWidget::Toggle(float autoHideDelay) {
    if (state == State::Shown) Hide();
    else if (state == State::Hidden) Show(autoHideDelay);
}

void ShowableTooltipWidget::Show(float autoHideDelay) {
    // Only a hidden bubble starts from nothing; one that is still fading out turns back from the
    // alpha it has.
    if (state == State::Hidden) node->alpha = 0;
    SetActive(true);
    // The time counts from this call, fade included: Show(4) at 10.0 starts hiding at 14.0.
    // Showing again sets it anew, and 0 means no limit.
    hidesAt = autoHideDelay > 0 ? Clock::RealNow() + autoHideDelay : 0;
    state = State::Showing;
    fade.Replace(Tween::Fade(node, 1, fadeTime).For(this).OnComplete([this] { state = State::Shown; }));
}

void ShowableTooltipWidget::Hide() {
    if (!IsActive() || state == State::Hidden || state == State::Hiding) return;
    hidesAt = 0;
    state = State::Hiding;
    fade.Replace(Tween::Fade(node, 0, fadeTime).For(this).OnComplete([this] { End(); }));
    HidingStarted();
}

void ShowableTooltipWidget::End() {
    SetActive(false);
    // Told after the node is off, when OnDisable has already reset the state.
    Hidden();
}

void ShowableTooltipWidget::OnUpdate() {
    if (hidesAt > 0 && Clock::RealNow() >= hidesAt) Hide();
}

void ShowableTooltipWidget::OnDown(Vec2 at) {
    if (hideOnInput && !HearsPress(scenes.Stage(), *node, at)) Hide();
}

}
