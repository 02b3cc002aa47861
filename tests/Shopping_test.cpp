/*
 * Buys upgrades and boosters by tapping the journal's buttons, then compares tier, coins, crystals
 * and open windows as one line of text. The fixture leaves the level for the menu, closes the
 * windows and keeps others from popping up; a test then sets the purse to exact amounts and opens
 * the journal at one upgrade. Purchases are tapped twice in quick succession, so a price taken
 * twice shows in the sums.
 */
#include "engine/file/File.h"
#include "hotels/access/HotelAccessSaveProvider.h"
#include "level/upgrades/JournalWindow.h"
#include "level/upgrades/UpgradesController.h"
#include "messages/UpgradeState.h"
#include "state/files/PlayerStateSaveLoader.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/PlayedLevel.h"
#include "ui/lobby/ActivityBlocker.h"

namespace velmora {

namespace {

struct Shopping : PlayedLevel {
    Shopping() {
        hotel->StartMenu();
        Frames(1);
        windows.HideAllWindows();
        Frames(1);
    }
    // Pays the difference to what he has, which may be negative: from 700 coins, a wish for 1000
    // pays 300 and a wish for 0 pays -700.
    void Have(int coins, int crystals) {
        wallet.Payroll({{"Coin", coins - upgrades.Coins()}, {ItemIds::Crystals, crystals - upgrades.Crystals()}}, {"test", ""});
    }
    void Open(const std::string& upgrade) {
        windows.HideAllWindows();
        Frames(1);
        windows.ShowWindow<JournalWindow>("test", upgrade);
        Frames(1);
    }
    /// Twice, faster than anything can come of it.
    void DoubleTap(const char* button) {
        // Whether a tap hits is not checked, because the first may already have taken the button
        // away. Two seconds then let the purchase and its windows settle.
        for (int i = 0; i < 2; ++i) TapByName(scenes.Stage(), button), Frames(0.1);
        Frames(2);
    }
    std::string State(const std::string& id) {
        const UpgradeState& saved = *shop.GetUpgradeData(id);
        std::string told = Format("tier {0}, {1} coins, {2} crystals:", saved.tier, upgrades.Coins(), upgrades.Crystals());
        // The windows belong to the text, so one that opens unexpectedly, or a second time, fails
        // the comparison as well.
        for (const Ref<WindowController>& window : windows.OpeningWindows()) told += Format(" {0}", window->Kind().Name());
        return told;
    }
    // As a member it is in force before the constructor's body opens the menu, and it stays until
    // the test is over.
    ActivityBlocker nothingPopsUp{"test"};
    WalletController& wallet = game.Get<WalletController>();
    UpgradesController& upgrades = game.Get<UpgradesController>();
    UpgradeShop& shop = game.Get<UpgradeShop>();
};

}

TEST_F(Shopping, TakesOnePriceForTwoQuickTaps) {
    Have(1000, 0);
    Open("Reception");
    DoubleTap("upgradeButton");
    // The first tier costs 60; paid twice it would leave 880.
    EXPECT_EQ(State("Reception"), "tier 1, 940 coins, 0 crystals: JournalWindow");
    DoubleTap("upgradeButton");
    EXPECT_TRUE(Shows("payoffBtn"));
    DoubleTap("payoffBtn");
    // The second tier costs 240 and is paid at once, but the tier stays 1 until it is delivered.
    EXPECT_EQ(State("Reception"), "tier 1, 700 coins, 0 crystals: JournalWindow ShopWindow") << "on its way, and no crystals to hurry it";

    Have(0, 0);
    Open("Room");
    DoubleTap("upgradeButton");
    DoubleTap("buyBtn");
    // Without coins the first button leads to the exchange, and without crystals the exchange
    // leads to the shop. Nothing is bought on the way.
    EXPECT_EQ(State("Room"), "tier 0, 0 coins, 0 crystals: JournalWindow ExchangeWindow ShopWindow");
    Have(0, 5);
    Open("Room");
    DoubleTap("upgradeButton");
    DoubleTap("buyBtn");
    // Two crystals make up for the missing coins. A second exchange would have left 1.
    EXPECT_EQ(State("Room"), "tier 1, 0 coins, 3 crystals: JournalWindow");
}

/// Such a one is installed without a box, and its next tier is for sale in the same place.
TEST_F(Shopping, TakesOnePriceForTwoQuickTapsOnWhatIsInstalledAtOnce) {
    ProgressStrategy& progress = game.Get<ProgressControllerFacade>().CurrentProgress();
    game.Get<HotelAccessSaveProvider>().SetShownFirstOpenJournalWindowTutor();
    while (progress.CurrentLevelId().level < 6) progress.CompleteLevel(true);
    Have(1000, 0);
    wallet.Payroll({{"InstantDeliveryBuff", 1800}}, {"test", ""});
    // Fixes the tier to begin with, whatever the levels just completed have changed.
    shop.GetUpgradeData("ny_soap")->tier = 0;
    Open("ny_soap");
    DoubleTap("upgradeButton");
    // One tier for 160. The second tap meets the button of the next tier, which he could pay for,
    // and must not buy it.
    EXPECT_EQ(State("ny_soap"), "tier 1, 840 coins, 0 crystals: JournalWindow");
}

TEST_F(Shopping, GoesOnWithAnotherSaveWhileSomethingIsOnItsWay) {
    GameState& state = game.Get<GameState>();
    // The returned task lives until the end of the whole comma expression, so it still exists
    // while the frames run. In a statement of its own it would be destroyed before them.
    auto save = [&] { state.ForceSavePlayerState(), Frames(1); };
    Have(1000, 50);
    shop.GetUpgradeData("Reception")->tier = 1;
    save();
    const std::string other = *ReadWhole(StateSaveSettings::SavePath());
    Open("Reception");
    DoubleTap("upgradeButton");
    EXPECT_TRUE(Shows("payoffBtn"));
    save();
    // The purchase has been saved by now; the file is then replaced by the copy made before it, as
    // if another device had written it.
    WriteWhole(StateSaveSettings::SavePath(), other);
    state.Reload();
    Frames(2);
    // The coins are back and the delivery is gone, even in the journal that stayed open. Below,
    // the same tier can be bought again for the same 240.
    EXPECT_EQ(State("Reception"), "tier 1, 1000 coins, 50 crystals: JournalWindow");
    EXPECT_FALSE(Shows("payoffBtn"));
    DoubleTap("upgradeButton");
    EXPECT_EQ(State("Reception"), "tier 1, 760 coins, 50 crystals: JournalWindow");
    EXPECT_TRUE(Shows("payoffBtn"));
}

TEST_F(Shopping, SellsBoostersToWhoeverCanPay) {
    Have(0, 12);
    windows.HideAllWindows();
    Frames(1);
    windows.ShowWindow<JournalWindow>("test", std::string(), JournalWindowPageType::BoostersShop);
    Frames(1);
    TapByName(scenes.Stage(), "infoTooltip");
    Frames(1);
    // The tooltip is looked for among the kept nodes, not on the stage.
    EXPECT_TRUE(scenes.Kept().FindNode("descriptionText"));
    DoubleTap("purchaseButton");
    EXPECT_EQ(wallet.GetItemCount("GuestJokerSuiteBooster"), 1);
    // One booster costs 7 crystals, and the 5 that are left do not pay for a second.
    EXPECT_EQ(upgrades.Crystals(), 5);
}

}
