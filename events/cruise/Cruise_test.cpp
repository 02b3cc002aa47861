/*
 * Tests the cruise from its points and tickets up to the windows and the lobby that show it. The
 * Cruise fixture runs on a small made-up data set with round numbers, and moves the clock and
 * starts the game anew to see what is still owed. The EventLobbies tests use a started game with
 * its own content and let frames pass until the lobby has acted. BeginCruise serves both those
 * tests and the window samples. In most tests the order matters: points and tickets first, then
 * the time, then the lobby.
 */
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "events/cruise/WorldCruiseFacade.h"
#include "events/cruise/WorldCruiseLevelScore.h"
#include "events/cruise/WorldCruiseWindows.h"
#include "hotels/tour/HotelTourFacade.h"
#include "level/orders/Order.h"
#include "meta/rewards/OwedRewards.h"
#include "shop/TestShop.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/StartedGame.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/lobby/EventLobby.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/windows/Prompts.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

/// The game's own, for a player who has not come so far.
void BeginCruise() {
    DependenciesOfOptionalFeatures& needed = Inject();
    WorldCruiseFacade& cruise = Inject();
    needed.Prepare();
    cruise.Start();
    // Start may have found a cruise by its dates, and then nothing is forced. Without an
    // initialized scheduler there is no schedule to choose from; otherwise the last one in the
    // list is started by hand.
    if (cruise.IsActive() || !cruise.Scheduler().IsInitialized()) return;
    cruise.Scheduler().DebugStartEvent(cruise.Scheduler().Schedule().schedules.back().id);
}
const PreparedSample<WorldCruiseMainWindow> chart("", &BeginCruise);
const PreparedSample<WorldCruisePurchaseTicketWindow> ticket("", &BeginCruise, 0);
const PreparedSample<WorldCruiseWinWindow> win("", &BeginCruise, 0, true);
const PreparedSample<WorldCruiseLoseWindow> lose("", &BeginCruise, 1, false);

/// Two seas, of a day each, with a buoy at 10 and one at 20 points: a crystal and two, or with the ticket ten and twenty. Both tickets
/// together bring a thousand.
WorldCruiseDataSet Seas() {
    WorldCruiseDataSet data;
    WorldCruiseModelConfig& config = data.modelConfig;
    // Adds a reward to the config and gives back its id, so that a block can be filled and its
    // reward defined in one expression.
    auto reward = [&](const std::string& id, std::string_view item, int count) {
        CashData added{{item, count}};
        added.CashId = id;
        config.rewards.push_back(added);
        return id;
    };
    config.eventDatas = {{.settingId = "cruise", .rewardId = reward("main", ItemIds::Crystals, 1000)}};
    for (int number = 0; number < 2; ++number) {
        const std::string sea = std::to_string(number), ticket = "WorldCruiseTicket-" + sea;
        WorldCruiseEventBlockData& block = config.eventDatas[0].blocks.emplace_back();
        block.number = number;
        block.duration = 86400;
        block.maxScore = 20;
        block.ticketId = ticket;
        for (int mark = 0; mark < 2; ++mark)
            for (auto [type, worth] : {std::pair(WorldCruiseBlockRewardType::Free, 1), {WorldCruiseBlockRewardType::Paid, 10}}) {
                // The id names sea, buoy and worth: 1-0-10 is the ticket's present at the first
                // buoy of sea 1. For the second buoy, mark 1, the target is 10 * 2 = 20 points,
                // and the presents are 1 * 2 and 10 * 2 crystals.
                const std::string id = Format("{0}-{1}-{2}", sea, mark, worth);
                block.rewards.push_back({id, 10 * (mark + 1), mark, type, reward(id, ItemIds::Crystals, worth * (mark + 1)), ""});
            }
        // Three offers sell the same ticket item: the normal one, a cheaper one and one for a sea
        // that is past. They have separate ids, so the tests can press the button of one of them.
        block.ticketOfferId = block.ticketRewardId = reward("ticket" + sea, ticket, 1);
        block.discountTicketOfferId = block.discountTicketRewardId = reward("later" + sea, ticket, 1);
        block.pastTicketOfferId = block.pastTicketRewardId = reward("past" + sea, ticket, 1);
        block.ticketInApp = Priced("ticket" + sea, 4);
        block.discountTicketInApp = Priced("later" + sea, 3);
        block.pastTicketInApp = Priced("past" + sea, 4);
        // Half of the sea's 86400 seconds.
        block.discountTicketOfferDelay = 43200;
    }
    data.Check();
    return data;
}

