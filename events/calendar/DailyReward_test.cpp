/*
 * Tests the calendar on two levels. The Calendar fixture talks to the facade directly, moves the
 * clock and reads the crystal balance to see what was paid. CalendarInLobby starts a whole game
 * and goes through the windows by tapping named buttons and letting frames pass, so it also covers
 * the lesson, the way to the shop and back, and the end of a round. Both depend on time being
 * moved by hand, never on waiting for a real day.
 */
#include "core/time/TimeController.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Button.h"
#include "events/calendar/DailyRewardFacade.h"
#include "events/calendar/DailyRewardWindows.h"
#include "meta/lessons/TutorScreen.h"
#include "shop/TestShop.h"
#include "state/conditions/ConditionProvider.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/StartedGame.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class PlayerReturnStartWindow;

class ShopWindow;

using enum DailyRewardType;
using DailyRewardState::Available, DailyRewardState::Locked, DailyRewardState::NotAvailableByProgress,
    DailyRewardState::NotAvailableByTimer;

namespace {

/// A calendar of three days. The second has an ad too.
DailyRewardConfigDataSet ThreeDays() {
    DailyRewardConfigDataSet data;
    data.config.goldenPathLink = windowType<ShopWindow>;
    // Free pays 1, the bonus 10 and golden 100, so the sum paid tells which kind of present was
    // given.
    for (int day = 1; day <= 3; ++day) {
        data.config.dailyRewardDates.push_back({Format("free{0}", day), day, Free, {{ItemIds::Crystals, 1}}});
        data.config.dailyRewardDates.push_back({Format("gold{0}", day), day, Premium, {{ItemIds::Crystals, 100}}});
    }
    data.config.dailyRewardDates.push_back({"bonus2", 2, Bonus, {{ItemIds::Crystals, 10}}});
    return data;
}

struct Calendar : testing::Test {
    DailyRewardState StateOf(int day, DailyRewardType type) {
        // The result is dereferenced at once, so the day and type must exist in the data: a bonus
        // can be asked for on day 2 but not on days 1 or 3.
        return calendar.GetDailyRewardState(*calendar.TryGetDailyRewardData(day, type));
    }
    /// What it has paid.
    int Take(int day, DailyRewardType type) {
        // Comparing balances makes a refused present count as 0, with no need to know why it was
        // refused.
        const int before = shop.Crystals();
        calendar.Receive(*calendar.TryGetDailyRewardData(day, type));
        return shop.Crystals() - before;
    }
    int Today() { return calendar.MilestoneInfo().Current; }
    void PassHours(double hours) {
        shop.Get<TimeController>().DebugMove(TimeSpan::FromHours(hours));
        // The calendar gets time to notice the moved clock. With 0 hours this runs the shop
        // without moving it.
        shop.Run(2);
    }

    // Members are built in this order: the data must be in place before the shop starts, and the
    // facade is taken from the finished shop.
    GivenData<DailyRewardConfigDataSet> data{ThreeDays()};
    TestShop shop;
    DailyRewardFacade& calendar = shop.Get<DailyRewardFacade>();
};

}

TEST_F(Calendar, OpensADayAfterTheOneBeforeWasTakenHoweverLongOneStaysAway) {
    // With day 1 untaken, day 2 lacks progress; once day 1 is taken, the same day waits for the
    // timer instead.
    EXPECT_EQ(StateOf(2, Free), NotAvailableByProgress);
    EXPECT_EQ(Take(2, Free), 0);
    EXPECT_EQ(Take(1, Free), 1);
    EXPECT_EQ(Take(1, Free), 0) << "once";
    EXPECT_EQ(StateOf(2, Free), NotAvailableByTimer);
    PassHours(23);
    EXPECT_EQ(Today(), 1);
    // 23 + 1.1 = 24.1 hours since the present was taken, just over a day.
    PassHours(1.1);
    EXPECT_EQ(StateOf(2, Free), Available);
    // Nine more days pass, yet today is 2 and not 11, because an untaken day holds back the ones
    // after it.
    PassHours(24 * 9);
    EXPECT_EQ(Today(), 2);
    EXPECT_EQ(StateOf(2, Bonus), NotAvailableByProgress) << "first the free one";
    EXPECT_EQ(Take(2, Free), 1);
    EXPECT_EQ(StateOf(2, Bonus), Available);
    EXPECT_EQ(calendar.GetVisibleDailyRewards(2).back()->id, "bonus2");
    // Day 3 opens now, and the bonus of day 2, left untaken, can no longer be had. It does not
    // hold up the end of the round either, and nor do the locked golden presents.
    PassHours(25);
    EXPECT_EQ(StateOf(2, Bonus), NotAvailableByProgress);
    EXPECT_EQ(Take(3, Free), 1);
    EXPECT_EQ(Today(), 1) << "and again from the beginning, at once";
    EXPECT_EQ(Take(1, Free), 1);
}

