/*
 * Makes a subtree invisible and deaf to taps, or brings it back, through one shared helper; the
 * node stays active throughout, and an empty node is passed over.
 */
#include "ui/windows/UIConcealer.h"
#include "engine/Log.h"
#include "engine/animator/Animator.h"

namespace velmora {

// Each flag picks what is touched. Revealing sets alpha to 1 and interactable to true, whatever
// they were before.
static void Apply(Node& root, UIConcealer::What what, bool isVisible) {
    if (what.handleRaycastsBlocking) root.isInteractable = isVisible;
    if (what.handleAlpha) root.alpha = isVisible ? 1 : 0;
    if (!what.handleAnimator) return;
    if (Ref<Animator> animator = root.Get<Animator>()) animator->SetEnabled(isVisible);
}

void UIConcealer::Conceal(const Ref<Node>& visibleRoot, std::string_view logPrefix, What what) {
    if (!visibleRoot) return;
    Apply(*visibleRoot, what, false);
    if (!logPrefix.empty()) Log::Info("{0}UI Concealed. S:{1}, F:{2}", logPrefix, Clock::RealNow(), Clock::Frame());
}

void UIConcealer::Reveal(const Ref<Node>& visibleRoot, std::string_view logPrefix, What what) {
    if (!visibleRoot) return;
    Apply(*visibleRoot, what, true);
    if (!logPrefix.empty()) Log::Info("{0}UI Revealed. S:{1}, F:{2}", logPrefix, Clock::RealNow(), Clock::Frame());
}

}
