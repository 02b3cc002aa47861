/*
 * Feeds the event's windows with sample data and plays the event itself on a started game. The
 * fixture sets the clock and reports focus, after which the event runs; the tests then drive it by
 * level messages, purchases and jumps in time. They read the result back from the controller's
 * saved state and from the wallet. Two of them go through the room scene with taps and presses,
 * because there the payment and its pictures run side by side.
 */
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "events/dodoz/DodozRoom.h"
#include "events/dodoz/DodozWindows.h"
#include "messages/DodozState.h"
#include "people/pets/Pets.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/LiveEvents.h"
#include "tests/StartedGame.h"
#include "ui/windows/TournamentInfoWindow.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

// Inject() takes its type from where its result goes, so the cast is what asks for the controller
// here.
const PreparedSample<DodozStartWindow> awake("", [] { BeginNext(static_cast<DodozController&>(Inject())); });
const PreparedSample<DodozMultInfoWindow> multiplier("", [] { BeginNext(static_cast<DodozController&>(Inject())); });
// Both keep the rate of ten coins for a biscuit, 37 to 370 and 5 to 50, as the test below that
// turns 25 into 250.
const WindowSample<DodozEndWindow> won("won", DodozController::Exchange{37, 370, true, "dodozui"}),
    lost("lost", DodozController::Exchange{5, 50, false, "dodozui"});
const WindowSample<TournamentInfoWindow> rules("dodoz", "Dodoz");

/// On Otto's second day. With SHOTS=FOLDER its pictures stay there.
struct Dodoz : QuietLobby, StartedGame {
    // The bases are built in their order, the lobby's list before the game, and the members below
    // after both. So the references into the game are already valid in this body.
    Dodoz() : QuietLobby({"ShowDodozEndEvent", "ShowDodozPlayTutorial", "LevelStarter"}) {
        Clock::SetUtcNow(DateTime(2027, 1, 1, 12));
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 2});
        CloseCalendar();
        // The controller looks at the clock anew on this message. It must come after the clock is
        // set, and each test that moves the clock sends it again.
        EventManager::Fire(State_AppFocus{true});
        Frames(1);
    }
    // Does nothing unless the variable is set, so an ordinary run writes no files.
    void Shoot(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS"))
            Screen(false, 1280, 720).SaveScreenshot(scenes.Stage(), Format("{0}/otto-{1}.png", folder, name));
    }
    // One step of a guided tour: a picture first, then at most one tap, on "hole" if that can be
    // tapped and else on "tutor". If neither is there, only time passes, so callers repeat it up
    // to a limit.
    void Follow(const std::string& shot) {
        Shoot(shot);
        for (const char* next : {"hole", "tutor"})
            if (TapByName(scenes.Stage(), next)) break;
        Frames(0.7);
    }
    // The first half of a played level. Apart from End it lets a test look, or move the clock,
    // while the level is still going on.
    void Begin() { EventManager::Fire(Level_Started{level, LevelId(0, 1, 2)}); }
    void End(bool isWon) {
        // Empty, so the win itself brings nothing that would mix with what the event pays.
        const CashData reward;
        EventManager::Fire(Level_End{.Win = isWon, .LevelInfo = level, .WinReward = reward});
    }
    int Crystals() { return wallet.Commons.CurrentCrystals(); }
    int Coins() { return wallet.Commons.ActualCoins(); }

    // The same level as LevelId(0, 1, 2) in Begin, written as text.
    const LevelInfo level{.LevelId = "0-1-002"};
    WindowManager& windows = game.Get<WindowManager>();
    DodozController& dodoz = game.Get<DodozController>();
    WalletController& wallet = game.Get<WalletController>();
};

}

TEST(DodozDataSet, RefusesAWayThatCantBeWalkedToItsEnd) {
    // Wraps the bowls in the least that a data set needs, one setting with the one tile "hall", so
    // that a refusal can only come from the bowls.
    const auto read = [](const std::string& way) {
        DodozDataSet data;
        FromJson(R"({"settings": [{"Id": "a", "TileMap": [{"Items": ["hall"]}]}], "nodes": [)" + way + "]}", data);
    };
    const auto bowl = [](const std::string& id, const std::string& parent, const std::string& type, int cost = 1) {
        return R"({"TileId": "hall", "Type": "Start", "Reward": {"items": {"CrystalCurrency": 1}}, "NodeID": ")" + id +
               R"(", "ParentNode": ")" + parent + R"(", "NodeType": ")" + type + R"(", "Cost": )" + std::to_string(cost) + "}";
    };
    // The smallest good way: "mat" at the start, "bell" as the last one behind it, and "moth"
    // branching off.
    EXPECT_NO_THROW(read(bowl("mat", "start", "none") + "," + bowl("moth", "mat", "Branch") + "," + bowl("bell", "mat", "Last")));
    // In turn: no bowls, no last one, a bowl listed before its parent, a branch from a parent that
    // isn't there, a price of 0, and one id twice.
    for (const std::string& wrong :
         {std::string(), bowl("mat", "start", "none"), bowl("bell", "mat", "Last") + "," + bowl("mat", "start", "none"),
          bowl("mat", "start", "Last") + "," + bowl("moth", "sock", "Branch"), bowl("mat", "start", "Last", 0),
          bowl("mat", "start", "Last") + "," + bowl("mat", "start", "Last")})
        EXPECT_ANY_THROW(read(wrong)) << wrong;
}

