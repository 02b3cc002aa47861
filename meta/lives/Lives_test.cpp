/*
 * Tests the lives of an event with a small model over a plain data record and an item called
 * Pearl. The clock is moved by hand, and levels are played by firing their start and end. The
 * tests cover the time away between two runs, the cost of levels across a change of events, and
 * the wallet that deals with Pearl as with other items.
 */
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/LogRecorder.h"
#include "messages/LivesState.h"
#include "messages/WalletState.h"
#include "meta/lives/LivesModel.h"
#include "meta/lives/LivesWalletController.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/TestProgress.h"
#include "state/wallet/WalletController.h"
#include "ui/widgets/BalanceWidgetRetainedStorage.h"

namespace velmora {

namespace {

// Waits 600, 1200 and 1800 seconds with 0, 1 and 2 lives, restores up to 3, and gives 2 free lives
// at an event's start.
struct PearlLives : EventLivesModel {
    PearlLives(LivesWalletController& wallet, state::lives::LivesModelData& data, std::string event)
        : EventLivesModel(wallet, {{600, 1200, 1800}, 3, 2}), data(data), event(std::move(event)) {
        // Start calls the virtual methods below, so it has to wait until data and event are set;
        // in this constructor's body both are.
        Start();
    }
    LivesProfile Saved() const override { return {data.freeLivesCount, data.restoreStartUnixSeconds, data.lastEventId}; }
    bool CheckLevelMatch(const LevelInfo&) const override { return true; }
    std::string CurrentEventId() const override { return event; }
    void Switch(std::string to) {
        // CheckEvent asks CurrentEventId, so the new id has to be in place first.
        event = std::move(to);
        CheckEvent();
    }
    state::lives::LivesModelData& data;
    std::string event;
};

struct EventLivesTest : testing::Test {
    EventLivesTest() {
        game.container.Single<WalletController>();
        game.container.Single<BalanceWidgetRetainedStorage>();
        game.container.Get<TimeController>().Init();
        game.container.Get<WalletController>().PostLoad();
    }
    // Moves the clock in one jump and ticks once, so a single RestoreLives has to account for the
    // whole time.
    void Wait(double seconds) {
        Clock::Advance(seconds);
        game.container.Get<Ticker>().Tick();
    }
    int& Lives() { return game.State().wallet.OrNew().inventory["Pearl"]; }
    /// The event has begun before, and nothing is free.
    void Continue(int lives) {
        // The same id as the model's event keeps CheckEvent from refilling, and a start other than
        // 0 lets the saved wait go on.
        data.lastEventId = "spring";
        data.restoreStartUnixSeconds = game.container.Get<TimeController>().UnixTimeNowSeconds();
        Lives() = lives;
    }
    void Play(bool win) {
        LevelInfo level;
        EventManager::Fire(Level_Started{.LevelInfo = level});
        EventManager::Fire(Level_End{.Win = win, .LevelInfo = level});
    }

    TestProgress game;
    LogRecorder log;
    state::lives::LivesModelData data;
};

}

TEST_F(EventLivesTest, ComeBackAfterTheTimeThatTheirNumberAsksFor) {
    struct {
        int lives;
        double secondsAway;
        int livesThen;
        double untilNext;   // 0: none is on its way
    } cases[] = {{0, 599, 0, 1}, {0, 600, 1, 1200}, {0, 2000, 2, 1600}, {0, 5000, 3, 0}, {5, 9000, 5, 0}, {2, 1000, 2, 800}};
    // After 2000 seconds from 0 lives, 600 and 1200 are used up and 200 count towards 1800, which
    // leaves 1600. After 5000 all three are back and the 1400 left over are dropped. The 5 lives
    // lie above the threshold, so none is added or taken.
    for (const auto& [lives, secondsAway, livesThen, untilNext] : cases) {
        Continue(lives);
        // The time passes before the model exists, so its Start has to catch up.
        Clock::Advance(secondsAway);
        LivesWalletController wallet("Pearl");
        PearlLives model(wallet, data, "spring");
        EXPECT_EQ(model.GetLivesCount(), livesThen) << lives << " lives after " << secondsAway;
        EXPECT_NEAR(model.LiveRestoreTimer().TotalSeconds(), untilNext, 1) << lives << " lives after " << secondsAway;
    }
}

TEST_F(EventLivesTest, AreLostWithALevelAndBeginAnewWithEachEvent) {
    Continue(3);
    LivesWalletController wallet("Pearl");
    PearlLives model(wallet, data, "spring");
    Play(true);
    EXPECT_EQ(Lives(), 3);
    EXPECT_EQ(model.LiveRestoreTimer(), TimeSpan());
    // The wait begins with this loss, and with 2 lives left it lasts 1800 seconds: 1799 are not
    // enough, one more is.
    Play(false);
    EXPECT_EQ(Lives(), 2);
    Wait(1799);
    EXPECT_EQ(Lives(), 2);
    Wait(1);
    EXPECT_EQ(Lives(), 3);

    for (int i = 0; i < 3; ++i) Play(false);
    EXPECT_FALSE(model.CanStartLevel());
    // Starting with neither a life nor a free one logs the one error expected and takes nothing.
    Play(true);
    EXPECT_EQ(log.errors, 1);
    EXPECT_EQ(Lives(), 0) << "what was not taken is not given back";

    // The new id fills 0 lives up to 3 and sets 2 free ones.
    model.Switch("summer");
    EXPECT_EQ(Lives(), 3);
    EXPECT_EQ(data.freeLivesCount, 2);
    Play(false);
    Play(true);
    EXPECT_EQ(data.freeLivesCount, 1) << "a free life is kept until a level is won";
    // This win uses up the last free life, so the loss after it costs a Pearl and leaves 2.
    Play(true);
    Play(false);
    EXPECT_EQ(Lives(), 2);
    model.Switch("");
    EXPECT_EQ(Lives(), 3);
    // Written straight into the state, so that the refill at the event's end is undone before the
    // long wait.
    Lives() = 1;
    Wait(90000);
    EXPECT_EQ(Lives(), 1) << "without an event none comes back";
}

TEST_F(EventLivesTest, ArePartOfRewardsAndPrices) {
    // The wallet's constructor finds the -4, logs the first error and sets 0. The listener comes
    // later and does not hear of it.
    Lives() = -4;
    LivesWalletController wallet("Pearl");
    EXPECT_EQ(log.errors, 1);
    WalletController& purse = game.container.Get<WalletController>();
    std::string told;
    struct Listener : Object {
        explicit Listener(WalletController& purse, std::string& told) : told(told) { Listen<&Listener::On>(purse.OnInventoryItemChanged); }
        void On(const ItemCountDiff& change) { told += Format("{0} {1} now {2}; ", change.itemName, change.diff, change.newCount); }
        std::string& told;
    } listener(purse, told);
    purse.Payroll({{"Pearl", 3}}, {"test"});
    // A price of 4 is refused with 3 there, and the expected text shows no change for it.
    EXPECT_FALSE(purse.Exchange({{"Pearl", 4}}, {}, {"test"}));
    EXPECT_TRUE(purse.Exchange({{"Pearl", 1}}, {}, {"test"}));
    // Goes past the limit in LivesModel::AddLives: the change is told as the -5 asked for,
    // although the count stops at 0. The next one finds nothing to take and is not told.
    wallet.Add(-5, {"test"});
    wallet.Add(-1, {"test"});
    EXPECT_EQ(log.errors, 3);
    EXPECT_EQ(told, "Pearl 3 now 3; Pearl -1 now 2; Pearl -5 now 0; ");
}

}
