/*
 * Fills a bar to a value, at once through Init or over time through InitAsync. Both send the value
 * through Respond, which bends it by the curve, and Show turns the result into a fill between 0
 * and 1. The text keeps to the value before bending.
 */
#include "ui/widgets/AnimatedProgressBar.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<AnimatedProgressBar>;

void AnimatedProgressBar::Describe(Fields& f) { f(FIELDS(images, vfx, progressText, fillDuration)); }

void AnimatedProgressBar::OnDisable() {
    animation.Kill();
    // A killed animation may have stopped halfway. Forgetting its target lets a later InitAsync to
    // the same positive value go on from there.
    lastCurrentValue = 0;
    if (vfx) vfx->SetActive(false);
}

float AnimatedProgressBar::Respond(float value) {
    displayCurrentValue = std::min(value, maxValue);
    const bool isBent = progressFillAnimationCurve && displayCurrentValue < maxValue;
    // The curve gets the value itself, not its share of the whole: if it gives 1.5 at 4, the bar
    // shows 6 and the text 4. A full bar is not bent.
    return displayCurrentValue * (isBent ? (*progressFillAnimationCurve)(displayCurrentValue) : 1);
}

void AnimatedProgressBar::Show(float value) {
    shown = value;
    const float fill = maxValue > 0 ? std::clamp(value / maxValue, 0.f, 1.f) : 0;
    if (images.empty()) node->box.fill = fill;
    for (const Ref<Node>& image : images) image->box.fill = fill;
    // A bar 200 wide and filled to 0.75 puts it 50 to the right of the middle.
    if (vfx) vfx->position.x = node->rect.w * (fill - 0.5f);
}

void AnimatedProgressBar::UpdateText() {
    if (progressText) progressText->SetText(Format("{0}/{1}", int(std::floor(displayCurrentValue)), maxValue));
}

void AnimatedProgressBar::Init(float currentValue, float newMaxValue, std::optional<Curve> fillCurve) {
    if (newMaxValue <= 0) return Log::Error("AnimatedProgressBarBase init failed. Max value must be > 0");
    ++calls;
    animation.Kill();
    if (vfx) vfx->SetActive(false);
    lastCurrentValue = currentValue;
    maxValue = newMaxValue;
    progressFillAnimationCurve = std::move(fillCurve);
    Show(Respond(currentValue));
    UpdateText();
}

Task<> AnimatedProgressBar::InitAsync(float currentValue, float newMaxValue, float animDuration) {
    maxValue = newMaxValue;
    const float target = Respond(currentValue);
    if (std::abs(target - lastCurrentValue) <= 1e-6f * std::max(std::abs(target), std::abs(lastCurrentValue))) co_return;
    // A later call raises the counter, so one that was overtaken leaves the newer one's spark
    // burning.
    const int call = ++calls;
    const bool isGrowing = shown < target;
    const float seconds = isGrowing && shown < maxValue ? (animDuration >= 0 ? animDuration : fillDuration) : 0;
    if (vfx) vfx->SetActive(isGrowing);
    lastCurrentValue = target;
    animation.Replace(Tween::Value(shown, target, seconds,
                                   [this](float value) {
                                       Show(value);
                                       UpdateText();
                                   })
                          .For(this)
                          .Ease(Ease::Linear));
    // Waits on its own handle, since the member may hold another animation by then.
    co_await Tween(animation).Ended();
    if (vfx && call == calls) vfx->SetActive(false);
}

}
