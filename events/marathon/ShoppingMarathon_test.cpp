/*
 * Plays the marathon in a whole test game: purchases go through the shop, rewards through the
 * window, and the save through a temporary folder. Destroying the game and calling Start again on
 * the same folder stands for a restart, and moving the clock by eight days carries it past the
 * seven-day event. The tests mostly compare crystals before and after, since a reward paid twice
 * or lost shows there.
 */
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "engine/file/TemporaryFolder.h"
#include "events/marathon/ShoppingMarathonWindow.h"
#include "messages/ShoppingMarathonData.h"
#include "shop/TestShop.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/LiveEvents.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

const PreparedSample<ShoppingMarathonWindow> onTheRoad("", [] {
    ShoppingMarathonModel& marathon = Inject();
    // A score above zero means that the sample was prepared before, and adding again would move
    // the courier further.
    if (!BeginNext(marathon) || marathon.Score() > 0) return;
    marathon.HandleScoreEarned(2, {"test"});
    // With the rewards taken here, Setup finds nothing to receive, and the window opens without
    // presents to hand over.
    marathon.ReceiveAllAvailableRewards();
});

/// A week in which each purchase counts. The first two marks are reached with one and with two.
struct Marathon : testing::Test {
    Marathon() {
        // Has to come before the first Start, so that the game loads and saves in the test's own
        // folder.
        Folders::SetPersistent(folder / "");
        Start();
    }
    // Serves as the restart too: the folder stays, so the new game goes on from what the last one
    // saved.
    void Start() {
        StartAnew(shop);
        ProgressStrategy& progress = shop->Get<ProgressControllerFacade>().CurrentProgress();
        while (progress.CurrentLevelId().level < 13) progress.CompleteLevel(true);
        shop->Get<DependenciesOfOptionalFeatures>().Prepare();
        Event().Start();
        EventManager::Fire(State_AppFocus{true});
        shop->Run(0.5);
    }
    // The answer is the button pressed in the payment dialog: "buyButton" pays at once,
    // "laterButton" leaves the payment open.
    void Buy(const char* answer = "buyButton") {
        shop->Press("small");
        shop->Tap(answer);
    }
    ShoppingMarathonModel& Event() { return shop->Get<ShoppingMarathonModel>(); }

    // Members are destroyed in reverse order, so the game is gone before its dates and its folder.
    TemporaryFolder folder;
    GivenDates<ShoppingMarathonScheduleSet> dates{"errands", TimeSpan::FromDays(7), 1};
    std::optional<TestShop> shop;
};

}

TEST_F(Marathon, CountsPurchasesForMoneyAndPaysEachMarkOnceAlsoWhenTheGameIsKilled) {
    ASSERT_TRUE(Event().IsRunning());
    shop->Press("rocket");
    EXPECT_EQ(Event().Score(), 0) << "crystals are no money";
    Buy();
    EXPECT_EQ(Event().Score(), 1);
    EXPECT_TRUE(Event().HasUnshownProgress());
    // Taken after the purchase, so that the pack's own crystals don't pass for a reward.
    const int before = shop->Crystals();
    std::vector<Disk> steps;
    // Notes the disk from here on, so each state in which the game could be killed while the
    // window pays is tried below.
    shop->NoteDisk(steps);
    shop->Get<WindowManager>().ShowWindow<ShoppingMarathonWindow>("test");
    shop->Run(1);
    const int after = shop->Crystals();
    EXPECT_GT(after, before) << "while the courier still runs";
    shop->Get<WindowManager>().HideAllWindows();
    shop->Run(1);
    EXPECT_FALSE(Event().HasUnshownProgress()) << "it doesn't open again and again";
    shop->Run(2);
    // The loop goes over a copy, so that nothing still noted into steps can upset it.
    for (const Disk& killed : std::vector(steps)) {
        // The old game has to go first, or it could write over the disk that is put back.
        shop.reset();
        WriteDisk(killed);
        Start();
        shop->Get<WindowManager>().ShowWindow<ShoppingMarathonWindow>("test");
        shop->Run(1);
        // Whether the kill came before or after the reward was saved, opening the window once more
        // must lead to the same sum.
        EXPECT_EQ(shop->Crystals(), after);
    }
}

TEST_F(Marathon, EndsWithItsLastPresent) {
    // Far beyond the last mark, so that all the rewards are available at once.
    Event().HandleScoreEarned(20, {"test"});
    const int before = shop->Crystals(), owed = Event().AvailableRewards().GetCrystals();
    ASSERT_GT(owed, 0);
    shop->Get<WindowManager>().ShowWindow<ShoppingMarathonWindow>("test");
    shop->Run(1);
    EXPECT_EQ(shop->Crystals(), before + owed);
    int shown = 0;
    // The limit is in real time: a window that never closes makes the test fail instead of
    // hanging. Each tap on "getBtn" takes one present and is counted.
    for (double end = Clock::RealNow() + 60; !shop->Get<WindowManager>().IsFree() && Clock::RealNow() < end; shop->Run(0.5))
        shown += TapByName(shop->Get<Scenes>().Stage(), "getBtn");
    EXPECT_EQ(shown, 3) << "a present at each mark, and then the road closes";
    // After a restart the finished marathon must neither begin again nor pay again.
    Start();
    EXPECT_FALSE(Event().IsRunning());
    EXPECT_EQ(shop->Crystals(), before + owed);
}