struct Cruise : testing::Test {
    Cruise() { Start(); }
    // Called again in the middle of a test to play a later start of the game. Points and tickets
    // are expected to survive it; references taken from the old game are not to be used
    // afterwards.
    void Start() {
        StartAnew(game);
        game->Get<DependenciesOfOptionalFeatures>().Prepare();
        game->Run(1);
        Ship().Start();   // its content is here
    }
    WorldCruiseFacade& Ship() { return game->Get<WorldCruiseFacade>(); }
    /// So many guests are served quickly.
    void Play(int quickOrders, bool isWon, bool isSuperHard = false) {
        const LevelInfo level{.LevelId = "0-0-000"};
        const CashData reward;
        EventManager::Fire(Level_Prepare{});
        EventManager::Fire(Level_Started{level, LevelId(0, 0, 0)});
        // One order is enough for all the events, as they get a pointer to it and it lives until
        // the level has ended.
        Order served;
        for (int i = 0; i < quickOrders; ++i) EventManager::Fire(Order_Finished{&served});
        if (isWon) EventManager::Fire(Level_End{.Win = true, .LevelInfo = level, .WinReward = reward});
        else EventManager::Fire(Level_End{.LevelInfo = level});
    }
    /// All that the lobby would hand out.
    int TakeOwed() {
        // Measures by the player's crystals, so a present of another kind would be paid but not
        // counted. The loop ends when nothing is found any more, which needs each payment to
        // settle its debt.
        const int before = game->Crystals();
        while (std::optional<OwedReward> owed = OwedRewards::Find()) owed->pay();
        return game->Crystals() - before;
    }
    void PassHours(int hours) { Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromHours(hours)); }

    // Data and dates are declared before the game, so they are in place when it starts and are
    // destroyed after it.
    GivenData<WorldCruiseDataSet> data{Seas()};
    GivenDates<WorldCruiseScheduleSet> dates{"cruise", TimeSpan::FromDays(2), 2};
    std::optional<TestShop> game;
};

}

TEST_F(Cruise, PaysEachSeaAndEachTicketOnceHoweverLateTheyCome) {
    ASSERT_TRUE(Ship().IsActive());
    Play(12, true);
    Play(9, false);   // of which half count
    // 12 from the level that was won and 9 / 2 = 4, rounded down, from the one that was lost.
    EXPECT_EQ(Ship().Block(0).Score(), 16);
    Play(40, true);
    // 16 + 40 would be 56, but the sea ends at its maxScore of 20.
    EXPECT_EQ(Ship().Block(0).Score(), 20) << "there is no more to be had";
    EXPECT_EQ(TakeOwed(), 0) << "the ship is still there, and the player may go aboard";

    game->Press("ticket0");
    game->Tap("laterButton");
    PassHours(24);
    Start();
    EXPECT_EQ(Ship().ActiveBlockNumber(), 1);
    // The free presents of both buoys, 1 + 2, and those of the ticket, 10 + 20, make 33. The
    // second call then finds nothing.
    EXPECT_EQ(TakeOwed(), 1 + 2 + 10 + 20) << "he was never aboard, and the store has confirmed the ticket";
    EXPECT_EQ(TakeOwed(), 0);

    Play(10, true);
    game->Press("ticket1");
    game->Tap("laterButton");
    PassHours(24);
    Start();
    // Ten points reach the first buoy of the second sea, for 1 and 10 crystals. Now that both
    // tickets are there, the main reward of 1000 comes with them.
    EXPECT_EQ(TakeOwed(), 1 + 10 + 1000);
    EXPECT_EQ(TakeOwed(), 0);
    Ship().NotifyCanFinishEvent();
    EXPECT_EQ(Ship().Block(0).Score(), 0) << "another cruise";
    EXPECT_FALSE(Ship().Block(0).HasTicket());
}

TEST_F(Cruise, TellsInOneWindowThatASeaIsOver) {
    // Marks that the player was aboard, which makes FindOwed choose the plain reward window,
    // because a window about the end of the sea follows.
    Ship().Block(0).SetFlag(WorldCruiseBlock::BlockShown);
    Play(10, true);
    PassHours(24);
    Start();
    EXPECT_TRUE(std::holds_alternative<RewardDisplayingModel>(OwedRewards::Find()->window)) << "the end of the sea is told after it";
    Play(10, true);
    PassHours(24);
    Start();
    // The first sea's debt was looked at above but not paid, so it is still there beside that of
    // the second: one crystal each.
    EXPECT_EQ(TakeOwed(), 1 + 1);
}

