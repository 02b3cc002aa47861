/*
 * Plays the first hotel to level 9, lets the controller choose an offer there and buys the express
 * through its window. One test moves the player to another hotel between the press and the
 * payment, to show that the plane and the faster timers belong to the hotel of the press. The
 * other leaves a payment open. The samples at the top write a record by hand, so their windows
 * need no such play.
 */
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/TimeController.h"
#include "level/upgrades/JournalWindow.h"
#include "level/upgrades/UpgradesController.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "messages/PurchasesState.h"
#include "shop/express/ExpressOfferWindow.h"
#include "shop/express/ExpressOffersController.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/PlayedLevel.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

/// The first hotel's, as it was offered or bought.
static auto Express(bool isPurchased) {
    // Returned as a function because the samples are static: the state is fetched only when the
    // function is called.
    return [isPurchased] {
        IStateProvider& state = Inject();
        // The key is the first hotel with level 0, as the controller writes it; both ids must
        // exist in the config, or GetOffer finds nothing and the card throws.
        ExpressOffer& saved = state.State().offers.OrNew().expressOffer.OrNew().expressOffers.OrNew("0-0-000");
        saved.offerId = "express_ny";
        saved.offerPrefixId = "guest";
        saved.purchased = isPurchased;
    };
}
static const PreparedSample<ExpressOfferWindow> sold("", Express(false), std::string("test"));
static const PreparedSample<JournalWindow> offered("express", Express(false)), flying("flying", Express(true));

struct ExpressOffers : PlayedLevel {
    ActivityBlocker nothingPopsUp{"test"};
    ExpressOffers() {
        hotel->StartMenu();
        Frames(1);
        while (progress.CurrentProgress().CurrentLevelId().level < 9) progress.CurrentProgress().CompleteLevel(true);
        // Makes the controller choose again, now that the player is at level 9.
        EventManager::Fire(Game_MainMenuControllerEnabled{});   // the same sitting
    }
    ProgressControllerFacade& progress = game.Get<ProgressControllerFacade>();
    ExpressOffersController& express = game.Get<ExpressOffersController>();
    UpgradesController& upgrades = game.Get<UpgradesController>();
    UpgradeShop& shop = game.Get<UpgradeShop>();
};

TEST_F(ExpressOffers, BringAllFasterToTheHotelThatWasPaidFor) {
    EXPECT_TRUE(game.Get<ExpressOfferRequirableActivity>().IsRequired()) << "the lobby will tell of it";
    UpgradeState& desk = *shop.GetUpgradeData("Reception");
    desk.tier = 1;
    const UpgradeTierData tier = shop.GetItem("Reception")->Next();
    ProgressStrategy& stars = *progress["Alternative"];   // whose first hotel flies with the same plane
    stars.InitLocationProgressData("Stardust");
    UpgradeState& bar = stars.GetUpgrades(0, 0)->OrNew("JuiceBar");
    const TimeSpan usual = upgrades.GetDeliveryTime(tier), hour = TimeSpan::FromHours(1);
    ASSERT_GT(usual, TimeSpan());
    // One hour of two is left. The bar gets a copy of this timer, to show that the branch sharing
    // the record is hurried too.
    OffTimerDataUtils::StartTimer(*desk.timer, game.Get<TimeController>().DateTimeNowUtc() - hour, hour * 2);   // half of it has passed
    bar.timer.OrNew() = *desk.timer;

    windows.HideAllWindows();
    windows.ShowWindow<ExpressOfferWindow>("test", std::string("test"));
    Frames(1);
    Tap("purchaseButton");
    progress.CurrentProgress().DebugSetLevel({0, 1, 1});   // he goes on to the next hotel before he pays
    Tap("buyButton");
    EXPECT_FALSE(windows.CurrentWindow<ExpressOfferWindow>());
    // The record is that of the first hotel, so the second has no plane.
    EXPECT_FALSE(express.IsOfferPurchased());
    progress.CurrentProgress().DebugSetLevel({0, 0, 9});
    EXPECT_TRUE(express.IsOfferPurchased());
    EXPECT_EQ(game.Get<IStateProvider>().State().purchases->totalCostPurchases, 2) << "the price for new guests";
    // An hour left, at three times the speed, is 20 minutes.
    EXPECT_NEAR(upgrades.GetTimeLeft(desk).TotalMinutes(), 20, 1);
    EXPECT_NEAR(upgrades.GetTimeLeft(bar).TotalMinutes(), 20, 1);
    EXPECT_NEAR(upgrades.GetDeliveryTime(tier).TotalSeconds(), usual.TotalSeconds() / 3, 1);
}

TEST_F(ExpressOffers, AreNotAdvertisedWhileAPaymentIsOnItsWay) {
    windows.HideAllWindows();
    windows.ShowWindow<ExpressOfferWindow>("test", std::string("test"));
    Frames(1);
    Tap("purchaseButton");
    EXPECT_TRUE(express.IsForSale()) << "the store still asks";
    Tap("laterButton");
    // The purchase is no longer in progress but still open, which is what IsForSale takes for a
    // payment on its way.
    EXPECT_FALSE(express.IsForSale());
}

}
