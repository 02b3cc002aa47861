/*
 * Checks that the level's clock stands while at least one holder is left, with a lesson's lock and
 * the stage itself as holders.
 */
#include "level/hud/StageTimer.h"
#include "core/events/TutorialEvents.h"
#include "level/hud/TestStage.h"

using namespace velmora;

struct LevelClock : TestStage {};

TEST_F(LevelClock, StandsAsLongAsAnybodyHoldsIt) {
    stage->Show(true);
    StageTimer& clock = *stage->node->Find<StageTimer>();
    bool& runs = Objectives().TimeObjective.TimerStarted;
    stage->node->SetActive(false);
    // While the stage is inactive the lock is not taken up, so the unlock after it finds no hold
    // of the timer and leaves the clock alone.
    for (const bool isLocked : {false, true, false}) EventManager::Fire(Tutor_LockState_Changed{isLocked});
    EXPECT_FALSE(runs) << "a lesson of the lobby ends, but the level has not begun";
    stage->node->SetActive(true);

    EventManager::Fire(Tutor_LockState_Changed{true});
    clock.PauseBy(*stage);
    EventManager::Fire(Tutor_LockState_Changed{false});
    EXPECT_FALSE(runs);
    clock.UnpauseBy(*stage);
    EXPECT_TRUE(runs);

    // Stopped by hand, past the list: UnpauseBy works the state out again even for a source that
    // holds nothing.
    runs = false;
    clock.UnpauseBy(*stage);
    EXPECT_TRUE(runs) << "nobody holds it";
}
