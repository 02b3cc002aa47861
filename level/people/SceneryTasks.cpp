/*
 * Tasks with which a behavior tree changes or watches the scenery: fading, coloring, pausing an
 * animator and waiting for a touch. Fading and waiting report Running until they are done, while
 * the color is set in a single update. Where a task has an optional target, an empty one means the
 * tree's own node.
 */
#include "engine/animator/Animator.h"
#include "engine/tree/TreeTask.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Layout.h"

namespace velmora {

namespace {

/// Lets itself or another node appear or vanish: {"ChangeAlpha": 0, "duration": 0.3}.
class ChangeAlpha : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(finalAlpha, duration, easing, target)); }
    void OnStart() override {
        const Ref<Node> shown = *target ? *target : Ref<Node>(&Own());
        change.Replace(Tween::Fade(shown, finalAlpha, duration).Ease(easing).Scaled());
    }
    TaskStatus OnUpdate() override { return change.IsActive() ? TaskStatus::Running : TaskStatus::Success; }
    float finalAlpha = 1, duration = 2;
    Ease easing = Ease::Linear;
    Var<Ref<Node>> target;
    Tween change;
};

/// {"SetSpriteColor": "#FFD6C0", "target": "$lamp"}
class SetSpriteColor : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(color, target)); }
    TaskStatus OnUpdate() override {
        (*target ? **target : Own()).box.ink = *color;
        return TaskStatus::Success;
    }
    Var<Color> color;
    Var<Ref<Node>> target;
};

/// Whatever moves its looks holds still, or goes on: {"PauseAnimation": true}.
class PauseAnimation : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(isPaused)); }
    void OnStart() override {
        const Ref<Animator> animator = Own().Find<Animator>();
        if (!animator) throw std::runtime_error(Own().Path() + " has no animator");
        // False as the value switches the animator on again, so the same task serves both ways.
        animator->SetEnabled(!isPaused);
    }
    bool isPaused = true;
};

/// Until it touches that node: {"WaitTriggerEnter": "$puddle"}.
class WaitTriggerEnter : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(trigger)); }
    TaskStatus OnUpdate() override {
        // This compares the two areas on the screen at each update, so a touch that exists already
        // succeeds at once. A node that is gone or inactive is ruled out before its layout is
        // asked for, and the task goes on waiting.
        const bool touches = *trigger && (*trigger)->IsActive() && Layout::OnScreen(Own()).Touches(Layout::OnScreen(**trigger));
        return touches ? TaskStatus::Success : TaskStatus::Running;
    }
    Var<Ref<Node>> trigger;
};

const bool sceneryTasksAreKnown = (TreeTasks::Add<ChangeAlpha, SetSpriteColor, PauseAnimation, WaitTriggerEnter>(), true);
}

}
