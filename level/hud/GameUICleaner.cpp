/*
 * Clears in one call what a level leaves floating over the hotel: bubbles, timers, hints, the
 * sleep of suites and the items servants carry. It also cancels timed stations and resets the
 * producers. The stage's display and the hint controller are skipped when the scene has none.
 */
#include "level/hud/GameUICleaner.h"
#include "core/SceneSingleton.h"
#include "level/help/HintController.h"
#include "level/hud/OrderBubble.h"
#include "level/hud/StageUI.h"
#include "level/people/Servant.h"
#include "level/stations/AutoProducer.h"
#include "level/stations/Suite.h"
#include "level/stations/TimedInteractable.h"
#include "ui/widgets/Timer.h"

namespace velmora {

/// Those whose rewards are still on their way stay a moment longer.
static void HideBubbles(const StageUI& stage) {
    // Each pool's list is copied first, so the walk holds even if returning a bubble changes it.
    for (const BubblePool& each : stage.Bubbles())
        for (const Ref<PooledObject>& member : std::vector(each.Pool->AllObjects()))
            if (member->IsActive() && !member->node->Get<OrderBubble>()->HasPendingScoreRewardVisuals()) member->ReturnToPool();
}

static void StopWork(Node& hotel) {
    for (const Ref<Timer>& timer : hotel.FindAll<Timer>(false)) timer->Hide();
    // Copied for the same reason, as is the list of suites below: a station may drop out while it
    // is cancelled. Stations without timed work are passed over.
    for (Interactable* station : std::vector(Interactable::EnabledInteractables()))
        if (auto* timed = dynamic_cast<TimedInteractable*>(station)) timed->Cancel();
    for (const Ref<AutoProducer>& producer : hotel.FindAll<AutoProducer>(false)) producer->Reset();
}

void GameUICleaner::HideAll() {
    SceneSingleton<StageUI> stage;
    if (stage) HideBubbles(*stage);
    Scenes& scenes = Inject();
    StopWork(scenes.Stage());
    SceneSingleton<HintController> hints;
    if (hints) hints->HideAll();
    for (Suite* suite : std::vector(Suite::EnabledSuites())) suite->SetSleeping(false);
    Servant::HideAllCarriedItemsVisual();
}

}
