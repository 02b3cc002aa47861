/*
 * Checks the offerwall from the shop's side: who has it, what it pays, and which bank lot and sale
 * come with it. Both tests begin with a tester's setting and a running sale. The first then takes
 * the developer variable away, the second plays through payment, reward window and the start of a
 * level.
 */
#include "core/debug/TesterSetting.h"
#include "core/events/LevelEvents.h"
#include "shop/TestShop.h"
#include "shop/bank/BankOffersController.h"
#include "shop/offerwall/OfferwallController.h"
#include "shop/offerwall/OfferwallRewardWindow.h"
#include "shop/sales/OffersSaleController.h"
#include "shop/sales/OffersSaleWindow.h"
#include "state/configs/AvailabilityDataSet.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

static constexpr const char* saleKey = "SaleOfferwall";
static void BeginSale() {
    OffersSaleController& sales = Inject();
    sales.DebugBegin(saleKey, TimeSpan::FromHours(30));
}
static const PreparedSample<OfferwallSaleWindow> sale("", &BeginSale, std::string(saleKey));
static const WindowSample<OfferwallRewardWindow> reward("", 5);

/// A player, who may become a tester.
struct Offerwall : testing::Test {
    // The environment belongs to the whole process, so without this the next test would start as a
    // developer.
    ~Offerwall() override { unsetenv("VELMORA_DEVELOPER"); }
    // Sets the variable first and then the setting, as a tester would have them.
    static void TurnOn() {
        setenv("VELMORA_DEVELOPER", "1", 1);
        TesterSetting<bool>("Offerwall", false).Set(true);
    }
    bool IsInBank(std::string_view lot) {
        for (const OfferPtr& offer : shop.Get<BankOffersController>().GetSmallBankOffers())
            if (offer->OfferId == lot) return true;
        return false;
    }
    GivenData<AvailabilityDataSet> noLocks{{}};
    TestShop shop;
};

TEST_F(Offerwall, DoesNotExistForPlayers) {
    TurnOn();
    // The stored setting stays on. Without the variable it must not count.
    unsetenv("VELMORA_DEVELOPER");
    BeginSale();
    const int before = shop.Crystals();
    shop.Get<IOfferwallController>().ShowOfferWall("test");
    shop.Run(1);
    EXPECT_EQ(shop.Crystals(), before);
    EXPECT_FALSE(IsInBank("offerwall"));
    // The lot for those without an offerwall takes the place of the other.
    EXPECT_TRUE(IsInBank("more"));
    shop.Get<OffersSaleController>().ShowWindow("Sale");
    EXPECT_EQ(shop.Get<OffersSaleController>().GetNotShownSaleOfferId(), "");
}

TEST_F(Offerwall, PaysATesterOnceForEachPressAndHasASaleAndALotOfItsOwn) {
    TurnOn();
    BeginSale();
    shop.Get<OffersSaleController>().ShowWindow("Sale");
    EXPECT_EQ(shop.Get<OffersSaleController>().GetNotShownSaleOfferId(), saleKey);
    EXPECT_TRUE(IsInBank("offerwall"));
    EXPECT_FALSE(IsInBank("more")) << "it leads there, too";

    const int before = shop.Crystals();
    shop.Get<WindowManager>().ShowWindow<OfferwallSaleWindow>("test", std::string(saleKey));
    shop.Run(1);
    // This press in the sale window leads to the offerwall, which pays 5 at once, before the
    // reward window is pressed.
    shop.Tap("btn");
    EXPECT_EQ(shop.Crystals(), before + 5);
    shop.Tap("gainButton");
    // Longer than the flight of 1.5 seconds, after which the reward window hides itself.
    shop.Run(2);
    EXPECT_FALSE(shop.Get<WindowManager>().CurrentWindow());
    // Still 5 more and not 10: the flight is for show and pays nothing.
    EXPECT_EQ(shop.Crystals(), before + 5);

    EventManager::Fire(Level_Prepare());
    EXPECT_FALSE(IsInBank("offerwall"));
    EXPECT_TRUE(IsInBank("more")) << "in a level the bank is as ever";
}

}
