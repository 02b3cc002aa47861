/*
 * Moves and switches the decoration of a scene: fading pictures, swaying balloons, a feeder that
 * shows whether there is room, and animators that follow a pause or keep their state. The balloon
 * keeps itself going, as the end of each tween starts the next one. The others act when a node is
 * created or started, when an animator's state changes, or when they are called by name through
 * the operations registered at the end.
 */
#include "level/session/SceneVisuals.h"
#include "core/events/LevelEvents.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/animator/Animator.h"
#include "engine/animator/StateHook.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/Operations.h"
#include <algorithm>

namespace velmora {

void GradualFadeAnimation::Describe(Fields& f) { f(FIELDS(duration, fadeDefault, fadeTo, fadeFrom, ease, sprites)); }

void GradualFadeAnimation::Begin() {
    // Ends an earlier run first, so that two sequences never pull at the same pictures.
    ForceStop();
    Sequence all;
    for (const Ref<Node>& sprite : sprites) {
        sprite->alpha = fadeFrom;
        // Each picture gets an equal share of the time: 10 seconds for four pictures make 2.5
        // each. Without pictures the loop does not run and nothing is divided by zero.
        all.Append(Tween::Fade(sprite, fadeTo, duration / float(sprites.size())).Ease(ease));
    }
    all.Scaled().For(this);
    mainSequence.Replace(all);
}

void GradualFadeAnimation::ForceStop() {
    // Killed before the alphas are set, or the running tween would write over them.
    mainSequence.Kill();
    for (const Ref<Node>& sprite : sprites) sprite->alpha = fadeDefault;
}

void Balloon::Describe(Fields& f) { f(FIELDS(rope, loon)); }

void Balloon::OnStart() {
    for (Scalotator* part : {&rope, &loon}) {
        if (!part->target) continue;
        // The pose at the start is the centre for all later moves, so the chance steps do not add
        // up to a drift.
        part->centerRot = part->target->turn;
        part->centerScale = part->target->scale;
        SwayNext(*part);
        StretchNext(*part);
    }
}

void SouvenirFeeder::Describe(Fields& f) { f(FIELDS(slots, animator)); }

void SouvenirFeeder::UpdateState() {
    if (!animator) animator = node->Get<Animator>();
    // Without any slots there is no room, and the feeder stays closed.
    const bool hasRoom = std::ranges::any_of(slots, [](const Ref<Node>& slot) { return !slot->IsActiveSelf(); });
    if (animator) animator->SetBool("IsOpen", hasRoom);
}

static float Chance() { return Random::Shared().Float(-1, 1); }

void Balloon::SwayNext(Scalotator& part) {
    const float way = Chance();
    // A shorter way takes less time, which keeps the pace even: with a chance of 0.5, a delta of
    // 10 degrees and a speed of 3, the part goes to 5 degrees from its centre in 1.5 seconds. The
    // lower limit of 0.05 keeps a tiny way from ending at once and starting the next without a
    // pause.
    Tween::Turn(part.target, part.centerRot + way * part.rotDelta, std::max(0.05f, std::abs(way)) * part.speed)
        .Ease(Ease::InOutSine).For(this).OnComplete([this, &part] { SwayNext(part); }).Play();
}

void Balloon::StretchNext(Scalotator& part) {
    const Vec2 way{Chance(), Chance()};
    // Both axes share one tween, so the longer way of the two sets the time.
    Tween::Scale(part.target, part.centerScale + way * part.scaleDelta, std::max({0.05f, std::abs(way.x), std::abs(way.y)}) * part.speed)
        .Ease(Ease::InOutSine).For(this).OnComplete([this, &part] { StretchNext(part); }).Play();
}

void Balloon::OnLateUpdate() {
    node->turn = 0;
    // Takes away the turns of all nodes above: 30 and -10 degrees there give -20 here, which adds
    // up to upright.
    for (const Node* above = node->Parent(); above; above = above->Parent()) node->turn -= above->turn;
}

void KeepAnimatorDefaults::OnCreate() {
    if (const Ref<Animator> animator = node->Get<Animator>()) animator->keepAnimatorStateOnDisable = true;
}

void SkeletonPauser::OnCreate() { Listen<&SkeletonPauser::OnPaused>(); }

void SkeletonPauser::OnPaused(const Game_Paused& e) {
    if (const Ref<Animator> animator = node->Get<Animator>()) animator->SetEnabled(!e.isPaused);
}

namespace {

/// Something shows, or is hidden, for as long as the state lasts: {"type": "ChildEnabler", "path": "flames"}.
struct ChildEnabler : StateHook {
    void Describe(Fields& f) override { f(FIELDS(path, enable, saveStateAfterExit)); }
    void OnEnter(Animator& animator) override {
        if (const Ref<Node> child = animator.node->FindNode(path)) child->SetActive(enable);
        else Log::Warning("ChildEnabler error: {0} is missing child named {1}", animator.node->name, path);
    }
    void OnExit(Animator& animator) override {
        const Ref<Node> child = animator.node->FindNode(path);
        // Sets the opposite of what entering set, whatever the child showed before.
        if (child && !saveStateAfterExit) child->SetActive(!enable);
    }
    std::string path;
    bool enable = true, saveStateAfterExit = false;
};

const bool sceneVisualsAreKnown =
    (ComponentTypes::Add<GradualFadeAnimation, Balloon, SouvenirFeeder, KeepAnimatorDefaults, SkeletonPauser>(),
     StateHooks::Add<ChildEnabler>(),
     Operations::Add<&GradualFadeAnimation::Begin, &GradualFadeAnimation::ForceStop, &SouvenirFeeder::UpdateState>(), true);
}

}
