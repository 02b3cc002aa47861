/*
 * The samples at the top hand each island window to the test of all windows, on an island that is
 * brought to a playable state first. The tests below them start from the IslandGuest fixture, open
 * windows, tap buttons by name, let frames pass and then compare the wallet, the island and the
 * story with what a player should have. Time matters throughout: taps and closings are followed by
 * frames, and long waits are made by moving the clock.
 */
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "expedition/ExpeditionAds.h"
#include "expedition/windows/ExpeditionCompendiumWindow.h"
#include "expedition/windows/ExpeditionCraftWindow.h"
#include "expedition/windows/ExpeditionDialogsWindow.h"
#include "expedition/windows/ExpeditionInfoWindow.h"
#include "expedition/windows/ExpeditionInventoryWindow.h"
#include "expedition/windows/ExpeditionShopWindow.h"
#include "expedition/windows/ExpeditionUpgradeWindow.h"
#include "expedition/windows/PriceView.h"
#include "expedition/windows/QuestsView.h"
#include "expedition/windows/TestIslandWindows.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

/// In the test of all windows: on an island where the camp stands, with some things in the bag.
template <class T, void (*give)(T&, Island&)> struct IslandSample : AnyWindowSample {
    IslandSample() : AnyWindowSample(TypeOf<T>(), "", [](WindowController& window) { return SetUp(Ref<T>(static_cast<T*>(&window))); }) {}

    // Samples may follow one another on the same game, so the steps ask for the present state
    // before they change it: the level is set only when it differs, a building only when it isn't
    // finished, the bag only when it has no sticks.
    static Task<> SetUp(Ref<T> window) {
        ProgressControllerFacade& progress = Inject();
        Expeditions& expeditions = Inject();
        WalletController& wallet = Inject();
        if (progress["Core"]->CurrentLevelId() != LevelId{0, 1, 20}) progress["Core"]->DebugSetLevel({0, 1, 20});
        DependenciesOfOptionalFeatures& optional = Inject();
        optional.Prepare();
        GameState& state = Inject();
        // The game state is updated by hand within the condition, because the comma runs Update
        // before each look at the island. The wait ends as soon as the main expedition has one.
        co_await Until([&] { return state.Update(), bool(expeditions.main.TheIsland()); });
        Island& island = *expeditions.main.TheIsland();
        // An island where both buildings stand already is left as it is. Otherwise the bushes and
        // the building are put to their last step directly, without price or waiting.
        for (const char* built : {"campfire", "workbench"})
            if (const Thing& thing = *island.map.Named(built)[0]; !island.IsFinished(thing)) {
                for (const Thing& bush : island.map.Things())
                    if (bush.kind->is == ThingType::bush) island.SetLook(bush, bush.Steps());
                island.SetLook(thing, thing.Steps());
            }
        if (wallet.GetItemCount("stick") == 0) wallet.Payroll({{"stick", 30}, {"stone", 9}, {"grass", 99}, {"passion_fruit", 9}}, {"test"});
        island.Saved().battlePass.OrNew().isActive = false;
        // This comes last, because the lambdas look up things and dialogs on the island that was
        // prepared above.
        give(*window, island);
    }
};

const IslandSample<ExpeditionCraftWindow,
                   [](ExpeditionCraftWindow& window, Island& island) { window.Setup(island.map.Named("workbench")[0]->id); }>
    craft;
const IslandSample<ExpeditionUpgradeWindow,
                   [](ExpeditionUpgradeWindow& window, Island& island) {
                       // A bridge that is paid has an empty price, as the first test below checks,
                       // so work on it is called off before the window is set up.
                       island.CallOff(*island.map.Named("bridge")[0]);
                       window.Setup(island.map.Named("bridge")[0]->id);
                   }>
    upgrade;
const IslandSample<ExpeditionDialogsWindow,
                   [](ExpeditionDialogsWindow& window, Island& island) { window.Setup(island.data.dialogDates[0]); }>
    dialog;