TEST_F(Calendar, MakesNobodyWaitLongerThanADayWhateverTheClockDoes) {
    for (double wrong : {24 * 400.0, -24 * 400.0}) {
        // The first pass ends on day 2, so the second one has to be put back to day 1.
        calendar.DebugSetMilestone(1);
        // The present is taken while the clock is 400 days off, and then the clock is put right.
        // In the forward case a wait counted plainly from the moment of taking would last over 400
        // days; the test wants day 2 after 24.1 hours.
        PassHours(wrong);
        Take(1, Free);
        PassHours(-wrong);
        PassHours(24.1);
        EXPECT_EQ(Today(), 2) << wrong;
        // Day 2 is untaken here, so swinging the clock out and back must neither skip it nor close
        // it again.
        PassHours(wrong);
        PassHours(-wrong);
        EXPECT_EQ(Today(), 2) << wrong;
    }
}

TEST_F(Calendar, OpensItsGoldenLineForAPurchaseUntilTheRoundIsOver) {
    PassHours(0);
    shop.Press("small");
    shop.Tap("buyButton");
    EXPECT_FALSE(calendar.IsPremium()) << "nobody has told him of it yet";
    // The same purchase that did nothing above opens the line once this flag is set.
    calendar.SetGlobalScenario(DailyRewardFacade::FirstTutorial, true);
    calendar.DebugSetMilestone(2);
    // Day 1 has been reached, so what is missing is the golden line, not progress.
    EXPECT_EQ(StateOf(1, Premium), Locked);
    shop.Press("rocket");
    EXPECT_FALSE(calendar.IsPremium()) << "crystals are no money";
    shop.Press("small");
    shop.Tap("buyButton");
    EXPECT_TRUE(calendar.IsPremium());
    EXPECT_EQ(StateOf(3, Premium), NotAvailableByProgress);
    // Golden presents of earlier days stay available: on day 2 both can be taken, 100 + 100 = 200.
    EXPECT_EQ(Take(1, Premium) + Take(2, Premium), 200);
    calendar.DebugSetMilestone(3);
    // With the line open, the free present of the last day no longer ends the round by itself. The
    // last golden one does, and the line closes with it.
    Take(3, Free);
    EXPECT_EQ(Today(), 3) << "the last golden one is still to be taken";
    EXPECT_EQ(Take(3, Premium), 100);
    EXPECT_EQ(Today(), 1);
    EXPECT_FALSE(calendar.IsPremium());

    // The line can also arrive as an item. It is used up on arrival, which is why the count is 0
    // afterwards.
    shop.Get<WalletController>().Payroll({{"dailyrewardpremium", 1}}, {"test", ""});
    EXPECT_TRUE(calendar.IsPremium());
    EXPECT_EQ(shop.Get<WalletController>().GetItemCount(ItemIds::DailyRewardPremium), 0);
}

TEST_F(Calendar, CountsForQuestsFromTheBeginningOfTheirStepOn) {
    const ConditionContainers two{{{{.type = "Event",
                                     .subtype = "ClaimDailyReward",
                                     .comparisonOperator = ">=",
                                     .comparisonValues = {"2"},
                                     .valueScopeType = ValueScopeType::Local}}}};
    ConditionProvider& conditions = shop.Get<ConditionProvider>();
    calendar.EnablePremium();
    // This claim comes before the step is first looked at, so it does not count. The golden one of
    // day 1 is the first and the free one of day 2 the second, which meets ">= 2". Without a step
    // the condition fails even after three claims.
    Take(1, Free);
    StepProgressStorage step;
    EXPECT_FALSE(conditions.AreAllConditionsMet(two, &step));
    Take(1, Premium);
    EXPECT_FALSE(conditions.AreAllConditionsMet(two, &step));
    PassHours(25);
    Take(2, Free);
    EXPECT_TRUE(conditions.AreAllConditionsMet(two, &step));
    EXPECT_FALSE(conditions.AreAllConditionsMet(two)) << "outside a quest never";
}

