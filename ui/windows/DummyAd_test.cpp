/*
 * Plays the advertisement twice to its end while the game is paused, then destroys a third one
 * midway, and compares the recorded events at each point.
 */
#include "ui/windows/DummyAd.h"
#include "messages/AdTypes.h"
#include "tests/EventRecorder.h"
#include "ui/windows/WindowSample.h"
#include "ui/windows/WindowsFixture.h"

using namespace velmora;

static const WindowSample<DummyAd> televisor("", AdTypes::Televisor);

struct DummyAdTest : WindowsFixture {};

TEST_F(DummyAdTest, TellsWhatARealAdvertisementTellsAlsoWhileTheGameStandsStill) {
    EventRecorder events;
    events.Only<Ads_Opened, Ads_RewardedEvent, Ads_Closed>();
    // Adds the type to the record of Ads_Closed, as in "Ads_Closed(Televisor)"; the other two
    // events appear by name alone.
    events.Show<&Ads_Closed::Type>();
    Object someone;
    container.Get<PauseController>().PauseBy(someone);
    for (int round : {1, 2}) {   // the second time it is the same window
        SCOPED_TRACE(round);
        windows.ShowWindow<DummyAd>("test", AdTypes::Televisor);
        // Stops just short of the two seconds of the countdown, so only the opening has been told.
        // The next second brings the rest.
        Run(1.9);
        EXPECT_EQ(events.Take(), "Ads_Opened");
        Run(1);
        EXPECT_EQ(events.Take(), "Ads_RewardedEvent, Ads_Closed(Televisor)");
        EXPECT_TRUE(windows.IsFree());
    }
    windows.ShowWindow<DummyAd>("test", AdTypes::Televisor);
    Run(0.5);
    EXPECT_TRUE(windows.CurrentWindow()->CreateCommand()) << "or the back key goes to what lies behind";
    // Ends the countdown after half a second, before the reward is reached.
    windows.CurrentWindow()->node->Destroy();
    Run(0.1);
    EXPECT_EQ(events.Take(), "Ads_Opened, Ads_Closed(Televisor)");   // without a reward
    container.Get<PauseController>().UnpauseAll();
}
