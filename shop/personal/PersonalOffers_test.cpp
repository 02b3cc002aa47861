/*
 * Leads players through groups of offers and checks which offer comes next after time, purchases,
 * wins and losses. TwoGroups makes the data, which has to be given before the shop is made. Begin
 * does what the lobby does with a chosen offer, and ADayLater moves the clock, so that life and
 * rest pass without waiting.
 */
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/time/TimeController.h"
#include "messages/OffersState.h"
#include "shop/TestShop.h"
#include "shop/personal/CyclicOffersController.h"
#include "shop/personal/OffersControllerProxy.h"
#include "shop/personal/WinLoseOffers.h"
#include "state/objectives/LevelInfo.h"

namespace velmora {

/// Offers "poor_0" to "poor_2" and "rich_0" to "rich_2", each for an hour with two hours of rest; who pays is rich.
template <class DataSet> static DataSet TwoGroups() {
    DataSet data;
    data.offersSettings.EntryLevel = "0-0-000";
    data.rewards = {{{ItemIds::Crystals, 5}}};
    data.rewards[0].CashId = "crystals";
    data.prices = {{{ItemIds::Crystals, 1}}};
    data.prices[0].CashId = "one";
    for (std::string group : {"poor", "rich"}) {
        // The prefix "poor_" picks "poor_0" to "poor_2", and the last step is 2. The groups differ
        // otherwise only in the filter's upper bound, 0 against 1000.
        data.group[group] = {group, group + "_", 2, {}};
        data.group[group].filter.FilterAvgBillDays = 30;
        data.group[group].filter.FilterAvgBillMax = group == "rich" ? 1000 : 0;
        for (int step = 0; step < 3; ++step) {
            const std::string id = group + "_" + std::to_string(step);
            data.offers[id] = {.offerId = id, .step = step, .lifetime = 60, .cooldown = 120};
            // An empty list isn't the same as none: with it the player goes on to the next step,
            // without it he stays.
            data.offers[id].nextOfferLinks.emplace();
            data.baseOfferDictionary[id] = {.OfferId = id, .PriceId = "one", .RewardId = "crystals"};
        }
    }
    return data;
}

static TestShop& ADayLater(TestShop& shop, double hours = 24) {
    shop.Get<TimeController>().DebugMove(TimeSpan::FromHours(hours));
    return shop;
}

// Asks and then makes the offer current, as a lobby step does. An empty string means there was
// none to begin. Loss offers don't need this, as their GetOffer begins them itself.
template <class Controller> static std::string Begin(Controller& offers) {
    OfferPtr next = offers.GetOffer();
    if (next) offers.SetCurrentOffer(*next);
    return next ? next->OfferId : "";
}

TEST(PersonalOffers, ComeOneAfterAnotherAndRestBetween) {
    auto data = TwoGroups<CyclicOffersDataSet>();
    data.offers["poor_1"].quantity = 2;
    // Buying "poor_2" leads to step 1 of the other group instead of onward in its own, which the
    // last check reads from the saved state.
    data.offers["poor_2"].nextOfferLinks->push_back({NextOfferLinkType::PurchasedLink, "rich", 1});
    GivenData<CyclicOffersDataSet> given(data);
    TestShop shop;
    auto& offers = shop.Get<CyclicOffersController>();

    EXPECT_EQ(Begin(offers), "poor_0");
    EXPECT_EQ(offers.Running().at(0).offer->OfferId, "poor_0");
    EXPECT_EQ(Begin(offers), "");
    // It began at hour 0, lived until 1 and rests until 3. At hour 2 nothing runs and nothing may
    // begin; at 3.1 the next one may.
    ADayLater(shop, 2);   // it rests
    EXPECT_TRUE(offers.Running().empty());
    EXPECT_EQ(Begin(offers), "");
    ADayLater(shop, 1.1);
    EXPECT_EQ(Begin(offers), "poor_1");

    shop.Press("poor_1");
    EXPECT_EQ(offers.Running().at(0).purchaseCount, 1);
    // The second of two pieces ends the offer at once, long before its hour is over.
    shop.Press("poor_1");
    EXPECT_TRUE(offers.Running().empty());
    EXPECT_EQ(Begin(offers), "");
    // Two steps on from step 1 would be 3, past the last step 2, so the round starts again at 0.
    EXPECT_EQ(Begin((ADayLater(shop), offers)), "poor_0");   // a bought one moves on twice
    ADayLater(shop);
    EXPECT_EQ(Begin(offers), "poor_1");
    ADayLater(shop);
    EXPECT_EQ(Begin(offers), "poor_2");
    shop.Press("poor_2");
    EXPECT_EQ(shop.Get<IStateProvider>().State().offers->cyclicOfferState->offerGroupId, "rich");
}

TEST(PersonalOffers, StayWhereNoWayLeadsOnAndSellAllTheirPiecesEachTime) {
    auto data = TwoGroups<CyclicOffersDataSet>();
    // Takes the list away altogether, so "poor_0" has no way on and returns after each rest.
    data.offers["poor_0"].nextOfferLinks.reset();
    data.offers["poor_0"].quantity = 2;
    GivenData<CyclicOffersDataSet> given(data);
    TestShop shop;
    auto& offers = shop.Get<CyclicOffersController>();
    // Each round must sell both pieces again, which shows that the count of the round before is
    // not carried over.
    for (int presses : {2, 2}) {
        EXPECT_EQ(Begin((ADayLater(shop), offers)), "poor_0");
        for (int press = 0; press < presses; ++press) {
            EXPECT_FALSE(offers.Running().empty());
            shop.Press("poor_0");
        }
        EXPECT_TRUE(offers.Running().empty());
    }
}

TEST(PersonalOffers, FollowThePlayerIntoTheLastGroupThatFitsHim) {
    auto data = TwoGroups<CyclicOffersDataSet>();
    const auto groups = data.group;
    data.group = {};
    // This group stands first and leads to the "rich_" offers. If the first fitting group won, the
    // player would begin with "rich_0" and not with "poor_0".
    data.group["everybody"] = {"everybody", "rich_", 2, {}};
    for (const auto& [id, group] : groups) data.group[id] = group;
    GivenData<CyclicOffersDataSet> given(data);
    TestShop shop;
    auto& offers = shop.Get<CyclicOffersController>();
    EXPECT_EQ(Begin(offers), "poor_0");
    shop.Press("rocket");
    EXPECT_EQ(Begin((ADayLater(shop), offers)), "poor_1") << "he goes on where he was";
    shop.Press("large");
    shop.Tap("buyButton");
    ADayLater(shop);
    // The larger purchase moves him to another group, where he starts at step 0 and doesn't keep
    // the step he had reached.
    EXPECT_EQ(Begin(offers), "rich_0");
}

/// It would like every player to have the pack "large".
struct Recommendation : IExternalOfferProvider {
    OfferPtr ActiveOffer() const override { return large; }
    OfferPtr large = std::make_shared<Offer>(Offer{.OfferId = "large", .OfferType = OfferType::SmallBankOffer});
};

TEST(PersonalOffers, MakeWayForARecommendationOfTheirKind) {
    TestShop shop;
    shop.Single<Recommendation>().As<IExternalOfferProvider>();
    auto choose = [&](OfferType type) {
        return shop.Get<OffersControllerProxy>().GetOffer(std::make_shared<Offer>(Offer{.OfferId = "own", .OfferType = type}))->OfferId;
    };
    EXPECT_EQ(choose(OfferType::SmallBankOffer), "large");
    // The recommendation is a bank offer, so it can't take the place of a cyclic one.
    EXPECT_EQ(choose(OfferType::CyclicOffer), "own");
}

TEST(PersonalOffers, WaitForAWinAndAreGoneWithALoss) {
    GivenData<WinOffersDataSet> given(TwoGroups<WinOffersDataSet>());
    TestShop shop;
    const LevelInfo level;
    auto& offers = shop.Get<WinOffersController>();
    EXPECT_FALSE(offers.GetOffer());
    // A second win doesn't move the step on, since only dropping the offer does that; it is still
    // "poor_0" that waits.
    for (int win = 0; win < 2; ++win) EventManager::Fire(Level_End{.Win = true, .LevelInfo = level});
    EXPECT_EQ(Begin(offers), "poor_0");
    // Win is left out and so false: the loss drops the offer shown last, "poor_0", and the next
    // win brings "poor_1".
    EventManager::Fire(Level_End{.LevelInfo = level});
    EXPECT_FALSE(offers.GetOffer());
    EventManager::Fire(Level_End{.Win = true, .LevelInfo = level});
    EXPECT_EQ(Begin(offers), "poor_1");
}

TEST(PersonalOffers, ComfortWhoHasLost) {
    GivenData<LoseOffersDataSet> given(TwoGroups<LoseOffersDataSet>());
    TestShop shop;
    auto& offers = shop.Get<LoseOffersController>();
    EXPECT_EQ(offers.GetOffer()->OfferId, "poor_0");
    // The call before has already begun the offer, so there is none to begin while it runs.
    EXPECT_FALSE(offers.GetOffer());
    shop.Press("poor_0");
    EXPECT_TRUE(offers.Running().empty());
    // Buying starts the 120 minutes of rest at once, so 2.1 hours are enough. Had the rest waited
    // for the end of the offer's hour, it would have taken three.
    ADayLater(shop, 2.1);
    EXPECT_EQ(offers.GetOffer()->OfferId, "poor_0");
}

}
