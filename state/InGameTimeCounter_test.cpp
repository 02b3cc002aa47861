/*
 * Runs the counter from 58 seconds on and checks in which second a milestone is told.
 */
#include "state/InGameTimeCounter.h"
#include "messages/TimeState.h"
#include "state/progress/TestProgress.h"
#include "tests/AnalyticsRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(InGameTimeCounter, TellsOfEachMilestoneOnce) {
    TestProgress game;
    AnalyticsRecorder told(game.container);
    AnalyticsInfoDataSet milestones;
    milestones.analyticsInGameTime = {{"a_minute", 60}, {"and_a_bit", 60.5}, {"started", 0}};
    ApplicationConfig<AnalyticsInfoDataSet> config(milestones);
    game.container.Single(config);
    game.container.Single<InGameTimeCounter>();
    game.State().time.OrNew().totalInGameTime = 58;
    game.container.Get<InGameTimeCounter>().PostLoad();
    std::string seconds;
    for (int i = 0; i < 5; ++i) {
        Clock::Advance(1);
        game.container.Get<Ticker>().Tick();
        seconds += told.Take() + "|";
    }
    // The totals are 59 to 63: 60 is told at the second tick, 60.5 at the third, when 61 passes
    // it, and 0 was already behind at the start.
    EXPECT_EQ(seconds, "|a_minute|and_a_bit|||");
    EXPECT_EQ(game.State().time->totalInGameTime, 63);
}

}
