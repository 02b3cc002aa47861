/*
 * Plays the attic with a simulated finger in a running game and compares what the board, the
 * orders and the wallet hold with what the window shows. The fixture starts the event, gets the
 * lessons out of the way and opens the window; its taps, sweeps and drags then aim at the places
 * the view gives for cells. Some tests also write into the saved state directly, and then have to
 * tell the model or set the window up again before the change can be seen. The samples prepare
 * windows for a look and do without the fixture.
 */
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "engine/Random.h"
#include "engine/animator/Animator.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "merge/BoardViewController.h"
#include "merge/ChipView.h"
#include "merge/DizerUzuzaMainWindow.h"
#include "merge/MergeOffer.h"
#include "merge/MergeWindows.h"
#include "messages/DizerUzuzaData.h"
#include "messages/PlayerState.h"
#include "state/GameState.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

/// The attic's window in a running game. With SHOTS=FOLDER pictures stay there.
struct AtticWindow : StartedGame {
    // The order counts: the level is set before the event starts, and the lessons are completed
    // before the window opens, so that none of them meets the taps of a test. The view is looked
    // up last, once the window has been shown and has had time to run. The members below are
    // already initialised when this body begins.
    AtticWindow() {
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 12});
        game.Get<MergeModel>().Start();
        game.Get<WalletController>().Payroll({{ItemIds::HeadquartersMergeEnergy, 30}}, {"test"});
        CloseCalendar();
        for (const char* lesson : {"HQ_MergeTutor", "HQ_MergeProgressTutor"}) game.Get<MergeModel>().CompleteTutor(lesson);
        windows.ShowWindow<DizerUzuzaMainWindow>("test");
        Frames(1);
        view = windows.CurrentWindow<DizerUzuzaMainWindow>()->node->Find<BoardViewController>();
    }
    // Without SHOTS nothing is written, so the tests can call this freely; the folder is read anew
    // at each call.
    void Shoot(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS")) screen.SaveScreenshot(scenes.Stage(), std::string(folder) + "/" + name + ".png");
    }
    // Goes through the cells from 0 upwards and gives the lowest one with this chip, whether it
    // can be used or not, or -1. The tests hand the result straight to PlaceOf, so they count on
    // the chip being there.
    int FindFirst(std::string_view id) {
        for (int cell = 0; cell < board.CellsCount(); ++cell)
            if (board.ChipAt(cell) && board.ChipAt(cell)->id == id) return cell;
        return -1;
    }
    // The time between down and up lets the window see a held finger, and the time after it lets
    // the answer play. Two taps in a row are therefore about 0.45 apart, which matters wherever a
    // test is about impatience.
    void Tap(Vec2 at) {
        pointer.Down(at);
        Frames(0.05);
        pointer.Up(at);
        Frames(0.4);
    }
    /// Within one frame.
    void Sweep(Vec2 from, Vec2 to) {
        // No frames run between these events, so the view gets the whole gesture before it can
        // update. The four moves stand at a quarter, a half, three quarters and the end of the
        // way: from 0 to 40 that is 10, 20, 30 and 40.
        pointer.Down(from);
        for (int i = 1; i <= 4; ++i) pointer.Move(from + (to - from) * (float(i) / 4));
        pointer.Up(to);
    }
    // Unlike Sweep, this runs frames after each of its ten moves, so the view can follow the
    // finger. With letsGo false the finger stays down, and the test can look at the chip in
    // mid-drag; it must then send the Up itself.
    void DragTo(Vec2 from, Vec2 to, bool letsGo = true) {
        pointer.Down(from);
        for (int i = 1; i <= 10; ++i) pointer.Move(from + (to - from) * (float(i) / 10)), Frames(0.02);
        if (letsGo) pointer.Up(to);
        Frames(0.4);
    }

    WindowManager& windows = game.Get<WindowManager>();
    MergeBoard& board = game.Get<MergeBoard>();
    MergeOrders& orders = game.Get<MergeOrders>();
    Pointer pointer{scenes.Stage()};
    Ref<BoardViewController> view;
    Screen screen{false, 1280, 720};
};

}

