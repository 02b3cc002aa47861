/*
 * A tree task that has the scene's BarkController show a line and stays Running until the bubble
 * is inactive. The time decides everything at the start: above 0 the task hides the bubble itself,
 * otherwise the line joins the controller's tap queue and the StageTimer is paused. OnEnd hides
 * what still shows and releases the timer.
 */
#include "core/SceneSingleton.h"
#include "engine/time/Clock.h"
#include "engine/tree/TreeTask.h"
#include "level/hud/BarkController.h"
#include "level/hud/StageTimer.h"
#include "level/people/BaseCharacter.h"

namespace velmora {

namespace {

/// Says something, and waits until it has gone: {"Bark": "Barks/Welcome", "time": 2}. Without a time a tap ends it, and the level's
/// clock stands until then. With a character, it is that one who speaks.
class Bark : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(locale, pause, time, allowOffscreen, character)); }

    void OnStart() override {
        bubble = {};
        isHiding = false;
        SceneSingleton<BarkController> barks;
        // The bubble stays empty then, and the first OnUpdate reports Success.
        if (!barks) return;
        const Ref<Node> who = *character ? *character : Ref<Node>(&Own());
        const Ref<BaseCharacter> speaker = who->Get<BaseCharacter>();
        bubble = barks->Play(speaker && speaker->bubblePin ? speaker->bubblePin : who,
                             {.term = *locale,
                              .pause = pause && AwaitsTap(),
                              .hideAction = AwaitsTap() ? BarkHideAction::TapScreen : BarkHideAction::None,
                              .allowOffscreen = allowOffscreen});
        // BarkLine's own seconds stay 0, so the task ends a timed line, not the bubble. Started at
        // 10 with a time of 2, it hides at 12.
        hidesAt = Clock::Now() + *time;
        SceneSingleton<StageTimer> clock;
        if (AwaitsTap() && clock) clock->PauseBy(*barks);
    }

    TaskStatus OnUpdate() override {
        // Hide merely starts the way out; the task waits until the bubble is inactive.
        if (!bubble || !bubble->IsActive()) return TaskStatus::Success;
        if (!AwaitsTap() && Clock::Now() >= hidesAt) HideOnce();
        return TaskStatus::Running;
    }

    void OnEnd() override {
        HideOnce();
        SceneSingleton<BarkController> barks;
        SceneSingleton<StageTimer> clock;
        // The controller is the key for pausing, so it must be the same here as in OnStart.
        if (AwaitsTap() && barks && clock) clock->UnpauseBy(*barks);
    }

    bool AwaitsTap() const { return *time <= 0; }
    void HideOnce() {
        if (Ref<BarkBubble> shown = bubble; shown && !isHiding && shown->IsActive()) shown->Hide();
        // Set even if nothing was shown, so that OnEnd does not hide again what OnUpdate has
        // already sent away.
        isHiding = true;
    }

    Var<std::string> locale;
    Var<float> time;
    Var<Ref<Node>> character;
    bool pause = true, allowOffscreen = false;
    Ref<BarkBubble> bubble;
    double hidesAt = 0;
    bool isHiding = false;
};

const bool barkTasksIsKnown = (TreeTasks::Add<Bark>(), true);
}

}
