/*
 * Tests event hotels in two ways. One test walks through a year, visits each open hotel, wins a
 * level there and compares starts, ends, scores and coins. The others play in SparklerHill, the
 * hotel of the July4 line, and let it close while a window is open or a level has been started.
 * Time is moved by setting the clock and then firing State_AppFocus, after which some frames must
 * run.
 */
#include "hotels/events/EventHotel.h"
#include "core/events/StateEvents.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/ui/Pointer.h"
#include "events/fashion/FashionFeverModel.h"
#include "level/upgrades/UpgradeShop.h"
#include "level/windows/PlayWindow.h"
#include "messages/UpgradeState.h"
#include "meta/rewards/OwedRewards.h"
#include "meta/schedule/LiveEvent.h"
#include "state/objectives/OrderReward.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/LiveEvents.h"
#include "tests/OneStart.h"
#include "tests/StartedGame.h"
#include "ui/lobby/EventLobby.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/scenes/SceneStateProvider.h"
#include "ui/windows/WindowManager.h"
#include <set>

namespace velmora {

/// A won level in the hotel where the player is.
static void WinHere(ProgressControllerFacade& progress) {
    // Read before CompleteLevel moves the progress on, since the start and end events must both
    // name the level that was played.
    const LevelId level = progress.CurrentProgress().CurrentLevelId();
    const LevelInfo info{.LevelId = level.ToString()};
    const CashData nothing;
    OrderReward order;
    // Several kinds at once, so that one helper can raise the score of each hotel in the year's
    // test.
    for (ObjectiveType thing : {ObjectiveType::Fireworks, ObjectiveType::Pearls, ObjectiveType::ScorePoints, ObjectiveType::Likes})
        order.Set(thing, 25);
    EventManager::Fire(Level_Started{info, level});
    EventManager::Fire(ObjectivesRewardController_OrderReward_Recieved{.Reward = order});
    progress.CurrentProgress().CompleteLevel(true);
    EventManager::Fire(Level_End{.Win = true, .LevelInfo = info, .WinReward = nothing});
}

static int PayAllThatIsOwed() {
    int paid = 0;
    // The limit of 20 keeps a reward that stays owed after its payment from looping forever.
    for (; paid < 20; ++paid) {
        const std::optional<OwedReward> owed = OwedRewards::Find();
        if (!owed) break;
        owed->pay();
    }
    return paid;
}

/// What is told of coins, by region.
struct CoinBooks : Object {
    explicit CoinBooks(WalletController& wallet) { Listen<&CoinBooks::OnCoins>(wallet.OnCoinsChanged); }
    // Adds up gains and losses alike, so coins that lapse are subtracted here too.
    void OnCoins(int region, int difference, const WalletFlowMessage&) { told[region] += difference; }
    std::map<int, int> told;
};

/// A visit every third day.
TEST(EventHotels, BeginCountEndAndPayOnceInEachYear) {
    const struct {
        std::string_view line;
        int timesAYear;
    } hotels[] = {{"July4", 2}, {"DodozTreasures", 1}, {"FashionFever", 3}, {"GrandPrix", 4}};

    // Declared before the game and so destroyed after it: the folder is still there while the game
    // shuts down.
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    const DateTime first(2026, 12, 20, 12);
    Clock::SetUtcNow(first);
    OneStart game;
    ProgressControllerFacade& progress = game.Get<ProgressControllerFacade>();
    progress["Core"]->DebugSetLevel({0, 2, 3});
    WalletController& wallet = game.Get<WalletController>();
    CoinBooks books(wallet);
    std::map<std::string_view, int> initialCoins;
    std::map<std::string_view, std::set<std::string>> begun, ended;
    // Makes 122 visits, on days 0 to 363. The step is no longer than the three days for which a
    // closed hotel is remembered, so no ending is missed between two visits.
    for (int day = 0; day < 366; day += 3) {
        Clock::SetUtcNow(first + TimeSpan::FromDays(day));
        EventManager::Fire(State_AppFocus{true});
        for (int frame = 0; frame < 5; ++frame) Background::WaitForAll(), Loop::Frame(1 / 60.0);
        // Must come before the hotels are looked at: a finished event is expected to be inactive
        // only once it has paid what it owed.
        PayAllThatIsOwed();
        if (FashionFeverModel& fashion = game.Get<FashionFeverModel>(); fashion.IsEndDue()) fashion.HandleEndShown();
        int open = 0;
        for (const auto& [line, times] : hotels) {
            EventHotel& hotel = *EventHotel::Find(line);
            const std::string id = hotel.Dates().eventId;
            // An occurrence that was never entered, such as one already over on the first day, is
            // not counted as ended.
            if (hotel.Phase() == GameEventPhase::Finish && begun[line].contains(id)) {
                EXPECT_FALSE(hotel.event.IsActive()) << id << " has paid all and makes room";
                ended[line].insert(id);
            }
            EXPECT_EQ(hotel.IsOpen(), hotel.Phase() == GameEventPhase::Event) << line << " on day " << day;
            if (!hotel.IsOpen()) continue;
            ++open;
            hotel.Enter();
            // Switches the progress directly, so the checks below need not wait for a lobby to
            // load.
            progress.SwitchProgressStrategy(line);
            ASSERT_TRUE(hotel.IsInside());
            // Read after Enter, which resets the levels on the first visit of an occurrence.
            const int score = hotel.event.FeatureScore(), level = progress.CurrentProgress().CurrentLevelId().level;
            // The insertion succeeds only on the first visit, when score and level must start from
            // 0. Later visits go on from where they were.
            if (begun[line].insert(id).second) {
                EXPECT_EQ(score, 0) << id;
                EXPECT_EQ(level, 0) << id;
            }
            const WalletTarget purse{.branch = line};
            // Keeps the balance of the very first visit, also across occurrences. If that was 100
            // and a win of 70 was told, 170 are expected; if those 70 lapse, the books fall back
            // to 0 and 100 are expected again.
            initialCoins.try_emplace(line, wallet.GetItemCount(ItemIds::Coins, purse));
            EXPECT_EQ(wallet.GetItemCount(ItemIds::Coins, purse), initialCoins[line] + books.told[hotel.branch.region]) << id;
            wallet.Payroll({{ItemIds::Coins, 70}}, {"win"}, purse);
            WinHere(progress);
            EXPECT_GT(hotel.event.FeatureScore(), score) << id;
            EXPECT_EQ(progress.CurrentProgress().CurrentLevelId(), LevelId(hotel.branch.region, 0, level + 1));
            // Leaves the hotel again. If the player stayed inside, the next Enter would return
            // early and would not begin a new occurrence.
            progress.SwitchProgressStrategy("Core");
        }
        EXPECT_LE(open, 1) << "they share a place";
    }
    for (const auto& [line, times] : hotels) {
        EXPECT_EQ(int(begun[line].size()), times) << line;
        // Compares the ids and not just their number: each occurrence that was begun must also
        // have been seen to end.
        EXPECT_EQ(begun[line], ended[line]);
    }
}

struct SparklerHill : QuietLobby, StartedGame {
    // The bases are built in this order, so the lobby is quiet before the game starts. The tests
    // below need the step that leaves a closed hotel, so it is on the list.
    SparklerHill() : QuietLobby({"LeaveEventHotelActivity", "LevelStarter", "ShowDeliveries"}) {
        Clock::SetUtcNow(DateTime(2027, 1, 11, 12));
        // The members declared below are initialised before this body runs, so progress can
        // already be used.
        progress["Core"]->DebugSetLevel({0, 0, 15});
        EventManager::Fire(State_AppFocus{true});
        Frames(1.5);
    }
    std::string Hotel() { return game.Get<SceneStateProvider>().GetLoadedHotelScene(); }
    ProgressControllerFacade& progress = game.Get<ProgressControllerFacade>();
    EventHotel& house = *EventHotel::Find("July4");
};

TEST_F(SparklerHill, IsEnteredThroughItsTileAndLeadsHomeWhenItCloses) {
    ASSERT_TRUE(TapByName(scenes.Stage(), "sparklerHillButton"));
    Frames(3);
    EXPECT_EQ(Hotel(), "SparklerHill");
    EXPECT_TRUE(game.Get<EventLobby>().IsInside());
    EXPECT_EQ(scenes.Find("July4GameScene")->FindNode("livesWidget")->FindNode("balanceText")->box.text, "5") << "lives of its own";
    game.Get<EventLobby>().ExitToCore();
    Frames(3);
    EXPECT_EQ(Hotel(), "OldNewYork");
    // The stay in the event hotel has left the core progress where the fixture put it.
    EXPECT_EQ(progress.CurrentProgress().CurrentLevelId(), LevelId(0, 0, 15));

    house.Enter();
    Frames(3);
    ASSERT_EQ(Hotel(), "SparklerHill");
    ASSERT_TRUE(TapByName(scenes.Stage(), "playButton"));   // the play window is open when the house closes
    Frames(1);
    // Thirteen hours after the fixture's time, when the event is over.
    Clock::SetUtcNow(DateTime(2027, 1, 12, 1));
    EventManager::Fire(State_AppFocus{true});
    Frames(1);
    EXPECT_EQ(Hotel(), "SparklerHill") << "nobody is torn out of a window";
    // This tap is on the button of the play window. The level is refused, and once the lobby is
    // free its step leads the player home.
    TapByName(scenes.Stage(), "playButton");
    Frames(4);
    EXPECT_FALSE(hotel->LevelStarted());
    EXPECT_EQ(Hotel(), "OldNewYork");
    EXPECT_EQ(progress.CurrentProgress().Id(), "Core");
}

/// A won level leads on to the next one, unless the lobby has something to tell.
TEST_F(SparklerHill, OffersNoFurtherLevelWhenItHasClosed) {
    house.Enter();
    Frames(3);
    hotel->StartLevel(true);
    Frames(0.5);
    // The house closes while the level that was just started is still on.
    Clock::SetUtcNow(DateTime(2027, 1, 12, 1));
    EventManager::Fire(State_AppFocus{true});
    SceneSingleton<LevelStarter>()->RetryLevel();
    Frames(1);
    // Checked after one second, before the way home is due, so it is the offer itself that must be
    // missing.
    EXPECT_FALSE(game.Get<WindowManager>().IsWindowOpened<PlayWindow>());
    Frames(4);
    EXPECT_EQ(Hotel(), "OldNewYork");
}

TEST_F(SparklerHill, UnpacksInItsLobbyWhatWasBoughtThere) {
    house.Enter();
    Frames(3);
    UpgradeState& reception = *game.Get<UpgradeShop>().GetUpgradeData("Reception");
    // Set directly in the state, as if a purchase were still waiting; the lobby has to notice it
    // without being told.
    reception.packed = 1;   // it came after the journal was closed
    Frames(3);
    EXPECT_EQ(reception.packed, 0);
    // Unpacking turns the waiting purchase into the first tier, here in the hotel where it was
    // bought.
    EXPECT_EQ(reception.tier, 1);
}

}