TEST_F(Dodoz, GetsMoreBiscuitsForEachWinInARowUntilOneIsLost) {
    const int first = dodoz.Current().currency;
    EXPECT_EQ(first, 10);
    // A win brings 5 times the multiplier that held before it, so 5, 10 and 15 at 1, 2 and 3. The
    // loss brings nothing and sets it back to 1, and the win after it brings 5 again.
    for (auto [isWon, gained, next] : {std::tuple(true, 5, 2), {true, 10, 3}, {true, 15, 4}, {false, 0, 1}, {true, 5, 2}}) {
        const int before = dodoz.Current().currency;
        PlayLevel({0, 1, 2}, isWon);
        EXPECT_EQ(dodoz.Current().currency - before, gained);
        EXPECT_EQ(dodoz.ActualMultiplier(), next);
    }
    // From 2, six wins would lead to 8; it stops at 5.
    for (int win = 0; win < 6; ++win) PlayLevel({0, 1, 2}, true);
    EXPECT_EQ(dodoz.ActualMultiplier(), 5) << "and no more";
    Begin();
    EXPECT_EQ(dodoz.ActualMultiplier(), 5) << "it is played for";
    // The saved multiplier falls when the level begins and not when it is lost. ActualMultiplier
    // still answers 5 for the level that is being played.
    EXPECT_EQ(dodoz.Current().multiplier, 1) << "who closes the game has lost it";
    End(false);
    EXPECT_EQ(dodoz.Income().Mult, 5) << "the window after it says what is gone";
    PlayLevel({0, 1, 2}, true);
    // From here the player is in an earlier hotel. A loss there leaves the 2 alone, and a win
    // brings the plain 5 instead of 10 and doesn't raise it.
    game.Get<ProgressControllerFacade>()["Core"]->SetCurrentLocation(0, 0);
    const int before = dodoz.Current().currency;
    PlayLevel({0, 0, 2}, false);
    EXPECT_EQ(dodoz.ActualMultiplier(), 2) << "an old hotel puts nothing at stake";
    PlayLevel({0, 0, 2}, true);
    EXPECT_EQ(dodoz.Current().currency, before + 5);
    EXPECT_EQ(dodoz.ActualMultiplier(), 2);
}

TEST_F(Dodoz, SellsEachBowlOnceAndOnlyAfterTheOneBeforeIt) {
    const DodozMap map = dodoz.Map();
    // Twelve bowls lie on the way, so six of the eighteen are beside it.
    ASSERT_EQ(map.pathLength, 12);
    ASSERT_EQ(map.size(), 18u);
    const int crystals = Crystals();
    EXPECT_FALSE(dodoz.PurchaseNode(map[1].Id()));
    EXPECT_TRUE(dodoz.PurchaseNode(map[0].Id()));
    EXPECT_FALSE(dodoz.PurchaseNode(map[0].Id()));
    EXPECT_TRUE(dodoz.PurchaseNode(map[1].Id()));
    // The 10 biscuits of the beginning pay for exactly the first two bowls, whose presents are 4
    // crystals together.
    EXPECT_FALSE(dodoz.PurchaseNode(map[2].Id())) << "no biscuits are left";
    EXPECT_EQ(dodoz.Current().currency, 0);
    EXPECT_EQ(Crystals(), crystals + 4);
}

TEST_F(Dodoz, TurnsWhatIsLeftIntoCoinsOnceAlsoWhenNobodyPressesAnything) {
    PlayLevel({0, 1, 2}, true);
    Begin();
    // The level begins at multiplier 2 with 15 biscuits and ends after the event does. Its 10
    // still count, which makes 25.
    Clock::SetUtcNow(DateTime(2027, 1, 15, 12));
    EventManager::Fire(State_AppFocus{true});
    EXPECT_FALSE(dodoz.IsRunning());
    End(true);   // it was begun in time
    EXPECT_EQ(dodoz.Current().currency, 25);
    const int coins = Coins();
    EXPECT_TRUE(dodoz.IsNeedConsume());
    // Waits in real time for the window to open by itself, 20 seconds at most, so that a window
    // that fails to come ends in a failed check and not in a hang.
    for (double end = Clock::RealNow() + 20; !windows.IsWindowOpened<DodozEndWindow>() && Clock::RealNow() < end;) Frames(0.1);
    EXPECT_EQ(Coins(), coins + 250);
    // Closes the window without a press on its button. The coins were paid when it opened and must
    // not come a second time.
    windows.HideAllWindows();
    Frames(1);
    EXPECT_FALSE(dodoz.IsNeedConsume());
    EXPECT_EQ(Coins(), coins + 250);
}

