/*
 * Runs a shine over the node, with way as its state: up to 1 it runs, above 1 it waits. OnUpdate
 * moves it on and draws a random pause at the end. With manualActivation the end also fires an
 * event, which starts those that listen for its name, and only a starter counts its pause down.
 */
#include "ui/widgets/GlintAnimation.h"
#include "core/EventManager.h"
#include "core/events/TutorialEvents.h"
#include "engine/Random.h"
#include "engine/draw/Painter.h"
#include "engine/object/Node.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<GlintAnimation>;

void GlintAnimation::Describe(Fields& f) {
    f(FIELDS(cdMin, cdMax, cooldown, glintTime, glintWidth, manualActivation, starter, listeningEvent, sendingEvent));
}

void GlintAnimation::OnEnable() {
    wait = cooldown;
    way = 2;
    if (manualActivation) Listen<&GlintAnimation::OnGlint>();
}

void GlintAnimation::RunOnce() { way = 0; }

void GlintAnimation::OnGlint(const Animation_Glint& event) {
    if (event.Name == listeningEvent && !starter) RunOnce();
}

void GlintAnimation::OnUpdate() {
    const float passed = Clock::UnscaledDelta();
    if (IsRunning()) {
        way += passed / glintTime;
        // Only the frame in which way passes 1 gets beyond this, so the pause and the event come
        // once per run.
        if (IsRunning()) return;
        wait = Random::Shared().Float(cdMin, cdMax);
        if (manualActivation) EventManager::Fire(Animation_Glint{sendingEvent});
    } else if (!manualActivation || starter) {
        wait -= passed;
        if (wait <= 0) RunOnce();
    }
}

/// The thing itself, once more, in strips that lie in each other: so the shine has soft edges and the thing's own shape.
void GlintAnimation::OnDraw(Canvas& canvas) {
    if (!IsRunning()) return;
    constexpr int strips = 8;
    const Rect all = node->rect;
    // The shine starts and ends outside the node: at x 0, width 100 and glintWidth 0.1, widest is
    // 30 and middle runs from -15 to 115.
    const float widest = 3 * glintWidth * all.w, middle = all.x - widest / 2 + way * (all.w + widest);
    const Box& box = node->box;
    canvas.Light(0.5f / strips);
    for (int i = 1; i <= strips; ++i) {
        const float width = widest * float(i) / strips;
        canvas.Clip({middle - width / 2, all.y, width, all.h}, 0);
        canvas.Panel(all, box.skin, box.radius);
        canvas.Sprite(BoxContent(box, node->content).sprite, box.sprite);
        canvas.Pop();
    }
    canvas.Pop();
}

}
