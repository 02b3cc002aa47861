/*
 * Buys packs during a sale and compares the crystals that come in with the pack's own
 * DefaultReward. The tests share ShopInSale, which starts a shop, lets it run and picks out the
 * offers of "Sale"; its Gain does a whole purchase and returns the difference. They cover a second
 * start of the shop, a factor from remote settings, a save that is replaced and a sale that runs
 * out.
 */
#include "core/time/TimeController.h"
#include "shop/TestShop.h"
#include "shop/sales/OffersSaleController.h"
#include "shop/sales/OffersSaleWindow.h"
#include "state/PlayerStateRefWrapper.h"
#include "state/configs/AvailabilityDataSet.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

// The window sample has no running sale of its own, so one of 30 hours is begun by hand.
static void BeginSale() {
    OffersSaleController& sales = Inject();
    sales.DebugBegin("Sale", TimeSpan::FromHours(30));
}
static const PreparedSample<OffersSaleWindow> sample("sale", &BeginSale, std::string("Sale"));

/// With the game's own sale of two days, in which the bank has two packs.
struct ShopInSale : TestShop {
    // The members declared below are set up before this body runs, so packs is ready to be filled.
    // An offer that has another sale key besides "Sale" is left out.
    ShopInSale() {
        Run(1.5);
        for (const OfferPtr& offer : Get<OffersController>().Offers())
            if (offer->SaleKeys == std::vector<std::string>{"Sale"}) packs.push_back(offer);
    }
    // Returns what this one purchase brought, so earlier purchases in the same shop don't disturb
    // the result.
    int Gain(const OfferPtr& pack) {
        const int before = Crystals();
        Press(pack->OfferId);
        Tap("buyButton");
        return Crystals() - before;
    }
    OffersSaleController& sales = Get<OffersSaleController>();
    std::vector<OfferPtr> packs;
};

TEST(OffersSale, PaysTwiceOnceForEachPack) {
    GivenData<AvailabilityDataSet> noLocks({});
    {
        ShopInSale shop;
        ASSERT_EQ(shop.packs.size(), 2u);
        EXPECT_EQ(shop.sales.GetNotShownSaleOfferId(), "Sale");
        shop.sales.ShowWindow("Sale");
        const int crystals = shop.packs[0]->DefaultReward.GetCrystals();
        EXPECT_EQ(shop.Gain(shop.packs[0]), 2 * crystals);
        // The pack has used up its double payment: one with 50 crystals gives 100 at first and 50
        // from then on.
        EXPECT_EQ(shop.Gain(shop.packs[0]), crystals);
        // Lets the shop go on for a while before it is destroyed, as the next one must find the
        // first pack already used.
        shop.Run(2);
    }
    ShopInSale shop;
    EXPECT_EQ(shop.sales.GetAvailableSales(), std::vector<std::string>{"Sale"});
    EXPECT_LT(shop.sales.TimeLeft("Sale"), TimeSpan::FromHours(48));
    EXPECT_EQ(shop.Gain(shop.packs[1]), 2 * shop.packs[1]->DefaultReward.GetCrystals());
    EXPECT_TRUE(shop.sales.GetAvailableSales().empty());   // it was the last one
}

TEST(OffersSale, PaysAsManyTimesAsItSays) {
    GivenData<AvailabilityDataSet> noLocks({});
    ShopInSale shop;
    struct Triple : RemoteSettingsProvider {
        // Answers the same for whatever key is asked: a sale that pays three times and lasts 48
        // hours.
        Task<std::string> GetStringAsync(std::string) override { co_return R"({"Enabled": true, "Id": "3", "X": 3, "Duration": "48"})"; }
    } settings;
    // The settings are registered before nextStart is made and loaded, so that it works with them.
    Container later;
    later.Single(settings).As<IRemoteSettingsProvider>();
    OffersSaleController nextStart;
    nextStart.PostLoad();
    // The settings come from a task, so some time must pass before the factor holds: 10 crystals
    // then become 30.
    shop.Run(0.05);
    CashData reward{{ItemIds::Crystals, 10}};
    nextStart.ModifyReward(*shop.packs[0], reward);
    EXPECT_EQ(reward.GetCrystals(), 30);
}

TEST(OffersSale, GoesOnInASaveThatHasTakenOver) {
    GivenData<AvailabilityDataSet> noLocks({});
    ShopInSale shop;
    PlayerState other = shop.Get<IStateProvider>().State();
    // The copy is taken and its sales are emptied before the window is shown, so the save that
    // takes over knows nothing of this sale.
    other.sales = {};
    shop.sales.ShowWindow("Sale");
    shop.Get<PlayerStateRefWrapper>().Replace(other);
    EXPECT_FALSE(shop.sales.IsSaleTime(*shop.packs[0]));
    // Until the reload the new save has no sale; after it the sale is offered again and pays
    // double.
    shop.Get<GameState>().Reload();
    shop.Run(2);
    EXPECT_EQ(shop.sales.GetNotShownSaleOfferId(), "Sale");
    EXPECT_EQ(shop.Gain(shop.packs[0]), 2 * shop.packs[0]->DefaultReward.GetCrystals());
}

TEST(OffersSale, EndsWhenItsTimeIsOver) {
    GivenData<AvailabilityDataSet> noLocks({});
    ShopInSale shop;
    // One hour more than the two days of the sale. Nothing runs before the next check, so the end
    // must not depend on an update.
    shop.Get<TimeController>().DebugMove(TimeSpan::FromHours(49));
    EXPECT_EQ(shop.sales.GetNotShownSaleOfferId(), "") << "at once";
    EXPECT_EQ(shop.Gain(shop.packs[0]), shop.packs[0]->DefaultReward.GetCrystals());
}

}