namespace {

/// A player who has won three levels. With SHOTS=FOLDER pictures stay there.
struct CalendarInLobby : StartedGame {
    CalendarInLobby() { game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 0, 3}); }
    /// He is welcomed, and takes what his hotels have earned meanwhile. The calendar waits for him, with a red dot.
    void EnterLobby() {
        // The lobby is left and entered three times, which gives its greetings their turn; on none
        // of these visits may the calendar open by itself.
        for (int visit = 0; visit < 3; ++visit) {
            Frames(1.5);
            lobby->SetActive(false);
            lobby->SetActive(true);
            Frames(3);
            if (windows.IsWindowOpened<PlayerReturnStartWindow>() && TapByName(scenes.Stage(), "okButton")) Frames(3);
            if (TapByName(scenes.Stage(), "gainRewardButton")) Frames(6);
            EXPECT_FALSE(windows.IsWindowOpened<DailyRewardMainWindow>());
        }
        // HasPresent is private in the widget, so it is called through the interface.
        IGivingTile& tile = *scenes.Stage().Find<DailyRewardWidget>(false);
        EXPECT_TRUE(tile.HasPresent());
        Tap("dailyRewardButton");
    }
    void Tap(std::string_view button) {
        EXPECT_TRUE(TapByName(scenes.Stage(), button)) << button;
        Frames(1);
    }
    void Shoot(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS")) screen.SaveScreenshot(scenes.Stage(), std::string(folder) + "/" + name + ".png");
    }
    DailyRewardFacade& calendar = game.Get<DailyRewardFacade>();
    WindowManager& windows = game.Get<WindowManager>();
    SceneSingleton<MainMenuController> lobby;
    SceneSingleton<TutorScreen> lesson;
    Screen screen{false, 1280, 720};
};

}

TEST_F(CalendarInLobby, IsAPresentADayForAWeek) {
    Frames(4);
    ASSERT_TRUE(windows.CurrentWindow<DailyRewardMainWindow>()) << "it opens by itself";
    Shoot("lesson1");
    // The tap goes through the lesson to the free present, after which no free one is available.
    Tap("hole");
    Frames(2);
    EXPECT_EQ(calendar.GetAvailableRewards(Free).size(), 0);
    Shoot("lesson2");
    ASSERT_TRUE(lesson->IsShown());
    lesson->Click();
    Frames(2);
    Shoot("gold");
    EXPECT_TRUE(windows.CurrentWindow<DailyRewardGoldenPathBuyWindow>());
    EXPECT_TRUE(calendar.GetGlobalScenarioState(DailyRewardFacade::FirstTutorial));
    // The first HideButton closes the golden offer, the second one the calendar beneath it.
    Tap("HideButton");
    Shoot("day1");
    Tap("HideButton");
    for (int day = 2; day <= 7; ++day) {
        game.Get<TimeController>().DebugMove(TimeSpan::FromHours(24));
        EnterLobby();
        ASSERT_TRUE(windows.CurrentWindow<DailyRewardMainWindow>()) << day;
        EXPECT_EQ(calendar.MilestoneInfo().Current, day);
        if (day == 4) {
            windows.HideAllWindows();
            windows.ShowWindow<DailyRewardGoldenPathBuyWindow>("test");
            Frames(1);
            windows.CurrentWindow()->node->FindNode("button")->Get<Button>()->Click();   // to the bank
            Frames(1);
            // The line opens while the shop is up. Hiding all windows then ends the wait in the
            // buy window's task, which brings the calendar back by itself. The golden presents of
            // the days so far are then taken with one button.
            calendar.EnablePremium();
            windows.HideAllWindows();
            Frames(2);
            EXPECT_TRUE(windows.IsWindowOpened<DailyRewardMainWindow>()) << "he sees what he has bought";
            Shoot("day4-locks");
            Frames(6);
            Shoot("day4-golden");
            Tap("getBtn");
            Frames(4);
            EXPECT_EQ(calendar.GetAvailableRewards(Premium).size(), 0);
        }
        Shoot(Format("day{0}", day));
        while (TapByName(scenes.Stage(), "rewardButton")) Frames(0.4), Shoot(Format("day{0}-open", day)), Frames(1.6);
        Tap("HideButton");
    }
    // Taking what day 30 holds finishes the round: the calendar is at day 1 again and the golden
    // line is closed.
    calendar.DebugSetMilestone(30);
    EnterLobby();
    while (TapByName(scenes.Stage(), "rewardButton")) Frames(1);
    Frames(2);
    EXPECT_EQ(calendar.MilestoneInfo().Current, 1) << "another one hangs there";
    EXPECT_FALSE(calendar.IsPremium());
}

}
