/*
 * Tests how the bank arranges its lots, which half shows which of them, and how they run out and
 * return. Each test builds a Bank from the JSON of its lots, buys through OffersController and
 * moves the clock by minutes. What is on sale is compared as one string of joined ids, so a wrong
 * order fails as well as a missing lot. Steps within a test build on each other, since clock and
 * purchases carry over.
 */
#include "app/GameServices.h"
#include "core/time/TimeController.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "shop/OffersController.h"
#include "shop/bank/BankOffersController.h"
#include "state/configs/ApplicationConfig.h"
#include "tests/LoadGameState.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

// The lots come from the test, the base offers are fixed: "a" to "e" are plain, "off" is disabled.
// A lot with another id, such as "unknown", has no base offer.
BankOffersDataSet Selling(const std::string& lots) {
    BankOffersDataSet data;
    FromJson(
        R"({"offers": [)" + lots + R"(], "baseOfferDictionary": {"a": {}, "b": {}, "c": {}, "d": {}, "e": {}, "off": {"Disabled": true}}})",
        data);
    return data;
}

/// A game whose bank sells these.
struct Bank {
    // The game state is loaded first, then the data set is replaced, and the controllers are
    // fetched last.
    explicit Bank(const std::string& lots) {
        LoadGameState(game);
        game.Get<ApplicationConfig<BankOffersDataSet>>() = ApplicationConfig<BankOffersDataSet>(Selling(lots));
        bank = &game.Get<BankOffersController>();
        offers = &game.Get<OffersController>();
    }
    static std::string Ids(const std::vector<OfferPtr>& offers) {
        std::string ids;
        for (const OfferPtr& offer : offers) ids += offer->OfferId;
        return ids;
    }
    std::string OnSale() { return Ids(bank->GetOffers()); }
    // The id must belong to an existing offer, since the result of the lookup is dereferenced
    // unchecked.
    void Buy(std::string_view id) { offers->PurchaseOffer(*offers->GetOfferById(id)); }
    void Minutes(double passed) { game.Get<TimeController>().DebugMove(TimeSpan::FromMinutes(passed)); }

    // Declared before the two references, so it is destroyed after them.
    GameServices game;
    Ref<BankOffersController> bank;
    Ref<OffersController> offers;
};

}

TEST(Bank, PutsBigLotsFirstAndSmallOnesWhereThereIsRoomNow) {
    using Slots = std::vector<BankSlot>;
    // Lots 1 and 4 have the full size 4 and stand alone in front. Of the small ones, 0, 2, 3 and 5
    // add up to 4, so 6 opens another slot.
    EXPECT_EQ(Arrange({1, 4, 1, 1, 4, 1, 1}, 4), (Slots{{true, {1}}, {true, {4}}, {false, {0, 2, 3, 5}}, {false, {6}}}));
    // 2 + 3 is over 4, so lot 1 opens a slot, and 3 + 2 makes lot 2 open a third. It would fit
    // beside lot 0, but that slot has been left.
    EXPECT_EQ(Arrange({2, 3, 2}, 4), (Slots{{false, {0}}, {false, {1}}, {false, {2}}}));
    EXPECT_EQ(Arrange({}, 4), Slots());
}

TEST(Bank, ShowsEachHalfWhatBelongsThere) {
    Bank bank(
        R"({"OfferId": "a", "OfferShowPlace": "Everywhere", "LotViewSmall": "Big"}, {"OfferId": "b", "OfferShowPlace": "Small", "LotViewSmall": "Big", "Priority": 1},
                 {"OfferId": "c", "OfferShowPlace": "Small", "LotViewSmall": "Big", "Priority": 7}, {"OfferId": "d", "OfferShowPlace": "Big"},
                 {"OfferId": "e", "OfferShowPlace": "small"}, {"OfferId": "off", "OfferShowPlace": "Everywhere"}, {"OfferId": "unknown", "OfferShowPlace": "Everywhere"})");
    EXPECT_EQ(Bank::Ids(bank.bank->GetSmallBankOffers()), "ab") << "there is no room for the lot of the highest priority";
    // "e" is in neither half, because "small" is not "Small": the place is compared with its case.
    EXPECT_EQ(Bank::Ids(bank.bank->GetBigBankOffers()), "ad");
}

