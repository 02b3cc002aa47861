/*
 * Runs queued tap callbacks one per tap, and near the animation's end calls the background click
 * instead.
 */
#include "ui/windows/WindowClickActions.h"
#include "engine/animator/Animator.h"

namespace velmora {

static constexpr float nearlyOver = 0.7f;

void WindowClickActions::DoNextClickAction() {
    if (steps.empty()) return;
    // Taken out before the call, so the callback may itself set new steps.
    const std::function<void()> next = std::move(steps.front());
    steps.erase(steps.begin());
    if (next) next();
}

void WindowClickActions::DoInfoSkipAnimation(const Ref<Animator>& animator, const std::function<void()>& baseBackgroundClick) {
    const bool isNearlyOver = animator && animator->NormalizedTime() > nearlyOver && !animator->IsFading();
    if (!isNearlyOver) return DoNextClickAction();
    if (baseBackgroundClick) baseBackgroundClick();
}

}
