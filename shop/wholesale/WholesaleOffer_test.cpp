/*
 * Tests the market's rules on the controller, over two starts of the game, and then its window
 * during two purchases. Both use the same three lots, of which lot_C is the big one.
 */
#include "shop/TestShop.h"
#include "shop/purchases/PurchaseButton.h"
#include "shop/wholesale/WholesaleOfferWindow.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

static const PreparedSample<WholesaleOfferWindow> market("market", Running<WholesaleOfferController>(), std::string("test"));

struct WholesaleOfferTest : testing::Test {
    static WholesaleOfferDataSet Market() {
        WholesaleOfferDataSet data;
        data.CompositeSettings["market"] = {.SettingId = "market", .GroupPrefix = "market"};
        data.CompositeGroups["market"] = {.GroupId = "market", .OfferPrefix = "lot_"};
        // Neither sorted nor in one case, so that lot_C ends up last only if the controller sorts
        // without regard to case.
        for (const char* id : {"lot_b", "lot_C", "lot_a"})
            data.CompositeOffers[id] = {.OfferId = id, .InApp = {{ItemIds::Crystals, 1}}, .Reward = {{"RocketBooster", 1}}};
        return data;
    }
    GivenData<WholesaleOfferDataSet> set{Market()};
    GivenDates<WholesaleOfferScheduleSet> dates{"market", TimeSpan::FromDays(2)};
};

TEST_F(WholesaleOfferTest, SellsAllAtOnceOrOneAfterTheOther) {
    const struct {
        std::vector<const char*> bought;
        bool canBuyAll, isOver;
    } cases[] = {{{}, true, false}, {{"lot_a"}, false, false}, {{"lot_b", "lot_a"}, false, true}, {{"lot_C"}, false, true}};
    for (const auto& [bought, canBuyAll, isOver] : cases) {
        // Each case begins without a save. The second start inside the loop keeps the folder, and
        // so must come to the same isOver from what the first has written.
        DeleteFolder(Folders::Persistent());
        for (int start = 0; start < 2; ++start) {
            TestShop shop;
            shop.Run(1.5);
            auto& market = shop.Get<WholesaleOfferController>();
            if (start == 0) {
                EXPECT_EQ(market.WholesaleOfferId(), "lot_C");
                for (const char* lot : bought) shop.Press(lot);
                EXPECT_EQ(market.CanShowWholesaleLot(), canBuyAll);
            }
            EXPECT_EQ(market.Running().empty(), isOver) << bought.size();
            // Longer than the one second that GameState leaves between saves, so the purchase can
            // reach the disk before the next start.
            shop.Run(2);
        }
    }
}

TEST_F(WholesaleOfferTest, TakesTheBigLotAwayAndClosesWhenNothingIsLeft) {
    TestShop shop;
    shop.Run(1.5);
    auto& windows = shop.Get<WindowManager>();
    windows.ShowWindow<WholesaleOfferWindow>("test", std::string("test"));
    shop.Run(2);
    // After lot_b the window stays, without lot_C. After lot_a nothing is left to sell, and the
    // window must be gone.
    for (const char* lot : {"lot_b", "lot_a"}) {
        Ref<PurchaseButton> button = shop.Get<Scenes>().Stage().FindNode(lot)->FindAll<PurchaseButton>().at(0);
        button->Click();
        shop.Run(6);
        EXPECT_FALSE(button->node->IsActiveSelf()) << "the market may be over, and its window still stand there";
        shop.Tap("getBtn");
        shop.Run(6);
        // No window is left after the second purchase, so this looks at the first one alone.
        if (windows.CurrentWindow()) EXPECT_FALSE(windows.CurrentWindow()->node->FindNode("lot_C")->IsActive());
        EXPECT_EQ(bool(windows.CurrentWindow()), lot == std::string("lot_b"));
    }
}

}
