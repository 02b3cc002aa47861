/*
 * Registers three scene components and lets animations call four of their methods, then grows a
 * flower stage by stage and shows or fades out a speech bubble.
 */
#include "ui/widgets/SceneViews.h"
#include "engine/animator/AnimationEvents.h"
#include "engine/animator/Animator.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static const bool sceneViewsAreKnown = [] {
    ComponentTypes::Add<SpriteColorizer, FlowerSkin, RoomGhostBubble>();
    AnimationEvents::Add<&FlowerSkin::IncreaseStage, &FlowerSkin::ResetStage, &RoomGhostBubble::Appear, &RoomGhostBubble::Disappear>();
    return true;
}();

void FlowerSkin::IncreaseStage() {
    ++stage;
    InvokeCurrentStageEvent();
}

void FlowerSkin::InvokeCurrentStageEvent() {
    Invoke(everyStageEvent, *node);
    // The count may run past the last entry: with two stageEvents, stage 2 still fires
    // everyStageEvent but has no event of its own.
    if (stage < stageEvents.size()) Invoke(stageEvents[stage], *node);
}

void RoomGhostBubble::Describe(Fields& f) { f(FIELDS(animator)); }

void RoomGhostBubble::Appear() {
    SetActive(true);
    animator->Play("Appear");
}

void RoomGhostBubble::Disappear() { animator->CrossFade("Disappear", 0.15f * animator->ClipSeconds()); }

}