TEST(Bank, EndsALotWithItsTimeOrItsLastPieceAndBeginsItAnewAfterItsRest) {
    Bank bank(
        R"({"OfferId": "a", "Lifetime": 30, "Cooldown": 120, "Quantity": 2}, {"OfferId": "b", "Lifetime": 30, "Cooldown": 120}, {"OfferId": "c", "Quantity": 3})");
    EXPECT_EQ(bank.OnSale(), "abc");
    bank.Buy("a");
    EXPECT_EQ(bank.bank->GetPurchaseCount(*bank.offers->GetOfferById("a")), 1);
    EXPECT_EQ(bank.OnSale(), "abc");
    bank.Buy("a");
    // Five purchases go beyond the Quantity of 3, which does not count here because "c" has no
    // Cooldown.
    for (int i = 0; i < 5; ++i) bank.Buy("c");
    EXPECT_EQ(bank.OnSale(), "bc") << "two of two are sold; what never rests is never sold out";
    bank.Minutes(29.5);
    EXPECT_TRUE(bank.bank->IsOfferInFinalStage(*bank.offers->GetOfferById("b")));
    EXPECT_EQ(bank.OnSale(), "bc");
    // Now 30.5 minutes have passed, and the 30 of "b" are over.
    bank.Minutes(1);
    EXPECT_EQ(bank.OnSale(), "c");
    // At 150.5 minutes "b" is half a minute into its second turn, as 30 + 120 = 150; hence the
    // 29.5 left below.
    bank.Minutes(120);
    EXPECT_EQ(bank.OnSale(), "abc");
    EXPECT_EQ(bank.bank->GetPurchaseCount(*bank.offers->GetOfferById("a")), 0);
    EXPECT_NEAR(bank.bank->RemainingTime(*bank.offers->GetOfferById("b")).TotalMinutes(), 29.5, 0.1) << "it began when its rest had ended";
    for (int i = 0; i < 2; ++i) bank.Buy("a");
    bank.Minutes(-100'000);
    EXPECT_EQ(bank.OnSale(), "bc");
    EXPECT_LT(bank.bank->RemainingTime(*bank.offers->GetOfferById("b")).TotalMinutes(), 30.1);
    // 151 minutes are more than a whole turn of 150, so "a" must be back although the clock still
    // stands far before its last purchase.
    bank.Minutes(151);
    EXPECT_EQ(bank.OnSale(), "abc") << "a clock that was set back keeps nobody waiting";
}

TEST(Bank, HasItsLotsAlsoForWhoComesSeldom) {
    Bank bank(R"({"OfferId": "a", "Lifetime": 30, "Cooldown": 120}, {"OfferId": "b", "Cooldown": 60, "Quantity": 1})");
    bank.Buy("b");
    EXPECT_EQ(bank.OnSale(), "a");
    bank.Minutes(59);
    EXPECT_EQ(bank.OnSale(), "") << "without a lifetime it rests from its last purchase on";
    bank.Minutes(2);
    EXPECT_EQ(bank.OnSale(), "b");
    // 59 + 2 + 14949 = 15010 minutes, which is a hundred turns of 150 and 10 minutes more. So "a"
    // has 20 of its 30 left, without anyone having looked in between.
    bank.Minutes(100 * 150 - 51);
    EXPECT_EQ(bank.OnSale(), "ab");
    EXPECT_NEAR(bank.bank->RemainingTime(*bank.offers->GetOfferById("a")).TotalMinutes(), 20, 0.1);
}
