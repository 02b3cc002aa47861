/*
 * Takes an offer of three fruit lots through its life: it begins, runs out or sells out, rests and
 * begins again. The tests set the clock and call Step by hand, then read the outcome through the
 * public methods. Purchases enter through OfferPurchased, without a payment.
 */
#include "shop/revolver/RevolverOffers.h"
#include "engine/time/Clock.h"
#include "messages/DizerUzuzaCyclicOfferState.h"
#include "messages/OffersState.h"
#include "shop/TestShop.h"
#include <set>

namespace velmora {

namespace {

/// A cart for a day with three fruits, and four days of rest.
RevolverOfferDataSet<> Cart() {
    RevolverOfferDataSet<> data;
    data.offerConfigs["cart"] = {.offerId = "cart",
                                 .groupPrefix = "cart",
                                 .lifeTime = {TimeSpan::FromDays(1).Ticks()},
                                 .cooldown = {TimeSpan::FromDays(4).Ticks()}};
    // The prefixes tie the tables together: the offer's "cart" finds this group, and "fruit_"
    // finds the three lots. With two of each lot, six purchases sell the offer out.
    data.groupConfigs["cart"] = {.groupId = "cart", .lotPrefix = "fruit_"};
    for (const char* lot : {"fruit_apple", "fruit_pear", "fruit_plum"}) data.lotConfigs[lot] = {.lotId = lot, .quantity = 2};
    return data;
}

struct FruitCart : RevolverOffers {
    explicit FruitCart(const RevolverOfferDataSet<>& data)
        : RevolverOffers(OfferType::DizerUzuzaCyclicOffer, "DizerUzuzaCyclicOffer", "Cart", "cart", data) {}
    RevolverRecord Saved() const override { return RevolverRecord(state.State().offers.OrNew().dizerUzuzaCyclicOffer.OrNew()); }
    void Buy(const char* lot) { OfferPurchased({.OfferId = lot, .OfferType = Type()}); }
};

struct RevolverOffersTest : testing::Test {
    // However long the span, there is one Step, and a negative span sets the clock back.
    void Pass(TimeSpan span) {
        Clock::SetUtcNow(Clock::UtcNow() + span);
        cart.Step();
    }
    TestShop shop;
    // Must stand before the cart, which keeps references to these maps and so needs them built
    // first and destroyed last.
    RevolverOfferDataSet<> data = Cart();
    FruitCart cart{data};
};

}

TEST_F(RevolverOffersTest, RunForTheirTimeAndRestWhateverTheClockDoes) {
    cart.Step();
    ASSERT_TRUE(cart.IsActive());
    // If the end stayed where it was, it would now be 31 days away.
    Pass(TimeSpan::FromDays(-30));
    EXPECT_LE(cart.EndDate() - Clock::UtcNow(), TimeSpan::FromDays(1));
    Pass(TimeSpan::FromHours(25));
    EXPECT_FALSE(cart.IsActive());
    Pass(TimeSpan::FromDays(3));
    EXPECT_FALSE(cart.IsActive());
    Pass(TimeSpan::FromDays(-100));   // the rest does not get longer than it ever is
    // Longer than the 4 days of rest that can be left at most after the jump back.
    Pass(TimeSpan::FromDays(5) + TimeSpan::FromHours(1));
    EXPECT_TRUE(cart.IsActive());
    Pass(TimeSpan::FromDays(6));   // the game was closed for so long that it has rested as well
    cart.Step();
    EXPECT_TRUE(cart.IsActive());
}

TEST_F(RevolverOffersTest, EndOnceAllIsBoughtAndTheWindowIsClosed) {
    cart.Step();
    for (const char* lot : {"fruit_apple", "fruit_pear", "fruit_plum"})
        for (int i = 0; i < 2; ++i) {
            EXPECT_FALSE(cart.Running().empty());
            cart.Buy(lot);
        }
    EXPECT_TRUE(cart.Running().empty());
    // An open window keeps even a sold-out offer, so its three lots stay listed until the Step
    // after closing.
    cart.openWindows = 1;
    cart.Step();
    EXPECT_EQ(cart.Lots().size(), 3u);
    cart.openWindows = 0;
    cart.Step();
    EXPECT_TRUE(cart.Lots().empty());
    // 95 hours and then 97, on both sides of the 96 hours of rest.
    Pass(TimeSpan::FromHours(4 * 24 - 1));
    EXPECT_FALSE(cart.IsActive());
    Pass(TimeSpan::FromHours(2));
    EXPECT_TRUE(cart.IsActive());
}

TEST_F(RevolverOffersTest, ShowAllThatIsLeftInTurns) {
    cart.Step();
    EXPECT_EQ(cart.ChooseShownLot(), 0);
    int last = 0;
    std::set<int> shown{0};
    // Lot 0 was first, so the next two calls must bring the other two in either order.
    for (int i = 0; i < 2; ++i) shown.insert(last = cart.ChooseShownLot());
    EXPECT_EQ(shown.size(), 3u);
    for (int i = 0; i < 20; ++i) {
        const int next = cart.ChooseShownLot();
        EXPECT_NE(next, last);
        last = next;
    }
    for (const char* lot : {"fruit_apple", "fruit_apple", "fruit_plum", "fruit_plum"}) cart.Buy(lot);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(cart.ChooseShownLot(), 1);
    // Just the pear, index 1, is left. Asked from 1 itself the answer is -1, as the starting lot
    // does not count.
    EXPECT_EQ(cart.NearestLotLeft(0), 1);
    EXPECT_EQ(cart.NearestLotLeft(1), -1);
}

}
