/*
 * Plays the holiday events in a started game whose clock the tests set themselves. The fixture
 * places a player in the middle of December, with helpers that start and end a level, buy an
 * upgrade, tap a button or move the date. The first tests check the rules through the manager and
 * the wallet: what a level brings, when a present is paid and what an ended holiday owes. Then
 * come samples that open the holiday windows, and a walk through the hall by taps, which needs its
 * scene and the tutor loaded first.
 */
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "events/holidays/HolidayRoom.h"
#include "events/holidays/HolidayWindows.h"
#include "messages/HolidayCurrencyState.h"
#include "messages/HolidayState.h"
#include "messages/HolidaysEventsState.h"
#include "meta/lessons/TutorScreen.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/OwedRewards.h"
#include "shop/OffersController.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/StartedGame.h"
#include "ui/windows/TournamentInfoWindow.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

/// A player of the second hotel, in December. With SHOTS=FOLDER pictures stay there.
struct Holidays : StartedGame {
    Holidays() {
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 3});
        CloseCalendar();
        // The date comes before the announcement, since what is announced is the holiday of that
        // date.
        GoTo(DateTime(2026, 12, 14));
        holidays.HandleAnnounceShown();
    }
    void GoTo(DateTime date) {
        Clock::SetUtcNow(date);
        // Setting the clock tells nobody. The focus event stands for a player who returns to the
        // app, and the frames let the game react to the new date.
        EventManager::Fire(State_AppFocus{true});
        Frames(0.2);
    }
    void Start() { EventManager::Fire(Level_Started{level, LevelId(0, 1, 3)}); }
    void End(bool win) { EventManager::Fire(Level_End{.Win = win, .LevelInfo = level}); }
    void Do(const char* upgrade, const char* variant = "a") {
        // Needs a running holiday that has this upgrade, for both pointers are used unchecked.
        EXPECT_TRUE(holidays.SetUpgradePurchased(*holidays.CurrentHoliday()->GetRoomUpgrade(upgrade), variant)) << upgrade;
    }
    void Tap(std::string_view button) {
        EXPECT_TRUE(TapByName(scenes.Stage(), button)) << button;
        Frames(1);
    }
    void Shoot(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS")) screen.SaveScreenshot(scenes.Stage(), std::string(folder) + "/" + name + ".png");
    }
    std::string Market() {
        std::string all;
        // A space follows each id, so an expected list ends in one, and an empty text means that
        // no holiday offer runs.
        for (const RunningOffer& each : game.Get<OffersController>().Running(OfferType::HolidayOffer)) all += each.offer->OfferId + " ";
        return all;
    }

    const LevelInfo level{.LevelId = "0-1-003"};
    HolidaysManager& holidays = game.Get<HolidaysManager>();
    WalletController& wallet = game.Get<WalletController>();
    Screen screen{false, 1280, 720};
};

}

TEST_F(Holidays, KeepWhatALevelBringsWhenItIsWon) {
    const int atFirst = holidays.ToysLeft("TreeToys");
    // The lost level comes first and must add nothing. As win counts as 0 or 1, the wallet holds
    // atFirst after it and atFirst + 2 after the won one.
    for (bool win : {false, true}) {
        Start();
        holidays.AddCurrentLevelReward("TreeToys");
        holidays.AddCurrentLevelReward("TreeToys");
        End(win);
        EXPECT_EQ(wallet.GetItemCount("TreeToys"), atFirst + 2 * win);
    }
    Start();
    holidays.AddCurrentLevelReward("TreeToys");
    // The holiday ends between the start and the end of this level. Its toy must still be paid:
    // two from the level won before and this one make three.
    GoTo(DateTime(2026, 12, 30));
    EXPECT_FALSE(holidays.CurrentHoliday());
    End(true);
    EXPECT_EQ(holidays.ToysLeft("TreeToys"), atFirst + 3) << "the holiday has ended in the middle of the level";
}

TEST_F(Holidays, AskWhoeverLeavesALevelWhetherHisToysShallStay) {
    DontGiveUpWindowsManager& exit = game.Get<DontGiveUpWindowsManager>();
    Start();
    // Without a toy there is nothing to lose, so the question isn't asked.
    EXPECT_FALSE(exit.ShowWindow());
    holidays.AddCurrentLevelReward("TreeToys");
    EXPECT_TRUE(exit.ShowWindow());
    Frames(1);
    EXPECT_TRUE(game.Get<WindowManager>().IsWindowOpened<HolidayCurrencyLoseConfirmWindow>());
}