TEST_F(Cruise, TakesPresentsInAnyOrder) {
    Ship().Block(0).AddScore(20);
    Ship().Block(0).SetHasTicket(true);
    // The further buoy comes first, to show that claiming does not have to go from the start.
    for (int mark : {1, 0})
        for (PassLine line : {PassLine::Free, PassLine::Paid}) EXPECT_TRUE(Ship().Block(0).Claim(mark, line));
    EXPECT_TRUE(Ship().Block(0).AreAllRewardsTaken());
    EXPECT_EQ(Ship().Block(0).ClaimAll().GetCrystals(), 0);
}

TEST_F(Cruise, KeepsATicketThatNoCruiseTakesForTheNext) {
    WalletController* wallet = &game->Get<WalletController>();
    wallet->Payroll({{"WorldCruiseTicket-0", 1}}, {"test"});
    EXPECT_TRUE(Ship().Block(0).HasTicket());
    // The sea has its ticket already, so this second one stays over until another cruise can take
    // it.
    wallet->Payroll({{"WorldCruiseTicket-0", 1}}, {"test"});
    PassHours(48);
    Start();
    Ship().NotifyCanFinishEvent();
    // Two days take the ship past both seas. The new cruise takes the ticket that was left, and
    // for sea 0 alone.
    EXPECT_TRUE(Ship().Block(0).HasTicket());
    EXPECT_FALSE(Ship().Block(1).HasTicket());
}

struct CruiseForAll {
    GivenDates<WorldCruiseScheduleSet> dates{"cruise", TimeSpan::FromDays(6)};
};
// The dates are the first base, so they are set before StartedGame is constructed.
struct EventLobbies : CruiseForAll, StartedGame {};

TEST_F(EventLobbies, StandBeforeTheHotelAndAreLeftWhenNothingIsInTheWay) {
    BeginCruise();
    EventLobby& way = game.Get<EventLobby>();
    WindowManager& windows = game.Get<WindowManager>();
    SceneSingleton<MainMenuController> lobby;
    // Kept to see later that going aboard has not destroyed the hotel.
    const Ref<GameController> before = hotel.Get();
    windows.ShowWindow<AdErrorWindow>();
    Frames(1);
    way.Enter(MainMenuType::WorldCruise);
    Frames(2);
    // The wish to enter is not lost: it is carried out below, once the windows are closed.
    EXPECT_EQ(lobby->MenuType(), MainMenuType::Main) << "a window is open";
    windows.HideAllWindows();
    Frames(3);
    EXPECT_EQ(lobby->MenuType(), MainMenuType::WorldCruise);
    EXPECT_TRUE(lobby->IsActive());
    EXPECT_TRUE(before) << "the hotel still stands";

    hotel->StartLevel(true);
    // Asked for while a level runs. When the menu returns the player is still on the cruise, and
    // has to ask again.
    way.ExitToCore();
    Frames(1);
    hotel->StartMenu();
    Frames(3);
    EXPECT_EQ(lobby->MenuType(), MainMenuType::WorldCruise) << "the level was more important";
    while (windows.IsBusy()) windows.HideAllWindows(), Frames(0.5);
    way.ExitToCore();
    Frames(3);
    EXPECT_EQ(lobby->MenuType(), MainMenuType::Main);
    EXPECT_TRUE(lobby->IsActive());
    EXPECT_EQ(log.errors, 0) << log.faults;
}

TEST_F(EventLobbies, HandOutWhatWaitsOnTheHotelsTour) {
    BeginCruise();
    WorldCruiseFacade& cruise = game.Get<WorldCruiseFacade>();
    // Marked as seen, so that the cruise's lessons do not hold up the presents.
    for (const char* lesson : {WorldCruiseFacade::StartingTutorial, WorldCruiseFacade::FirstProgressTutorial})
        cruise.SetGlobalScenario(lesson, true);
    HotelTourFacade& tours = game.Get<HotelTourFacade>();
    tours.seen.Set(&HotelTourPersistentData::isTutorialShown, true);
    game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 1, 2});
    game.Get<EventLobby>().Enter(MainMenuType::WorldCruise);
    EXPECT_TRUE(tours.HasWaitingPresents());
    // Waits 30 times half a second at most, and stops as soon as the presents are handed out.
    for (int i = 0; i < 30 && tours.HasWaitingPresents(); ++i) Frames(0.5);
    EXPECT_FALSE(tours.HasWaitingPresents());
    EXPECT_EQ(SceneSingleton<MainMenuController>()->MenuType(), MainMenuType::WorldCruise) << "he stays on board";
}