const IslandSample<ExpeditionShopWindow, [](ExpeditionShopWindow& window, Island&) { window.Setup(); }> shop;
const IslandSample<ExpeditionInventoryWindow, [](ExpeditionInventoryWindow& window, Island&) { window.Setup(); }> bag;
const IslandSample<ExpeditionCompendiumWindow, [](ExpeditionCompendiumWindow& window, Island&) { window.Setup(); }> tasks;
const IslandSample<ExpeditionInfoWindow, [](ExpeditionInfoWindow& window, Island&) { window.Setup(); }> info;

}

// Covers the path from PriceView::Buy to OnPay: the purchase that fills the last gap pays the
// whole price without a tap on the pay button.
TEST_F(IslandGuest, BuysWhatIsLackingAndHasItAlsoWhenHeBuildsNothing) {
    Finish("campfire");
    Finish("workbench");
    Pay({{"CrystalCurrency", 100}, {"planks", 3}});
    // Counted after Pay and not taken to be 100, so whatever the guest had before doesn't matter.
    const int crystals = Count("CrystalCurrency");
    ASSERT_EQ(Here().DeedFor(The("bridge")), Deed::Upgrade);
    Open<ExpeditionUpgradeWindow>(The("bridge").id);
    Shoot("upgrade");
    // The planks are all there, so their line hides its buy button and the tap meets the one of
    // the ropes. Two ropes cost 2 crystals.
    Tap("buyButton");   // the ropes
    Frames(1);
    EXPECT_EQ(Count("CrystalCurrency"), crystals - 2);
    EXPECT_FALSE(windows.CurrentWindow()) << "the last thing was bought: it is paid, and work begins";
    EXPECT_TRUE(Here().PriceOf(The("bridge")).IsEmpty());
    EXPECT_EQ(Count("planks"), 0);
    // Calling off gives back what was paid. The two ropes went into the price at once, and here
    // they return to the bag.
    Here().CallOff(The("bridge"));
    EXPECT_EQ(Count("rope"), 2) << "what was bought is his";
}

TEST_F(IslandGuest, MakesTwoRopesAndCollectsEachOnce) {
    Finish("campfire");
    Finish("workbench");
    // Ten grass is enough for two ropes and not for a third, so a further tap on the pay button
    // could only go on by buying.
    Pay({{"grass", 10}});
    Open<ExpeditionCraftWindow>(The("workbench").id);
    const int crystals = Count("CrystalCurrency");
    Tap("payButton");
    Frames(0.5);
    Tap("payButton");
    Frames(0.05);
    // Only 0.05 seconds have passed since the second rope was ordered, and the button must not
    // take a tap yet. The crystals are compared after another half second to show that nothing was
    // bought.
    EXPECT_FALSE(TapByName(scenes.Stage(), "payButton")) << "grass is out, and the second of two quick taps would buy some";
    Frames(0.5);
    EXPECT_EQ(Count("CrystalCurrency"), crystals);
    Shoot("craft");
    ASSERT_EQ(Here().Productions(The("workbench")).size(), 2u);
    EXPECT_EQ(Here().HurryPrice(The("workbench"), 1), (CashData{{"ExpeditionEnergy", 1}}));
    windows.CurrentWindow<ExpeditionCraftWindow>()->SetSpeedUpState(true);
    // An empty price is not the same as no price: the production can still be hurried, for
    // nothing.
    EXPECT_EQ(Here().HurryPrice(The("workbench"), 1), CashData()) << "in a lesson";
    Tap("collectButton");   // the first one comes at once
    Frames(0.5);
    EXPECT_EQ(Count("rope"), 1);
    windows.CurrentWindow<ExpeditionCraftWindow>()->SetSpeedUpState(false);
    Frames(1.2);
    Shoot("hurry");
    // The clock jumps past the rest of the second rope's time. The frames after it are longer than
    // a second, so that the row's one-second tick comes and shows the collect button.
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromSeconds(61));
    Frames(1.5);
    Tap("collectButton");
    Frames(0.5);
    EXPECT_EQ(Count("rope"), 2);
    EXPECT_TRUE(Here().Productions(The("workbench")).empty());
}

