/*
 * Plays through the rules for asking: enough wins, a good moment, an open schedule and no earlier
 * consent. The fixture moves the clock into a voting period, and the single test then changes one
 * condition at a time, so each step builds on the state left by the one before.
 */
#include "core/BuildConfigsSettings.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "people/vote/VoteUsController.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/StartedGame.h"

namespace velmora {

struct VoteUs : StartedGame {
    VoteUs() {
        TimeController& time = game.Get<TimeController>();
        const DateTime now = time.DateTimeNowUtc();
        DateTime november(now.Year(), 11, 15);
        // Takes the next 15 November that is still ahead: from 3 March it is this year's, from 20
        // November next year's.
        if (november < now) november = DateTime(now.Year() + 1, 11, 15);
        time.DebugMove(november - now);
    }
    // DebugMove adds to the offset, so moving by its negative brings the clock back to zero for
    // whatever runs next.
    ~VoteUs() override { game.Get<TimeController>().DebugMove(-game.Get<TimeController>().DebugOffset()); }
    void Win(int levels) {
        for (int i = 0; i < levels; ++i) EventManager::Fire(Level_End{.Win = true});
    }
    VoteUsController& vote = game.Get<VoteUsController>();
    ProgressStrategy& core = *game.Get<ProgressControllerFacade>()["Core"];
};

TEST_F(VoteUs, AsksSeldomAndNeverAgainWhoHasAgreed) {
    core.DebugSetLevel({0, 2, 4});
    // 14 wins and a defeat leave the count at 14, one short of the 15 needed.
    Win(14);
    EventManager::Fire(Level_End{.Win = false});
    EXPECT_FALSE(vote.IsVoteRequired());
    Win(1);
    ASSERT_TRUE(vote.IsVoteRequired());
    core.DebugSetLevel({0, 2, 5});
    EXPECT_FALSE(vote.IsVoteRequired()) << "another level is as good, but not each";
    game.Get<BuildConfigsSettings>().applicationVersion = "1.0.1";
    // The new version is noticed only when this event makes the controller compare it with the
    // saved one.
    EventManager::Fire(State_Loaded());
    EXPECT_TRUE(vote.IsVoteRequired()) << "there is a new version";

    vote.SetOfferedOnLevel(true);
    // The offer has used up the update, so the level must be a good moment again.
    core.DebugSetLevel({0, 2, 4});
    Win(14);
    EXPECT_FALSE(vote.IsVoteRequired());
    Win(1);
    EXPECT_TRUE(vote.IsVoteRequired());
    game.Get<TimeController>().DebugMove(TimeSpan::FromDays(30));
    EXPECT_FALSE(vote.IsVoteRequired()) << "nobody counts votes any more";
    game.Get<TimeController>().DebugMove(TimeSpan::FromDays(-30));
    vote.ShowVoteUsActivity();
    EXPECT_FALSE(vote.IsVoteRequired());
}

}