/// Each goes aboard, and comes back when the ship has left the sea, or is home again.
TEST_F(EventLobbies, TellHowASeaEndedInWordsThatAreTrue) {
    BeginCruise();
    WorldCruiseFacade& cruise = game.Get<WorldCruiseFacade>();
    WindowManager& windows = game.Get<WindowManager>();
    const DateTime begin = Clock::UtcNow();
    struct Case {
        int points, days;
        bool hasTicket;
        std::string_view words;
    };
    for (const Case& each : {Case{0, 1, false, "New presents are waiting in the next sea."},
                             Case{40, 1, false, "What you reached is yours. A ticket still brings the golden ones."},
                             Case{40, 1, true, "What you reached is yours, gold and all."},
                             Case{40, 9, false, "The cruise is over. See you on the next one!"}}) {
        // Adds the difference, so a case sets its points instead of adding to the last one: from 0
        // to 40 adds 40, and from 40 to 40 adds 0.
        cruise.Block(0).AddScore(each.points - cruise.Block(0).Score());
        cruise.Block(0).SetHasTicket(each.hasTicket);
        // Counted from the beginning and not from the case before. One day leads to the next sea,
        // and nine lie beyond the six days of the dates.
        Clock::SetUtcNow(begin + TimeSpan::FromDays(each.days));
        windows.ShowWindow<WorldCruiseLoseWindow>("test", 0, each.hasTicket);
        Frames(1.5);
        std::string said;
        // Joins all texts of the window, so the test does not depend on which of them holds the
        // words.
        for (const Ref<Text>& text : windows.CurrentWindow()->node->FindAll<Text>(false)) said += text->GetText() + "|";
        EXPECT_NE(said.find(each.words), std::string::npos) << each.words << " but: " << said;
        windows.HideAllWindows();
        Frames(1);
    }
}

TEST_F(EventLobbies, TellOfGoldenPresentsOnceAlsoWhoBoughtTheTicketBefore) {
    BeginCruise();
    WorldCruiseFacade& cruise = game.Get<WorldCruiseFacade>();
    cruise.SetGlobalScenario(WorldCruiseFacade::StartingTutorial, true);
    cruise.ActiveBlock().SetHasTicket(true);
    // Exactly as many points as the first buoy needs, with the ticket already there.
    cruise.ActiveBlock().AddScore(cruise.ActiveBlock().Mark(0).target);
    game.Get<EventLobby>().Enter(MainMenuType::WorldCruise);
    const auto isTold = [&] { return cruise.GetGlobalScenarioState(WorldCruiseFacade::FirstProgressTutorial); };
    for (int i = 0; i < 40 && !isTold(); ++i, Frames(1)) {
        // Taps near the top of the screen, so that lessons which wait for a tap go on.
        game.Get<Pointer>().Down({960, 40});
        game.Get<Pointer>().Up({960, 40});
    }
    EXPECT_TRUE(isTold());
}

TEST_F(EventLobbies, LetTheShipPassByABottleThatCanBeTaken) {
    ActivityBlocker alone("test");
    BeginCruise();
    WorldCruiseBlock& sea = game.Get<WorldCruiseFacade>().ActiveBlock();
    while (sea.ReachedMarks() == 0 || sea.Mark(sea.ReachedMarks() - 1)[PassLine::Bonus].reward.IsEmpty()) sea.AddScore(10);
    // Half of what is missing: with 30 points and the next buoy at 40, it adds 5 and the ship lies
    // between the two.
    sea.AddScore((sea.Mark(sea.ReachedMarks()).target - sea.Score()) / 2);   // it covers the way behind the buoy
    // What is ready is taken and the score counts as shown, so the ship has nothing left to move
    // for.
    sea.ClaimAll();
    sea.SetShown(sea.Now());
    game.Get<EventLobby>().Enter(MainMenuType::WorldCruise);
    Frames(5);
    if (const char* folder = std::getenv("SHOTS"))
        Screen(false, 1280, 720).SaveScreenshot(scenes.Stage(), std::string(folder) + "/ship-beside-bottle.png");
    EXPECT_TRUE(TapByName(scenes.Stage(), "watchButton"));
}

}