TEST_F(Holidays, PayEachPresentOnceAlsoAfterTheirEnd) {
    // A full purse, so that the refusals below come from the state of the hall and not from the
    // price.
    wallet.Payroll({{"TreeToys", 100}}, {"test"});
    const Holiday& holiday = *holidays.CurrentHoliday();
    EXPECT_FALSE(holidays.SetUpgradePurchased(*holiday.GetRoomUpgrade("tree"), "a")) << "the boxes stand in its way";
    EXPECT_EQ(Market(), "");
    Do("rem_boxes"), Do("fire");
    EXPECT_FALSE(holidays.SetUpgradePurchased(*holiday.GetRoomUpgrade("fire"), "a")) << "it burns already";
    // Two upgrades reach the presents at 1 and 2 points. The lower one is found first, and the
    // other once that is taken.
    EXPECT_EQ(holidays.FindPresent(*holidays.CurrentHolidayState()), 1);
    holidays.TakeUpgradeRoomReward(holidays.EventId(), 1);
    EXPECT_EQ(holidays.FindPresent(*holidays.CurrentHolidayState()), 2);
    // Kept now, because the state has to be found by it after the holiday is over.
    const std::string id = holidays.EventId();
    const int before = wallet.GetItemCount("GuestDoubleIncomeBooster");
    GoTo(DateTime(2026, 12, 27, 12));
    EXPECT_EQ(Market(), "holiday_cookies holiday_cookies_toys holiday_fireside holiday_fireside_toys holiday_sleigh_toys ")
        << "two days are left";
    GoTo(DateTime(2027, 3, 1));
    const std::optional<OwedReward> owed = OwedRewards::Find();
    ASSERT_TRUE(owed);
    // The same reward is paid twice on purpose. The second call must give nothing, hence before +
    // 1 below.
    for (int i = 0; i < 2; ++i) owed->pay();
    EXPECT_EQ(wallet.GetItemCount("GuestDoubleIncomeBooster"), before + 1);
    EXPECT_FALSE(OwedRewards::Find());
    // The present is settled, but toys are left of the 100, so the same holiday still owes its
    // consolation.
    EXPECT_EQ(holidays.FindConsolation(), holidays.FindState(id));
}

TEST_F(Holidays, OweEachItsOwnConsolation) {
    GoTo(DateTime(2027, 3, 20));
    ASSERT_EQ(holidays.CurrentHoliday()->HolidayId, "easter") << "a week before Easter Sunday";
    holidays.HandleAnnounceShown();
    // Now both holidays are over and neither has been consoled. They are expected in the order in
    // which they ran, and a second claim on the same state must fail.
    GoTo(DateTime(2027, 5, 1));
    for (const char* ended : {"xmas", "easter"}) {
        HolidayState* const state = holidays.FindConsolation();
        ASSERT_TRUE(state);
        EXPECT_EQ(holidays.HolidayOf(*state)->HolidayId, ended);
        EXPECT_TRUE(holidays.TakeConsolation(*state));
        EXPECT_FALSE(holidays.TakeConsolation(*state));
    }
    EXPECT_FALSE(holidays.FindConsolation());
}

// All their windows are looked at and pressed

static const struct LastYear : AnyWindowSample {
    LastYear() : AnyWindowSample(TypeOf<HolidayConsolationWindow>(), "", &LastYear::Open) {}
    // Writes an ended holiday with 23 toys straight into the save, so that the window has
    // something to show without a level being played. OrNew takes the entry that is there when the
    // sample is opened again.
    static Task<> Open(WindowController& window) {
        const std::string id = "xmas-XmasHall-12.12.25";
        IStateProvider& state = Inject();
        HolidayState& ended = state.State().holidaysEvents.OrNew().holidays.OrNew(id);
        ended.id = id;
        ended.currencies.OrNew("TreeToys").earnedValue = 23;
        return SetUpWindow(static_cast<HolidayConsolationWindow&>(window), id);
    }
} consolation;
static const WindowSample<TournamentInfoWindow> rules("holiday", "HolidayXmas2022");
static const WindowSample<HolidaysEventStartWindow> xmas("xmas", std::string("xmas"), TimeSpan::FromHours(300), std::make_shared<bool>()),
    halloween("halloween", std::string("halloween"), TimeSpan::FromHours(300), std::make_shared<bool>()),
    easter("easter", std::string("easter"), TimeSpan::FromHours(300), std::make_shared<bool>());

TEST_F(Holidays, LetThePlayerDecorateTheirHall) {
    LoadScene("XmasHall");
    SceneSingleton<TutorScreen> tutor;
    Frames(1);
    int step = 1;
    // The eight nodes to tap, in the order of the lesson. Each picture is taken before its tap, so
    // hall-1 shows the first line still standing.
    for (const char* line : {"tutor", "tutor", "tutor", "hole", "hole", "tutor", "tutor", "tutor"}) {
        Shoot("hall-" + std::to_string(step++));
        EXPECT_TRUE(TapByName(scenes.Stage(), line)) << line;
        Frames(1.5);
    }
    EXPECT_TRUE(holidays.CurrentHolidayState()->roomTutorShown);
    Frames(2);
    Shoot("hall-present");
    EXPECT_TRUE(game.Get<GivingOutAwardsController>().IsShowingRewards()) << "the first thing is done";
    // The reward window would cover the hall, whose bubbles are tapped next.
    game.Get<WindowManager>().HideAllWindows();
    Frames(2);
    // What the lesson's own purchase leaves of the toys; the 60 added next pay for the tree.
    EXPECT_EQ(holidays.ToysLeft("TreeToys"), 1);
    wallet.Payroll({{"TreeToys", 60}}, {"test"});
    Frames(1);
    Tap("treeBubble");
    Tap("b");
    Shoot("hall-choice");
    Tap("Accept");
    Frames(3);
    Shoot("hall-second-present");
    game.Get<WindowManager>().HideAllWindows();
    Frames(4);
    for (int line = 0; line < 2; ++line) Tap("tutor"), Frames(1);   // they admire the tree
    Tap("ExitButton");
    Frames(2);
    EXPECT_TRUE(hotel) << "he is back in his house";
    for (DateTime day : {DateTime(2026, 12, 15), DateTime(2027, 1, 20)}) {
        GoTo(day);
        // The expected value comes from the date: true for 15 December, false for 20 January.
        EXPECT_EQ(scenes.Stage().FindNode("garland")->IsActive(), day < DateTime(2027, 1, 1)) << "it hangs there as long as the holiday";
    }
}

}
