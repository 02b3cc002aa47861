/*
 * Checks how OffersController tells kinds of a purchase, how the player tier rises and decays, and
 * that ids stay apart between kinds. The tests run on a TestShop, and the tier test moves its
 * clock by hand. Moves add up, so each step there depends on those before it.
 */
#include "core/events/PurchaseEvents.h"
#include "core/time/TimeController.h"
#include "messages/OfferState.h"
#include "messages/OffersState.h"
#include "shop/TestShop.h"
#include "shop/bank/BankOffersDataSet.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

TEST(OffersController, TellsEveryoneOfAPurchaseWhoeverFails) {
    struct Kind : OfferKind {
        std::string_view KindName() const override { return "MicroInApp"; }
        void OfferPurchased(const Offer&) override {
            // Throws when its count reaches 1, that is, at the first call of an object that starts
            // from 0.
            if (++heard == 1) throw std::runtime_error("one that fails");
        }
        int heard = 0;
    };
    TestShop shop;
    struct Failing : Kind {} first;
    struct Hearing : Kind {} second;
    // Its first call makes the count 2, so this one does not throw.
    second.heard = 1;
    Container later;
    later.Single(first).As<OfferKind>();
    later.Single(second).As<OfferKind>();
    later.Single<OffersController>();
    later.Get<OffersController>().PurchaseOffer({.OfferId = "small"});
    EXPECT_EQ(first.heard, 1);
    EXPECT_EQ(second.heard, 2);
    EXPECT_EQ(std::exchange(shop.log.errors, 0), 1);
}

TEST(PlayerTier, RisesWithWhatIsBoughtAndFallsWithTime) {
    TestShop shop;
    OffersController& offers = shop.Get<OffersController>();
    BankOffersDataSet bank;
    bank.offersTierDecays = {{3, 24}, {2, 24}, {1, 0}};
    shop.Get<ApplicationConfig<BankOffersDataSet>>() = ApplicationConfig<BankOffersDataSet>(bank);
    OffersState& saved = shop.Get<IStateProvider>().State().offers.OrNew();
    // Any step but 0 will do, so that the reset shows.
    saved.cyclicOffer.OrNew().step = 4;

    shop.Press("large");
    shop.Tap("buyButton");
    EXPECT_EQ(offers.CurrentPlayerTier(), 3);
    EXPECT_EQ(saved.cyclicOffer->step, 0) << "offers begin anew";
    saved.cyclicOffer->step = 4;
    offers.TrySetUpTierTo(2);
    EXPECT_EQ(saved.cyclicOffer->step, 4);

    // Hours since the last move, and the tier expected then. 23 is too few; 25 drop tier 3 to 2
    // and restart the count; 22 are too few again, 25 drop it to 1, where the rule of 0 hours
    // holds it.
    const std::pair<double, int> tierAfterHours[] = {{23, 3}, {2, 2}, {22, 2}, {3, 1}, {1000, 1}};
    for (const auto& [hours, tier] : tierAfterHours) {
        shop.Get<TimeController>().DebugMove(TimeSpan::FromHours(hours));
        offers.TryDropTier();
        EXPECT_EQ(offers.CurrentPlayerTier(), tier) << hours;
    }
    saved.currentPlayerTier = 3;
    // The last drop was before the move of 1000 hours, so 1050 have gathered. Tiers 3 and 2 take
    // 24 each, and tier 1 stays.
    shop.Get<TimeController>().DebugMove(TimeSpan::FromHours(50));
    offers.TryDropTier();
    EXPECT_EQ(offers.CurrentPlayerTier(), 1) << "two at once";
}

TEST(Offers, OfTwoKindsNeverShareAnId) {
    TestShop shop;
    // Keeps the type that first used each id; try_emplace leaves it as it is when the id comes
    // again.
    std::map<std::string, OfferType> kinds;
    for (const OfferPtr& offer : shop.Get<OffersController>().Offers())
        EXPECT_EQ(kinds.try_emplace(offer->OfferId, offer->OfferType).first->second, offer->OfferType) << offer->OfferId;
}

}
