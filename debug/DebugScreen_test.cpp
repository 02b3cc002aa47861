/*
 * Plays the testers' screen as a tester would, by tapping buttons by their names in a started
 * game, and then looks at what the game itself says. The fixture starts that game with the
 * developer variable set; two tests do without the fixture to show that players get none of this.
 * DealPage is a page made for the tests, which is written to and pressed directly, with no screen
 * around it. Frames must run between a press and its check, since pages and levels need time to
 * follow.
 */
#include "core/debug/ConcentratedDevelopment.h"
#include "core/debug/DebugPage.h"
#include "core/debug/TesterSetting.h"
#include "core/events/LevelEvents.h"
#include "core/time/TimeController.h"
#include "debug/DebugScreenVisibilityController.h"
#include "debug/OnScreenLoggingView.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "level/goals/ObjectivesRewardController.h"
#include "level/people/Guest.h"
#include "state/GameState.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/EventRecorder.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

struct Developer {
    Developer() { setenv("VELMORA_DEVELOPER", "1", 1); }
    ~Developer() { unsetenv("VELMORA_DEVELOPER"); }
};

// The order of the bases matters: Developer sets the variable before StartedGame is built and
// unsets it after the game is gone, so the whole life of the game is a tester's.
struct DebugScreenTest : Developer, StartedGame {
    void Tap(std::string_view button) {
        EXPECT_TRUE(TapByName(scenes.Stage(), button)) << button;
        Frames(0.05);
    }
    /// Goes through the whole list of pages.
    void OpenEveryPage() {
        Tap("debugButton");
        for (const auto& [name, type] : DebugPageEntry::Sorted()) {
            Tap(name);
            // The page opened last is the last child of "pages", and its page component is the
            // first on that node.
            auto page = dynamic_cast<DebugPage*>(&*scenes.Kept().FindNode("pages")->Children().back()->Components().at(0));
            ASSERT_TRUE(page);
            EXPECT_EQ(page->Type().name, type->name);
            EXPECT_FALSE(page->Refresh().empty()) << name;
            Tap("backButton");
        }
        Tap("hidePanelButton");
        EXPECT_EQ(log.errors, 0);
    }
};

/// What a page shows to be changed, and what it asks for.
struct Deal {
    int coins = 3;
    std::string guest = "Ada";
    void Check() const {
        if (coins > 100) throw std::runtime_error("at most 100 coins");
    }
    void Describe(Fields& f) { f(FIELDS(coins, guest)); }
};

struct DealPage : DebugPage {
    Deal edited, asked;
    void List(DebugRows& rows) override {
        rows.Record(edited);
        rows.Ask(
            "Deal", [this](const Deal& deal) { asked = deal; }, Deal{.coins = 1});
        rows.Button("Wait", [this] { return Wait(); });
    }
    Task<bool> Wait() {
        co_await NextFrame();
        co_return false;
    }
    std::string Texts() {
        std::string all;
        for (const DebugRow& row : Refresh()) all += row.text + (row.value ? "=" + *row.value : "") + " ";
        return all;
    }
};

}

TEST_F(DebugScreenTest, HasNoEmptyPageInTheLobby) { OpenEveryPage(); }

TEST_F(DebugScreenTest, HasNoEmptyPageInALevel) {
    hotel->StartLevel();
    Frames(5);
    OpenEveryPage();
}

TEST_F(DebugScreenTest, ChangesWhatARecordDescribesAndAsksForOne) {
    DealPage& page = scenes.Kept().AddChild().Add<DealPage>();
    // Six rows: two fields of the edited record, two of the asked one, then two that hold just a
    // button, whose empty texts leave the extra spaces at the end. Hence the rows 4 and 5 in the
    // presses below, counted from zero.
    EXPECT_EQ(page.Texts(), "coins=3 guest=Ada Deal: coins=1 Deal: guest=Ada   ");
    // A refused value leaves the last good one: 7 is taken, then 101 fails Check and "x" is no
    // number, and coins stays 7 both times.
    for (auto [coins, kept, why] :
         {std::tuple("7", 7, ""), {"101", 7, "at most 100 coins"}, {"x", 7, "coins takes a whole number, not \"x\""}}) {
        page.Write("coins", coins);
        page.Refresh();
        EXPECT_EQ(page.edited.coins, kept);
        EXPECT_EQ(page.Message(), why);
    }
    page.Write("Deal: coins", "101");
    page.Press(4, "Deal");
    EXPECT_EQ(page.Message(), "at most 100 coins");
    page.Write("Deal: coins", "9");
    page.Press(4, "Deal");
    EXPECT_EQ(page.asked.coins, 9);
    // Wait gives one frame away before it returns false, so the page is first seen busy and then
    // reports the failure.
    page.Press(5, "Wait");
    EXPECT_TRUE(page.IsBusy());
    Frames(0.05);
    EXPECT_EQ(page.Message(), "Wait: failed");
}

/// As a tester goes through them; what he changes counts at once.
TEST_F(DebugScreenTest, GivesCrystalsMovesTheClockAndLeadsToAnyLevel) {
    WalletController& wallet = game.Get<WalletController>();
    const int crystals = wallet.GetItemCount(ItemIds::Crystals);
    const DateTime before = game.Get<TimeController>().DateTimeNowUtc();
    for (const char* button : {"debugButton", "General", "25 crystals", "backButton", "Time", "+1 day", "backButton"}) Tap(button);
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), crystals + 25);
    EXPECT_GT(game.Get<TimeController>().DateTimeNowUtc(), before + TimeSpan::FromDays(1));

    for (const char* button : {"Hotels", "Regrata", "3 (0-1-002)"}) Tap(button);
    Frames(5);
    EXPECT_EQ(game.Get<ProgressControllerFacade>().CurrentProgress().CurrentLevelId(), LevelId(0, 1, 2));
    EXPECT_TRUE(scenes.Find("Regrata"));
    EXPECT_EQ(log.errors, 0);
}

