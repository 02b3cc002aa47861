/*
 * Shows and hides the level's interface through its animator, opens the pause window and hands out
 * bubbles for guests. Both GetBubble methods search the same list, by role or by look, and pass
 * the pool they find to Take, which has it put a bubble on bubblesLayer.
 */
#include "level/hud/StageUI.h"
#include "engine/animator/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class PauseWindow;

template struct Components<StageUI>;

void StageUI::Describe(Fields& f) { f(FIELDS(bubbles, bubblesLayer, pauseButton, animator)); }

void StageUI::OnEnable() { Listen<&StageUI::OnPauseBtnClicked>(pauseButton->OnClick); }

void StageUI::Show(bool instant) {
    SetActive(true);
    animator->SetBool("IsHidden", false);
    // A Disable trigger still pending from an earlier Hide could otherwise switch off the
    // interface that is just being shown.
    animator->ResetTrigger("Disable");
    if (instant) animator->SetTrigger("Instant");
}

// Does nothing when already inactive. With dontDisable the interface is hidden, but its animator
// is not told to disable it.
void StageUI::Hide(bool instant, bool dontDisable) {
    if (!IsActive()) return;
    animator->SetBool("IsHidden", true);
    if (instant) animator->SetTrigger("Instant");
    if (!dontDisable) animator->SetTrigger("Disable");
}

void StageUI::OnPauseBtnClicked() {
    if (!windows.IsWindowOpened<PauseWindow>()) windows.ShowWindow(windowType<PauseWindow>, "level");
}

Ref<IGuestBubble> StageUI::GetBubble(ServantRole role) {
    for (const BubblePool& each : bubbles)
        if (each.Servant == role) return Take(each.Pool);
    // No pool serves this role; the caller gets an empty reference.
    return {};
}

Ref<IGuestBubble> StageUI::GetBubble(BubbleType type) {
    for (const BubblePool& each : bubbles)
        if (each.BubbleType == type) return Take(each.Pool);
    return {};
}

Ref<IGuestBubble> StageUI::Take(const Ref<ObjectPool>& pool) { return pool->Get(*bubblesLayer).Get<IGuestBubble>(); }

}