// The second of its chain, so the window has a neighbour to show before the selected tile.
const WindowSample<DizerUzuzaChipInfoWindow> chipInfoSample("", std::string("Pancakes_2"));
/// On an evening in the middle of the stairs.
const PreparedSample<DizerUzuzaMainWindow> atticSample("full", [] {
    ProgressControllerFacade& progress = Inject();
    MergeModel& model = Inject();
    WalletController& wallet = Inject();
    MergeBoard& board = Inject();
    IStateProvider& state = Inject();
    progress["Core"]->DebugSetLevel({0, 1, 12});
    model.Start();
    DependenciesOfOptionalFeatures& dependencies = Inject();
    dependencies.Prepare();
    if (!model.IsEventActive()) return;   // the next look is full
    model.DebugClearData();               // it is prepared for each look
    for (const char* lesson : {"HQ_MergeTutor", "HQ_MergeProgressTutor"}) model.CompleteTutor(lesson);
    // The number is written past the model, which hears of it only through OnDataUpdated below.
    // The clouds are then opened for the same 20, so that the board fits the number of guests
    // served.
    state.State().dizerUzuza->modelData->currentEventSaveData->totalCompletedOrders = 20;
    model.OnDataUpdated();
    board.OpenCloudsFor(20);
    wallet.Payroll({{"LunchBox", 1}, {"ActualCoins", 1}, {"Pancakes_1", 2}, {"Laundry_3", 2}}, {"test"});
    board.AddToStorage("ActualCoins", 25);
    // Unpacks the first entry again and again until one is left or Unpack refuses, so the storage
    // is not empty in the picture.
    while (board.Unpack(0) && board.Storage().size() > 1) {}
    board.debugAlwaysBubbles = true;
    // Needs both Laundry_3 from the payroll above to be out of the storage by now, as the first
    // two places are used without a check. The flag is on for this one merge and off again after
    // it, so later merges on the same board keep their usual chances.
    const std::vector<int> twins = board.FindUsable("Laundry_3");
    board.Put(twins[0], twins[1]);
    board.debugAlwaysBubbles = false;
});
const PreparedSample<DizerUzuzaCyclicOfferWindow> trunkSample(
    "",
    [] {
        ProgressControllerFacade& progress = Inject();
        progress["Core"]->DebugSetLevel({0, 1, 12});   // before it the house is closed, and nothing is sold there
        MergeCyclicOfferController& offer = Inject();
        offer.DebugRun("attic_big");
    },
    std::string("test"));

// One guest from start to end: select, drop, merge, serve and reward, then the buttons around the
// board. The steps build on each other, so a failure early on tends to bring down the later ones.
TEST_F(AtticWindow, TakesAGuestFromTheFirstTapToHisPancake) {
    Shoot("attic");
    Frames(6);
    Shoot("attic-impatient");
    // Fixes what the cupboard gives, which would otherwise be left to chance, so that the drop can
    // be merged with the chip already lying on the board.
    board.forcedDrop = "Pancakes_1";
    const Vec2 cupboard = view->PlaceOf(FindFirst("KitchenCupboard"));
    Tap(cupboard);
    EXPECT_EQ(board.FindUsable("Pancakes_1").size(), 0u);   // the first tap selects
    Tap(cupboard);
    ASSERT_EQ(board.FindUsable("Pancakes_1").size(), 1u);
    const int ladle = board.FindUsable("Pancakes_1")[0];
    // The board holds another Pancakes_1 that FindUsable does not count: it found none before the
    // drop and one after it. So this one is searched for by its id, leaving out the cell of the
    // fresh drop.
    int web = -1;
    for (int cell = 0; cell < board.CellsCount(); ++cell)
        if (board.ChipAt(cell) && board.ChipAt(cell)->id == "Pancakes_1" && cell != ladle) web = cell;
    DragTo(view->PlaceOf(ladle), view->PlaceOf(web), false);
    Shoot("attic-drag");
    // The finger is still down here. The dragged chip has to lie within 2 of its twin already,
    // before anything is merged.
    EXPECT_LT(Distance(view->ViewAt(ladle)->node->position, view->ViewAt(web)->node->position), 2);
    pointer.Up(view->PlaceOf(web));
    Frames(0.5);
    Shoot("attic-merged");
    EXPECT_EQ(board.ChipAt(web)->id, "Pancakes_2");
    // The second tap follows with no frames between and must find no button, so one pancake cannot
    // be served twice. The count of orders further down confirms it.
    EXPECT_TRUE(TapByName(scenes.Stage(), "serveButton"));
    EXPECT_FALSE(TapByName(scenes.Stage(), "serveButton"));
    Frames(3);
    EXPECT_EQ(orders.TotalCompletedOrders(), 1);
    Shoot("attic-served");
    Frames(5);   // he was given his first present, and the stairs have closed again
    EXPECT_EQ(game.Get<WalletController>().GetItemCount(ItemIds::HeadquartersCoin), 40);
    // Halfway between cells 0 and 10 and 60 lower, as y grows downwards.
    const Vec2 price = (view->PlaceOf(0) + view->PlaceOf(10)) * 0.5f + Vec2{0, 60};   // it comes up below the finger
    game.Get<WalletController>().Payroll({{ItemIds::Crystals, 100}}, {"test"});
    // Counted after the 100 have been paid in, so the comparisons below see nothing but what a
    // purchase takes.
    const int crystals = game.Get<WalletController>().GetItemCount(ItemIds::Crystals);
    // Three taps at 45, 0 and 20 above the price, about 0.45 apart, the second right on it. None
    // may buy; after the pause that follows, a single tap on the same spot does.
    for (float above : {45, 0, 20}) Tap(price - Vec2{0, above});   // a curious finger wanders
    Shoot("attic-dust");
    EXPECT_EQ(game.Get<WalletController>().GetItemCount(ItemIds::Crystals), crystals);
    Frames(1);
    Tap(price);
    EXPECT_LT(game.Get<WalletController>().GetItemCount(ItemIds::Crystals), crystals);
    Frames(1);
    game.Get<MergeCyclicOfferController>().DebugRun("attic_small");
    Frames(2);
    for (const char* button : {"storeButton", "progressButton", "infoButton", "DizerUzuzaCyclicOffer"}) {
        // The info button needs a selected chip, so the cupboard is tapped first.
        if (std::string_view(button) == "infoButton") Tap(cupboard);
        EXPECT_TRUE(TapByName(scenes.Stage(), button)) << button;
        Frames(2);
        Shoot(std::string("attic-") + button);
        EXPECT_TRUE(TapByName(scenes.Stage(), "HideButton"));
        Frames(1);
    }
    EXPECT_EQ(log.errors, 0) << log.faults;
}