/// A developer's first start waits until he has chosen what his game shall have.
TEST_F(DebugScreenTest, LetsADeveloperChooseBeforeHisFirstGame) {
    ConcentratedDevelopment& board = game.Get<ConcentratedDevelopment>();
    board.IsWatched = true;
    GameState& state = game.Get<GameState>();
    // The reload has to stop at the switchboard: the controllers load only after hidePanelButton
    // has ended the wait in ShowPage.
    state.Reload();
    Frames(2);
    EXPECT_FALSE(state.ControllersPostLoaded());
    Tap("Offers");
    Tap("hidePanelButton");
    Frames(2);
    EXPECT_TRUE(state.ControllersPostLoaded());
    // Both must be false: Offers has been turned off, and the first launch is over, so the second
    // reload does not wait.
    EXPECT_FALSE(board.IsFeatureAllowed("Offers") || board.FirstLaunch());
    state.Reload();
    Frames(2);
    EXPECT_TRUE(state.ControllersPostLoaded()) << "asked once";
}

TEST_F(DebugScreenTest, WinsOrLosesALevelAtAPress) {
    EventRecorder events;
    events.Only<Level_End>();
    events.Show<&Level_End::Win>();
    // Lose comes first, so the recorder has to show False before True. Closing the screen in each
    // round brings debugButton back for the next.
    for (const char* button : {"Lose", "Win"}) {
        hotel->StartLevel();
        Frames(5);
        for (const char* step : {"debugButton", "Level", button, "backButton", "hidePanelButton"}) Tap(step);
        Frames(5);
        game.Get<WindowManager>().HideAllWindows();
        hotel->StartMenu();
        Frames(2);
    }
    EXPECT_EQ(events.Take(), "Level_End(False), Level_End(True)");
}

TEST_F(DebugScreenTest, ShowsWhatGoesWrongAboveTheGame) {
    Log::Warning("it rains");
    for (int i = 0; i < 2; ++i) Log::Error("it\npours");
    Frames(0.2);
    auto shown = [this] {
        std::string all;
        for (const Ref<Text>& line : scenes.Kept().Find<OnScreenLoggingView>()->node->FindAll<Text>(false)) all += line->GetText() + "|";
        return all;
    };
    // The warning is left out, the two equal errors share one line with their number, and the line
    // break has become a space.
    EXPECT_EQ(shown(), "[2] it pours|");
    Frames(11);
    EXPECT_EQ(shown(), "");
}

TEST_F(DebugScreenTest, ActsOnTheGuestOntoWhomAButtonIsPulledOrOnAll) {
    game.Get<ObjectivesRewardController>().PassObjectiveTuror(ObjectiveType::Gold);   // so that no lesson holds his order
    hotel->StartLevel();
    auto isWaiting = [](Guest* guest) { return guest->Order() && guest->Order()->State() == Order_State::SERVABLE; };
    // Gives the guests up to 60 turns of 0.5, so 30 in all, until one has an order that can be
    // served.
    for (int i = 0; i < 60 && std::ranges::none_of(Guest::EnabledGuests(), isWaiting); ++i) Frames(0.5);
    const auto guest = std::ranges::find_if(Guest::EnabledGuests(), isWaiting);
    ASSERT_NE(guest, Guest::EnabledGuests().end());
    const Ref<IOrder> order = (*guest)->Order();
    for (const char* step : {"debugButton", "Level"}) Tap(step);
    Pointer& finger = game.Get<Pointer>();
    finger.Down(Layout::OnScreen(*scenes.Kept().FindNode("Red")).Centre());
    finger.Move(Layout::OnScreen(*(*guest)->node).Centre());
    finger.Up(Layout::OnScreen(*(*guest)->node).Centre());
    EXPECT_EQ(order->Speed(), Order_Speed::SLOW);
    // A tap without a pull acts on all waiting guests, this one among them.
    Tap("Green");
    EXPECT_EQ(order->Speed(), Order_Speed::FAST);
}

// Built on StartedGame itself, without Developer, so the variable is not set.
TEST_F(StartedGame, HasNothingForTestersWhereAPlayerPlays) { EXPECT_FALSE(scenes.Kept().Find<DebugScreenVisibilityController>()); }

TEST_F(DebugScreenTest, FindsAPageByAWordOfItsName) {
    Tap("debugButton");
    TapByName(scenes.Stage(), "search");
    // The search does not mind small letters: "time" still finds "Time".
    game.Get<Pointer>().Type("time");
    Frames(0.05);
    EXPECT_FALSE(TapByName(scenes.Stage(), "Settings of testers"));
    Tap("Time");
}

/// Nobody who plays meets what a tester chose on the same device.
TEST(TesterSettings, CountForTestersOnly) {
    GameServices game;
    TesterSetting<bool> forced("forced", false);
    {
        Developer developer;
        forced.Set(true);
        EXPECT_TRUE(forced.Get());
    }
    // What was set no longer counts once the variable is gone, and Get gives the default, false.
    EXPECT_FALSE(forced.Get());
}

}
