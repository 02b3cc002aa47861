#include "ui/widgets/SceneViews.h"
#include "core/events/LevelEvents.h"
#include "engine/animator/AnimationEvents.h"
#include "engine/animator/Animator.h"
#include "engine/ui/ComponentTypes.h"
#include "state/configs/LocksController.h"
#include <algorithm>

namespace velmora {

static const bool sceneViewsAreKnown = [] {
    ComponentTypes::Add<SpriteColorizer, FlowerSkin, RoomGhostBubble, UpdateDependingOnChildren, IgnoreLayoutElementMatch,
                        HideBeforeLevel>();
    AnimationEvents::Add<&FlowerSkin::IncreaseStage, &FlowerSkin::ResetStage, &RoomGhostBubble::Appear, &RoomGhostBubble::Disappear>();
    return true;
}();

void FlowerSkin::IncreaseStage() {
    ++stage;
    InvokeCurrentStageEvent();
}

void FlowerSkin::InvokeCurrentStageEvent() {
    Invoke(everyStageEvent, *node);
    if (stage < stageEvents.size()) Invoke(stageEvents[stage], *node);
}

void RoomGhostBubble::Describe(Fields& f) { f(FIELDS(animator)); }

void RoomGhostBubble::Appear() {
    SetActive(true);
    animator->Play("Appear");
}

void RoomGhostBubble::Disappear() { animator->CrossFade("Disappear", 0.15f * animator->ClipSeconds()); }

bool UpdateDependingOnChildren::HasAnyActiveChildren() const {
    return childHolder && std::ranges::any_of(childHolder->Children(), [](const auto& child) { return child->IsActiveSelf(); });
}

void IgnoreLayoutElementMatch::SetLayoutElement(Ref<Node> element) {
    if (isBound && layoutElement) layoutElement->box.isFloating = startIgnoreLayout;
    layoutElement = element;
    isBound = true;
    startIgnoreLayout = element && element->box.isFloating;
    UpdateLayoutElement();
}

void IgnoreLayoutElementMatch::UpdateLayoutElement() {
    if (layoutElement) layoutElement->box.isFloating = !node->IsActiveSelf();
}

void HideBeforeLevel::OnStart() {
    if (!locksController.IsLocked(lockId)) return;
    Listen<Level_Complete, &HideBeforeLevel::OnLevelComplete>();
    SetActive(false);
}

void HideBeforeLevel::OnLevelComplete() {
    if (!locksController.IsLocked(lockId)) SetActive(true);
}

}