TEST_F(Dodoz, GoesOnWhereHeWasWhenTheClockWasAhead) {
    const std::string first = dodoz.Map()[0].Id();
    EXPECT_TRUE(dodoz.PurchaseNode(first));
    // The event is over by the middle of January, as the test above shows, so February falls into
    // another run of it. Back in January the first run must still have its bowl.
    for (DateTime now : {DateTime(2027, 2, 1, 12), DateTime(2027, 1, 2, 12)}) {
        Clock::SetUtcNow(now);
        EventManager::Fire(State_AppFocus{true});
        EXPECT_TRUE(dodoz.IsRunning());
    }
    EXPECT_TRUE(dodoz.Map()[0].isPurchased) << "its present comes once";
    EXPECT_FALSE(dodoz.PurchaseNode(first));
}

TEST_F(Dodoz, MovesInWithWhoLeadsHimToTheLarder) {
    wallet.Payroll({{DodozController::Yummies, 2000}}, {"test"});
    const DodozMap map = dodoz.Map();
    for (const DodozNode& bowl : map) {
        // The map lists the way first and the branches behind it, so the first branch ends the
        // walk.
        if (bowl.data->IsBranch()) break;
        EXPECT_TRUE(dodoz.PurchaseNode(bowl.Id()));
    }
    EXPECT_TRUE(game.Get<Pets>().Has("PetDodo"));
    EXPECT_EQ(dodoz.RewardOf(map[map.pathLength - 1]).ItemsCount(), 1) << "there is only one Otto; the crystals come again";
    EXPECT_TRUE(dodoz.IsRunning()) << "there are bowls beside the way";
    // Bowls of the way are refused here as already bought; only the branches count, which is why
    // the answers are ignored.
    for (const DodozNode& bowl : map) dodoz.PurchaseNode(bowl.Id());
    EXPECT_FALSE(dodoz.IsRunning()) << "he has eaten everything";
    EXPECT_TRUE(dodoz.IsNeedConsume());
    EventManager::Fire(State_AppFocus{true});
    EXPECT_FALSE(dodoz.IsRunning()) << "and doesn't begin anew";
}

/// The lesson of the first visit, with the game killed behind the second bowl.
TEST_F(Dodoz, ShowsHisRoomsAndPaysAtTheTap) {
    LoadScene("DodozRoom");
    Frames(1);
    const int crystals = Crystals();
    // The limit turns a lesson that is stuck into a failed check. Otherwise this would go on
    // forever.
    for (int step = 0; step < 30 && !dodoz.Map()[1].isPurchased; ++step) Follow(Format("lesson-{0}", step));
    EXPECT_EQ(Crystals(), crystals + 4) << "he has not even begun to eat";
    // Loading the room again stands for the killed game: what was paid stays paid, and the lesson
    // isn't over.
    LoadScene("DodozRoom");
    EXPECT_EQ(Crystals(), crystals + 4);
    EXPECT_TRUE(dodoz.Current().isTutorMapNeedShow) << "it goes on where he left it";
    for (int step = 0; step < 10 && !hotel; ++step) Follow(Format("home-{0}", step));
    EXPECT_TRUE(hotel) << "there are no biscuits left, and the finger leads him home";
    EXPECT_FALSE(dodoz.Current().isTutorMapNeedShow);
}

TEST_F(Dodoz, MayBeLeftInTheMiddleOfABite) {
    wallet.Payroll({{DodozController::Yummies, 300}}, {"test"});
    // Ends the lesson beforehand, so that the bowls can be pressed freely.
    dodoz.HandleMapTaught();
    // Each round leaves the room at another moment after the purchase, the first two by loading it
    // anew and the last by the back key.
    for (double seconds : {0.5, 2.0, 4.0}) {
        LoadScene("DodozRoom");
        Frames(1);
        // Taken before the presses, so both aim at the same bowl. The second press must not buy it
        // again or buy the next one, hence the + 1 below.
        const DodozMap map = dodoz.Map();
        for (int press = 0; press < 2; ++press)
            if (SceneSingleton<FurnishedPlaceView> view; const Ref<PlaceBubble> price = view->BubbleOf(map.NextOnPath()->Id()))
                price->button->Click();
        EXPECT_EQ(dodoz.Map().PurchasedOnPath(), map.PurchasedOnPath() + 1);
        Frames(seconds);
    }
    game.Get<Pointer>().BackKey();
    Frames(2);
    EXPECT_TRUE(hotel);
    EXPECT_EQ(log.faults, "");
}

}
