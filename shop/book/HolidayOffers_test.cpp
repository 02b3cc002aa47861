/*
 * Checks that a lot of the winter book can be bought with holiday currency. Book registers a
 * sample of the window and also supplies the offers that the test opens it with. The test pays in
 * 100 toys, taps a price that is too high and then one that is not, and looks at the windows and
 * the wallet.
 */
#include "messages/HolidayState.h"
#include "messages/HolidaysEventsState.h"
#include "meta/rewards/PurchaseSuccessPresentWindow.h"
#include "shop/OffersController.h"
#include "shop/book/MultiOfferWindow.h"
#include "state/wallet/WalletController.h"
#include "tests/PlayedLevel.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

static const struct Book : AnyWindowSample {
    Book() : AnyWindowSample(TypeOf<MultiOfferWindow>(), "", &Book::Open) {}
    static Task<> Open(WindowController& window) {
        return SetUpWindow(static_cast<MultiOfferWindow&>(window), Offers(), std::string("test"));
    }
    /// Those of the winter market.
    static std::vector<OfferPtr> Offers() {
        OffersController& all = Inject();
        std::vector<OfferPtr> offers = all.FindOffers(OfferType::HolidayOffer);
        // The look of the book comes from its first offer and the lots are found by place, so
        // offers of other events must not mix in.
        std::erase_if(offers, [](const OfferPtr& offer) { return offer->Event != "xmas"; });
        return offers;
    }
} book;

TEST_F(PlayedLevel, AHolidaySellsForItsOwnCurrencyToo) {
    hotel->StartMenu();
    Frames(1);
    windows.HideAllWindows();
    Frames(1);
    auto& wallet = game.Get<WalletController>();
    const std::string lastYear = "xmas-XmasHall-12.12.25";
    game.Get<IStateProvider>().State().holidaysEvents.OrNew().holidays.OrNew(lastYear).id = lastYear;
    wallet.Payroll({{"TreeToys", 100}}, {"test"});
    windows.ShowWindow<MultiOfferWindow>("test", Book::Offers(), std::string("test"));
    Frames(1);
    // With 20 lacking from 100 this price is 120 toys. It is refused, and the book stays open for
    // the next tap.
    Tap("holiday_sleigh_toys");
    EXPECT_TRUE(windows.CurrentWindow()->node->Find<ShowableTooltipWidget>(false)) << "20 more are needed";
    Tap("holiday_cookies_toys");
    EXPECT_FALSE(windows.CurrentWindow<MultiOfferWindow>());
    // The cookies cost 60 of the 100, and the refused sleigh took nothing.
    EXPECT_EQ(wallet.GetItemCount("TreeToys"), 40);
    EXPECT_EQ(wallet.GetItemCount("SuperStaffBooster"), 2);
    EXPECT_TRUE(windows.CurrentWindow<PurchaseSuccessPresentWindow>()) << "he sees what he got";
}

}