// Three chips that need a second thought and Laundry_1, which needs none. Each is put on the board
// and selected, then the bin is tapped quickly and, after a pause, once more.
TEST_F(AtticWindow, AsksBeforeTheBinTakesWhatIsFineUsefulOrWanted) {
    const std::string wanted = orders.ConfigOf(orders.ActiveOrders()[0]).taskConfigs[0].chipId;
    for (const std::string& id : {std::string("Pancakes_6"), std::string("LooseCrystals"), wanted, std::string("Laundry_1")}) {
        board.AddToStorage(id, 1);
        ASSERT_TRUE(board.Unpack(0));
        const int cell = board.FindUsable(id)[0];
        view->Select(cell);
        Frames(0.5);
        const Vec2 bin = Layout::OnScreen(*scenes.Stage().FindNode("buttonTrash")).Centre();
        // Four taps 0.15 apart. Laundry_1 goes at once, while the others must survive the whole
        // burst, since tapping that fast is no answer to a question.
        for (int quick = 0; quick < 4; ++quick) {
            pointer.Down(bin);
            pointer.Up(bin);
            Frames(0.15);
        }
        EXPECT_EQ(bool(board.ChipAt(cell)), id != "Laundry_1") << id;
        Shoot("attic-bin-" + id);
        Frames(0.5);
        Tap(bin);
        EXPECT_FALSE(board.ChipAt(cell)) << id;
    }
}

// The window opens while he is still tapping the cupboard, and those taps must not buy anything.
TEST_F(AtticWindow, SellsNoIngredientsToWhoStillTapsHisCupboard) {
    WalletController& wallet = game.Get<WalletController>();
    wallet.Payroll({{ItemIds::Crystals, 100}}, {"test"});
    const int crystals = wallet.GetItemCount(ItemIds::Crystals);
    const Vec2 cupboard = view->PlaceOf(FindFirst("KitchenCupboard"));
    windows.ShowWindow<DizerUzuzaIngredientsIncomeWindow>("test");
    Frames(0.3);
    EXPECT_FALSE(Pointer::TargetAt(scenes.Stage(), cupboard)) << "a price comes up beside the cupboards";
    const Vec2 price = Layout::OnScreen(*windows.CurrentWindow()->node->FindNode("crystalButton")).Centre();
    Pointer& finger = game.Get<Pointer>();   // which the window hears
    // Taps 0 to 8 come 0.45 apart, less than the 0.6 of tapsEndWith, so each one keeps the window
    // unread. Before the last there is a further pause of 1, together 1.45, and that tap buys. The
    // count is checked before each tap, so a purchase by an earlier one shows up in the next
    // round.
    for (int taps = 0; taps < 10; ++taps) {
        EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), crystals);
        if (taps == 9) Frames(1);
        finger.Down(price);
        finger.Up(price);
        Frames(0.45);
    }
    EXPECT_LT(wallet.GetItemCount(ItemIds::Crystals), crystals);
}