TEST_F(IslandGuest, HearsPeopleOutAndTakesWhatTasksBring) {
    // Once forgotten, the first dialog is due again and its window opens by itself within the four
    // seconds.
    Here().story.DebugForget(Here().data.dialogDates[0]);
    Frames(4);
    ASSERT_TRUE(windows.CurrentWindow<ExpeditionDialogsWindow>()) << "somebody wants to say something";
    Tap("buttonSkip");
    Frames(1);
    EXPECT_FALSE(Here().story.NextDialog());

    const IslandDialog& talk = Here().data.dialogDates[2];   // of a script
    windows.ShowWindow<ExpeditionDialogsWindow>("test", talk);
    Frames(1);
    Shoot("dialog");
    for (std::size_t line = 0; line < talk.Message.size(); ++line) {
        // Checked before each tap, so the dialog may count as completed only after its last line
        // was tapped away.
        EXPECT_FALSE(Here().story.IsDialogCompleted(talk.Id)) << line;
        Tap("buttonNext");
        Frames(0.4);
    }
    EXPECT_TRUE(Here().story.IsDialogCompleted(talk.Id));
    EXPECT_TRUE(Here().story.IsQuestStarted(10)) << "she wants a fire now";
    IslandDialog silent = talk;
    // Only the copy loses its lines; the island's own dialog stays whole.
    silent.Message.clear();
    windows.ShowWindow<ExpeditionDialogsWindow>("test", silent);
    Frames(1.5);
    EXPECT_FALSE(windows.CurrentWindow()) << "nobody has to tap where nothing is said";
    HearAll();
    Tap("questButton");
    Frames(0.5);
    Shoot("quests");
    const Ref<QuestsView> quests = scenes.Stage().Find<QuestsView>(false);
    EXPECT_TRUE(quests->IsExplaining());
    // While a bubble is up, QuestsViewHandler has a command for the back key, and that hides the
    // bubbles.
    game.Get<Pointer>().BackKey();
    Frames(1);
    ASSERT_TRUE(quests) << "the back key only closes the card's bubble";
    EXPECT_FALSE(quests->IsExplaining());

    Here().Saved().battlePass.OrNew().isActive = false;   // on an island without a logbook
    Pay({{"stick", 10}, {"stone", 15}, {"grass", 20}});
    Open<ExpeditionCompendiumWindow>();
    Shoot("tasks");
    for (int task = 0; task < 3; ++task) {
        Tap("CollectButton");
        Frames(0.3);
    }
    Frames(6);
    Shoot("present");
    EXPECT_EQ(Here().presents.Score(), 9);
}

TEST_F(IslandGuest, SeesAnAlarmClockThatIsWoundUpAtEachVisit) {
    ExpeditionExternalAdController& ads = game.Get<ExpeditionExternalAdController>();
    ASSERT_TRUE(ads.IsAdAvailable(AdTypes::ExpClock));
    ads.SetupTimer();
    Frames(6);
    // Six seconds take about a hundredth of the share, so the whole clock runs for about 600
    // seconds.
    EXPECT_NEAR(ads.ActivityShare(), 0.99, 0.002);
    windows.ShowWindow<ExpeditionDialogsWindow>("test", Here().data.dialogDates[2]);
    Frames(6);
    // Had the clock run on during the dialog, twelve seconds would have left about 0.98, which is
    // outside the tolerance of 0.002.
    EXPECT_NEAR(ads.ActivityShare(), 0.99, 0.002) << "it waits while people talk";
    ads.SetupTimer();
    EXPECT_EQ(ads.ActivityShare(), 1);
}

}
