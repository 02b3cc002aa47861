/*
 * Tests the five-day bonus through a whole set of game services, by counting the crystals in the
 * wallet before and after a present is taken. The fixture feeds in its own reward table, answers
 * the remote switch of the other calendar with "off", loads a game and moves the game's clock by
 * whole days. The tests cover the growing row and its restart, a clock that was set back, and an
 * ad that doubles the payers' present.
 */
#include "core/events/LevelEvents.h"
#include "core/time/TimeController.h"
#include "events/calendar/DailyBonusWindow.h"
#include "shop/OffersController.h"
#include "shop/TestShop.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

using DailyRewardState::Available, DailyRewardState::Received, DailyRewardState::NotAvailableByProgress;

namespace {

/// So many crystals on each of the five days; for payers always five.
DailyBonusDataSet FiveDays() {
    DailyBonusDataSet data;
    data.usersGroups = {{"all", "", 0, true, "1", "2", "3", "4", "5"}, {"payers", "", 1, true, "5", "5", "5", "5", "5"}};
    for (int day = 1; day <= 5; ++day) {
        data.rewards.push_back({{ItemIds::Crystals, day}});
        // The CashId is what the strings in the group rows above refer to: "3" in the row of "all"
        // is the reward of 3 crystals, and the payers' row names "5" five times.
        data.rewards.back().CashId = std::to_string(day);
    }
    return data;
}

/// A game whose calendar is switched off.
struct DailyBonus : testing::Test {
    DailyBonus() {
        // Registered before the state is loaded, so that the game finds the switch already off.
        outside.Single(settings).As<IRemoteSettingsProvider>();
        LoadGameState(game);
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 0, 3});
        EventManager::Fire(Game_MainMenuControllerEnabled());
        Run(4);
    }
    void Run(double seconds) {
        // Background work is finished before each frame, so its results are there when the frame
        // runs.
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end; Loop::Frame(1 / 60.0)) Background::WaitForAll();
    }
    DailyBonusController& Bonus() { return game.Get<DailyBonusController>(); }
    int Crystals() { return game.Get<WalletController>().Commons.CurrentCrystals(); }
    /// What today pays; 0 when there is none.
    int Take() {
        const int before = Crystals();
        // Tries all five indices, so the tests need not know which one is today's; the days that
        // cannot be taken add nothing to the difference.
        for (int day = 0; day < 5; ++day) Bonus().GainReward(day);
        return Crystals() - before;
    }
    void PassDays(double days) {
        game.Get<TimeController>().DebugMove(TimeSpan::FromDays(days));
        Run(2);
    }

    // Members are built in the order of declaration: the data has to be given before the game
    // services come up.
    GivenData<DailyBonusDataSet> data{FiveDays()};
    GameServices game;
    struct Off : RemoteSettingsProvider {
        Task<std::string> GetStringAsync(std::string key) override {
            if (key == "DailyRewardRemoteData") co_return R"({"enabled": false})";
            // Other keys still get the answer of the ordinary provider.
            co_return co_await RemoteSettingsProvider::GetStringAsync(key);
        }
    } settings;
    Container outside;
};

const PreparedSample<DailyBonusWindow> today("", [] {});

}

TEST_F(DailyBonus, GrowsForFiveDaysInARowAndBeginsAnewAfterAMissedOne) {
    for (int expected : {1, 2, 3, 4, 5, 5}) {
        EXPECT_EQ(Take(), expected);
        EXPECT_EQ(Take(), 0) << "one a day";
        PassDays(1);
    }
    // The loop has already moved one day past the last present. This second day is the missed one,
    // and the row falls back to 1 crystal.
    PassDays(1);
    EXPECT_EQ(Take(), 1);
}

TEST_F(DailyBonus, KeepsNobodyWaitingWhoseClockWasAhead) {
    PassDays(400);
    EXPECT_EQ(Take(), 1);
    PassDays(-400);
    EXPECT_EQ(Take(), 0);
    PassDays(1);
    // Day two of the row pays 2: the clock's way back neither broke the row nor made the player
    // wait 400 days.
    EXPECT_EQ(Take(), 2);
}

TEST_F(DailyBonus, IsDoubledByAnAdAndFollowsThePayersTier) {
    EXPECT_EQ(Take(), 1);
    PassDays(1);
    game.Get<OffersController>().TrySetUpTierTo(1);
    EXPECT_EQ(Bonus().GetRewards()[0].Reward.GetCrystals(), 1) << "as it was taken";
    EXPECT_TRUE(Bonus().IsAdsButtonEnable());
    Bonus().ShowRewardedAdForMultiplyCurrentReward();
    Run(9);
    EXPECT_FALSE(Bonus().IsAdsButtonEnable());
    // The payers' 5 crystals, doubled. Had the tier not been followed, day two would have paid 2 x
    // 2 = 4.
    EXPECT_EQ(Take(), 10);
    PassDays(1);
    EXPECT_EQ(Take(), 5) << "once";
}

}