TEST_F(AtticWindow, SeatsWhoWaitsForLong) {
    game.Get<IStateProvider>().State().dizerUzuza->modelData->currentEventSaveData->totalCompletedOrders = 50;
    game.Get<MergeModel>().OnDataUpdated();
    game.Get<MergeCyclicOfferController>().DebugRun("attic_small");
    Frames(2);
    Shoot("attic-three-speak");
    ASSERT_GT(orders.ActiveOrders().size(), 2u);
    // Looks the guests up afresh at each call, so it stays right when their widgets have been
    // replaced in between.
    const auto sitting = [this] {
        const auto people = windows.CurrentWindow()->node->FindAll<MergeOrderWidget>(false);
        return std::ranges::count_if(people, [](const auto& guest) { return guest->node->template Find<Animator>()->GetBool("SitDown"); });
    };
    EXPECT_EQ(sitting(), 0);
    Frames(26);
    Shoot("attic-three-sit");
    EXPECT_EQ(sitting(), 3);
    Tap(Layout::OnScreen(*windows.CurrentWindow()->node->Find<MergeOrderWidget>()->node->FindNode("guest")).Centre());
    EXPECT_EQ(sitting(), 2) << "he gets up for who speaks to him";
    Shoot("attic-one-stands");
    Tap(Layout::OnScreen(*scenes.Stage().FindNode("banknotesCounter")).Centre());
    Frames(1);
    EXPECT_TRUE(windows.CurrentWindow<HeadquartersBanknotesInfoWindow>());
    Shoot("attic-banknotes");
    windows.HideAllWindows();
}

// Takes the window away while a served guest is leaving and others arrive. The frames afterwards
// give what was still running time to touch something that is gone, which the log would then
// report.
TEST_F(AtticWindow, MayEndWhileGuestsComeAndGo) {
    board.AddToStorage("Pancakes_2", 1);
    EXPECT_TRUE(board.Unpack(0));
    Frames(0.1);
    EXPECT_TRUE(TapByName(scenes.Stage(), "serveButton"));
    game.Get<IStateProvider>().State().dizerUzuza->modelData->currentEventSaveData->totalCompletedOrders = 50;
    game.Get<MergeModel>().OnDataUpdated();
    Frames(0.2);
    windows.CurrentWindow()->node->Destroy();
    Frames(3);
    EXPECT_EQ(log.faults.find("is missing"), std::string::npos) << log.faults;
}

TEST_F(AtticWindow, ShowsAllThatAGuestWants) {
    auto& saved = *game.Get<IStateProvider>().State().dizerUzuza->modelData->currentEventSaveData;
    const auto& all = game.Get<MergeModel>().EventConfig().orders;
    const auto most = std::ranges::max_element(all, {}, [](const MergeOrderConfig& order) { return order.taskConfigs.size(); });
    // Ties the config to the constant: an order with more tasks than mostTasks, or none that
    // reaches it, fails here before the window is looked at.
    EXPECT_EQ(int(most->taskConfigs.size()), MergeOrderConfig::mostTasks);
    saved.activeOrders[0].id = most->id;
    windows.CurrentWindow<DizerUzuzaMainWindow>()->Setup();
    Frames(1);
    Shoot("attic-three-wishes");
    const auto wishes = windows.CurrentWindow()->node->FindAll<MergeOrderTaskWidget>(false);
    // Counts the active wishes of the whole window, so the number fits only while no other guest
    // shows any.
    EXPECT_EQ(std::ranges::count_if(wishes, [](const auto& wish) { return wish->node->IsActive(); }), MergeOrderConfig::mostTasks);
}

