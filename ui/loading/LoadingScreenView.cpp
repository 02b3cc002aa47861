/*
 * Moves a loading bar towards the progress it is given, frame by frame. SetProgress stores the
 * target in actualProgress, Move brings visualProgress after it, and Show draws the fill and puts
 * the rider at its end. GdprLoadingScreenView adds a slow creep past the target once the bar has
 * caught up.
 */
#include "ui/loading/LoadingScreenView.h"
#include "engine/Random.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "ui/loading/GdprLoadingScreenView.h"
#include <algorithm>

namespace velmora {

static constexpr float catchingUp = 5;      // of what is missing, in each second
static constexpr float leastSpeed = 0.3f;   // of the bar, in each second
static constexpr float creeping = 0.05f;    // the same while there is no progress
static constexpr float furthestAhead = 0.1f;
static constexpr float almostFull = 0.98f;

template struct Components<LoadingScreenView, GdprLoadingScreenView>;

void LoadingScreenView::Describe(Fields& f) { f(FIELDS(progressBar, rider, loaders)); }

void LoadingScreenView::ChooseLoader() {
    if (loaders.empty()) return;
    const Ref<Node>& chosen = Random::Shared().ElementOf(loaders);
    for (const Ref<Node>& loader : loaders) loader->SetActive(loader == chosen);
}

void LoadingScreenView::SetProgress(float progress, bool force) {
    progress = std::clamp(progress, 0.f, 1.f);
    if (force || progress < actualProgress) visualProgress = progress;
    actualProgress = progress;
    Show();
}

void LoadingScreenView::OnUpdate() {
    Move(Clock::UnscaledDelta());
    Show();
}

void LoadingScreenView::Move(float seconds) {
    const float missing = actualProgress - visualProgress;
    // The speed is five times the gap: from 0 towards 1, a frame of 0.1 seconds covers 0.5. Below
    // a gap of 0.06 the least speed takes over, and min ends the bar exactly on the target, as a
    // comparison with 1 needs.
    if (missing > 0) visualProgress = std::min(actualProgress, visualProgress + std::max(missing * catchingUp, leastSpeed) * seconds);
}

void LoadingScreenView::Show() {
    progressBar->SetFill(visualProgress);
    rider->position.x = progressBar->node->rect.w * visualProgress;
}

void GdprLoadingScreenView::Move(float seconds) {
    LoadingScreenView::Move(seconds);
    if (visualProgress < actualProgress || IsProgressComplete()) return;
    const float furthest = std::min(actualProgress + furthestAhead, almostFull);
    // At a progress of 0.5 the bar creeps to 0.6, at 0.95 to 0.98. The outer max keeps a bar that
    // stands at 0.99 from falling back to 0.98.
    visualProgress = std::max(visualProgress, std::min(furthest, visualProgress + creeping * seconds));
}

}
