#include "ui/widgets/SceneViews.h"
#include "core/events/LevelEvents.h"
#include "engine/animator/AnimationEvents.h"
#include "engine/animator/Animator.h"
#include "engine/ui/ComponentTypes.h"
#include "state/configs/LocksController.h"

namespace velmora {

static const bool areKnown = [] {
    ComponentTypes::Add<SpriteColorizer, FlowerSkin, RoomGhostBubble, HideBeforeLevel>();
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

void RoomGhostBubble::Appear() {
    SetActive(true);
    animator->Play("Appear");
}

void RoomGhostBubble::Disappear() { animator->CrossFade("Disappear", 0.15f * animator->ClipSeconds()); }

void HideBeforeLevel::OnStart() {
    if (!locksController.IsLocked(lockId)) return;
    Listen<Level_Complete, &HideBeforeLevel::OnLevelComplete>();
    SetActive(false);
}

void HideBeforeLevel::OnLevelComplete() {
    if (!locksController.IsLocked(lockId)) SetActive(true);
}

}