TEST_F(AtticWindow, BearsAnotherSaveUnderTheFinger) {
    // A copy, taken before the first tap, so the taps below do not change it.
    const PlayerState before = game.Get<IStateProvider>().State();
    board.forcedDrop = "Pancakes_1";
    const int cupboard = FindFirst("KitchenCupboard");
    for (int tap = 0; tap < 6; ++tap) Tap(view->PlaceOf(cupboard));
    const int ladle = board.FindUsable("Pancakes_1")[0];
    DragTo(view->PlaceOf(ladle), view->PlaceOf(cupboard), false);
    // The state is replaced while a chip hangs on the finger, and only then does the finger let
    // go. The drag began with a chip the new state does not have, and must not leave a picture
    // without a chip or a chip without a picture.
    game.Get<GameState>().TakeOver(before);
    pointer.Up(view->PlaceOf(cupboard));
    Frames(3);
    for (const int cell : {ladle, cupboard}) EXPECT_EQ(bool(board.ChipAt(cell)), bool(view->ViewAt(cell))) << cell;
    Tap(view->PlaceOf(cupboard));
    Tap(view->PlaceOf(cupboard));
    EXPECT_EQ(board.FindUsable("Pancakes_1").size(), 1u) << "it goes on with the other save";
    Shoot("attic-other-save");
    EXPECT_EQ(log.errors, 0) << log.faults;
}

/// Somebody taps and drags faster than anything can land. What he sees is what lies there.
TEST_F(AtticWindow, ShowsWhatLiesThereHoweverFastTheFingerIs) {
    WalletController& wallet = game.Get<WalletController>();
    wallet.Payroll({{ItemIds::HeadquartersMergeEnergy, 500}, {"LunchBox", 2}, {"FruitBasket", 1}, {"Fruit_6", 1}}, {"test"});
    board.OpenCloudsFor(9);
    board.debugAlwaysBubbles = true;
    // The fixed seed gives the same series of choices in each run, so a failure can be repeated.
    Random chance(11);
    const auto anyPlace = [&] { return view->PlaceOf(chance.Int(0, board.CellsCount())); };
    for (int move = 0; move < 700; ++move) {
        // A reward or another window may have come up. One of its buttons is tapped and the move
        // is spent on that, as the board is out of reach until the main window is on top again.
        if (Ref<WindowController> top = windows.CurrentWindow(); !top || !top->Is<DizerUzuzaMainWindow>()) {
            for (const char* button : {"getBtn", "claimRewardButton", "HideButton"}) TapByName(scenes.Stage(), button);
            Frames(0.3);
            continue;
        }
        const int cell = chance.Int(0, board.CellsCount());
        switch (chance.Int(0, 8)) {
            case 0: TapByName(scenes.Stage(), "storageButton"); break;
            case 1: TapByName(scenes.Stage(), "serveButton"); break;
            // The clock jumps back as well as forward, so waiting times may grow longer again.
            case 2: Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromSeconds(chance.Int(-200, 300))); break;
            case 3:
                if (board.ChipAt(cell))
                    for (const int twin : board.FindUsable(board.ChipAt(cell)->id))
                        if (board.CanBeMerged(twin, cell)) {
                            Sweep(view->PlaceOf(twin), view->PlaceOf(cell));
                            break;
                        }
                break;
            case 4: Sweep(anyPlace(), anyPlace()); break;
            default:
                for (int tap = 0; tap < 3; ++tap) {
                    pointer.Down(view->PlaceOf(cell));
                    pointer.Up(view->PlaceOf(cell));
                }
        }
        // At most 0.15, far less than the 0.4 a patient Tap waits, so the next move often comes
        // while things are still in flight.
        Frames(chance.Float(0, 0.15f));
    }
    Frames(3);
    for (int cell = 0; cell < board.CellsCount(); ++cell) {
        const Ref<ChipView> chip = view->ViewAt(cell);
        // An assertion, because the lines below follow both pointers: once it holds, a chip in the
        // view means a chip on the board.
        ASSERT_EQ(bool(board.ChipAt(cell)), bool(chip)) << cell;
        if (!chip) continue;
        EXPECT_EQ(chip->chipId, board.ChipAt(cell)->id) << cell;
        EXPECT_LT(Distance(Layout::OnScreen(*chip->node).Centre(), view->PlaceOf(cell)), 2) << cell;
    }
    Shoot("attic-after-the-storm");
    EXPECT_EQ(log.errors, 0) << log.faults;
}

}