/// Nobody is sent to the bank for one that is over.
TEST_F(Marathon, ClosesItsWindowWhenItEnds) {
    WindowManager& windows = shop->Get<WindowManager>();
    windows.ShowWindow<ShoppingMarathonWindow>("test");
    shop->Run(3);
    EXPECT_TRUE(windows.IsWindowOpened<ShoppingMarathonWindow>());
    // The open window waits in PlayShow for the marathon to stop running, and this jump ends it.
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromDays(8));
    shop->Run(3);
    EXPECT_TRUE(windows.IsFree());
}

TEST_F(Marathon, CountsALatePaymentForTheMarathonInWhichItWasPressed) {
    Buy("laterButton");
    EXPECT_EQ(Event().Score(), 0);
    shop->Run(1);
    const int before = shop->Crystals();
    shop.reset();
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromDays(8));
    Start();
    // Gives the open payment time to arrive, now that the marathon's week is over.
    shop->Run(11);
    EXPECT_EQ(Event().Saved().Scores, 1);
    // The mark may still wait as owed or be paid already. Only the sum matters: more than the 20
    // crystals of the pack.
    if (const std::optional<OwedReward> owed = Event().Owed()) owed->pay();
    EXPECT_GT(shop->Crystals(), before + 20) << "the pack, and the first mark";
    EXPECT_FALSE(Event().Owed());
    const int after = shop->Crystals();
    Buy();
    EXPECT_EQ(shop->Crystals(), after + 20) << "it is over";
}

TEST_F(Marathon, CountsByTheTimeOfEventsWhateverTheDeviceSays) {
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromDays(30));
    // The two shifts cancel out: the device is 30 days ahead, but the time of events stays where
    // it was.
    shop->Get<TimeController>().DebugMove(TimeSpan::FromDays(-30));
    ASSERT_TRUE(Event().IsRunning());
    Buy();
    EXPECT_EQ(Event().Score(), 1);
}

TEST_F(Marathon, GoesOnInASaveThatKnowsMilestonesOnlyAndInAnOlderOneThatKnowsNone) {
    Event().HandleScoreEarned(2, {"test"});
    Event().Receive(0);
    // A copy, because the save itself is overwritten below.
    const ShoppingMarathonData now = Event().Saved();
    EXPECT_EQ(now.StartedEventTier, 0);
    // Two marks are passed and nothing is counted towards the third, which is how a score of 2
    // reads in milestones.
    EXPECT_EQ(now.EventMilestone, 2);
    EXPECT_EQ(now.MilestoneScores, 0);
    EXPECT_TRUE(now.ReceivedRewards.Contains("marathon_guest_first"));

    // Only older begins as a copy of now. The other begins empty, so its Scores stays unset.
    ShoppingMarathonData milestones, older = now;
    milestones.EventId = now.EventId;
    milestones.EventMilestone = 1;
    // One mark passed, at one purchase, and one more since then: the score has to come out as 2.
    milestones.MilestoneScores = 1;
    milestones.ReceivedRewards.Add("marathon_first");
    milestones.StartedEventTier = 1;
    older.Scores = older.EventMilestone = 0;
    // Here the whole score stands in MilestoneScores and no reward is listed, yet the first mark
    // must count as received.
    older.MilestoneScores = 2;
    older.ReceivedRewards.clear();
    for (const ShoppingMarathonData& save : {milestones, older}) {
        Event().Saved() = save;
        StateChangedEvent::Fire();
        shop->Run(2);
        Start();
        EXPECT_EQ(Event().Score(), 2);
        // The road is kept from the save and not chosen anew for the player.
        EXPECT_EQ(Event().Saved().StartedEventTier, save.StartedEventTier);
        EXPECT_TRUE(Event().IsReceived(0));
        EXPECT_FALSE(Event().IsReceived(1));
        Event().HandleScoreEarned(1, {"test"});
        EXPECT_EQ(Event().Score(), 3);
    }
}

TEST_F(Marathon, KeepsWhatWasReachedForTheLobbyWhenNobodyHasLooked) {
    Buy();
    const int before = shop->Crystals();
    shop.reset();
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromDays(8));
    // The second round shows that the payment was saved: after another restart nothing is owed.
    for (bool isFirst : {true, false}) {
        Start();
        const std::optional<OwedReward> owed = Event().Owed();
        EXPECT_EQ(owed.has_value(), isFirst);
        if (owed) owed->pay();
        EXPECT_GT(shop->Crystals(), before);
    }
}

}
