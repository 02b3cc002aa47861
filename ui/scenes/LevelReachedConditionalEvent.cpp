/*
 * Compares the player's level with minLevel at the start and on each Level_Out, and calls the
 * scene back when the answer changes.
 */
#include "ui/scenes/LevelReachedConditionalEvent.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

void LevelReachedConditionalEvent::OnCreate() { Listen<Level_Out, &LevelReachedConditionalEvent::Check>(); }

bool LevelReachedConditionalEvent::IsConditionSatisfied() const {
    // Levels count from 0 and minLevel from 1: a minLevel of 3 holds from level 2 on.
    return progress.CurrentProgress().CurrentLevelId().level >= minLevel - 1;
}

void LevelReachedConditionalEvent::Check() {
    bool isSatisfied = IsConditionSatisfied();
    // An empty optional equals neither answer, so the first check reports whatever it finds.
    if (std::exchange(wasConditionSatisfied, isSatisfied) == isSatisfied) return;
    Invoke(isSatisfied ? becameTrue : becameFalse, *node);
}

}
