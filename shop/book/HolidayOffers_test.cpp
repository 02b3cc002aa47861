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
        OffersController& offers = Inject();
        return SetUpWindow(static_cast<MultiOfferWindow&>(window), offers.FindOffers(OfferType::HolidayOffer), std::string("test"));
    }
} book;

TEST_F(PlayedLevel, AHolidaySellsForItsOwnCurrencyToo) {
    hotel->StartMenu();
    Frames(1);
    windows.HideAllWindows();
    Frames(1);
    auto& wallet = game.Get<WalletController>();
    wallet.Payroll({{"TreeToysCurrency", 100}}, {"test"});
    windows.ShowWindow<MultiOfferWindow>("test", game.Get<OffersController>().FindOffers(OfferType::HolidayOffer), std::string("test"));
    Frames(1);
    Tap("holiday_sleigh_toys");
    EXPECT_TRUE(windows.CurrentWindow()->node->Find<ShowableTooltipWidget>(false)) << "20 more are needed";
    Tap("holiday_cookies_toys");
    EXPECT_FALSE(windows.CurrentWindow<MultiOfferWindow>());
    EXPECT_EQ(wallet.GetItemCount("TreeToysCurrency"), 40);
    EXPECT_EQ(wallet.GetItemCount("SuperStaffBooster"), 2);
    EXPECT_TRUE(windows.CurrentWindow<PurchaseSuccessPresentWindow>()) << "he sees what he got";
}

}
