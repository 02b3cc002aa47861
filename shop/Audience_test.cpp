/*
 * Tests the audience rules against one prepared player, and the count of offers he was shown. The
 * first test writes the player's state by hand, reads each filter from JSON and asks
 * OffersFiltersController about it. The second fires the events in one start of the shop and reads
 * the counts in another, through ConditionProvider.
 */
#include "shop/Audience.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/OfferEvents.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/record/Json.h"
#include "messages/PlayerState.h"
#include "messages/PurchaseInfo.h"
#include "messages/PurchasesState.h"
#include "shop/TestShop.h"

namespace velmora {

/// A player of five days, in his first level, with 50 crystals and 3 rockets. He has paid 2 dollars ten days ago.
TEST(Audience, IsWhoeverPassesEveryFilter) {
    TestShop game;
    PlayerState& state = game.Get<IStateProvider>().State();
    const DateTime now = Clock::UtcNow();
    // Half a day beyond five, so the whole days stay 5 however long the test takes.
    SetTime(state.installDate, now - TimeSpan::FromDays(5.5));
    // The crystals are given as the difference from what the player already has, so he ends with
    // 50 whatever he began with.
    game.Get<WalletController>().Payroll(
        {{"RocketBooster", 3}, {ItemIds::Crystals, 50 - game.Get<WalletController>().Commons.CurrentCrystals()}}, {"test"});
    // Many cases stand right on a bound, to fix whether it is included. The purchase of 2 dollars
    // is ten days old, so 30 days see it and 9 do not: days alone ask for a bill of zero, which
    // fails with 30 and passes with 9. The bill of 2 fits 2 to 10 but not 1 to 2.
    const struct {
        const char* filter;
        bool isFit;
    } cases[] = {
        {R"({})", true},
        {R"({"FilterDisabled": true})", false},
        {R"({"FilterPlatform": "IOs"})", false},
        {R"({"FilterRetMin": 3, "FilterRetMax": 7})", true},
        {R"({"FilterRetMin": 6, "FilterRetMax": 7})", false},
        {R"({"FilterRetMin": 3})", false},
        {R"({"FilterBoostMin": 3})", true},
        {R"({"FilterBoostMin": 4})", false},
        {R"({"FilterBoostMin": 3, "FilterBoostMax": 2})", false},
        {R"({"FilterCrystalMax": 50})", true},
        {R"({"FilterCrystalMax": 49})", false},
        {R"({"FilterCrystalMin": 5, "FilterCrystalMax": 4})", true},
        {R"({"FilterMinLevel": {"region": 0, "location": 0, "level": 1}})", false},
        {R"({"FilterUnlockLevelMin": {"region": 0, "location": 0, "level": 1}})", false},
        {R"({"FilterUnlockLevelMax": {"region": 0, "location": 0, "level": 1}})", true},
        {R"({"FilterActiveEvent": "Floret"})", false},
        {R"({"FilterActiveEvent": "Unknown"})", true},
        {R"({"FilterCondition": "EndlessOfferIsNotActive"})", true},
        {R"({"FilterCondition": "Unknown"})", true},
        {R"({"FilterAvgBillDays": 30})", false},
        {R"({"FilterAvgBillDays": 9})", true},
        {R"({"FilterAvgBillDays": 30, "FilterAvgBillMax": 10})", true},
        {R"({"FilterAvgBillDays": 30, "FilterAvgBillMin": 2, "FilterAvgBillMax": 10})", true},
        {R"({"FilterAvgBillDays": 30, "FilterAvgBillMin": 1, "FilterAvgBillMax": 2})", false},
        {R"({"FilterAvgBillDays": 30, "FilterAvgBillMin": 2})", false},
    };
    // Written straight into the state before the first case is judged; OrNew makes the purchases
    // if the player has none yet.
    PurchaseInfo& purchase = state.purchases.OrNew().purchasesInfos.Add();
    purchase.inAppId = "pack_2";
    SetTime(purchase.timestamp, now - TimeSpan::FromDays(10));
    for (const auto& each : cases) {
        // A new filter each time, so no field of the case before remains.
        ConfigFilter filter;
        // Refusing unknown fields exposes a misspelt name, which would otherwise leave the filter
        // empty and let a case that expects true succeed for the wrong reason.
        FromJson(each.filter, filter, UnknownFields::Refused);
        EXPECT_EQ(game.Get<OffersFiltersController>().Check(filter), each.isFit) << each.filter;
    }
}

/// The count is kept for the next start.
TEST(OfferConditions, CountWhatThePlayerWasShown) {
    {
        // The inner scope ends this shop before the next one begins, so the counts cannot come
        // from its memory.
        TestShop game;
        for (const char* type : {"LoseOffer", "WinOffer", "LoseOffer"}) EventManager::Fire(Offer_Showed{type, "any"});
    }
    TestShop game;
    // Two LoseOffer and one WinOffer were shown. Any and an empty argument count all 3. The
    // argument with the bar expects 1, which is what remains of the 3 without the two LoseOffer
    // named before it.
    const std::pair<const char*, int> cases[] = {{"LoseOffer", 2}, {"Any", 3}, {"", 3}, {"LoseOffer,Moneybox|Any", 1}, {"Moneybox", 0}};
    for (const auto& [argument, count] : cases) {
        const ConditionData condition{.type = "Offer", .subtype = "OfferShown", .argValue = argument};
        EXPECT_EQ(game.Get<ConditionProvider>().GetConditionProgress(condition).current, count) << argument;
    }
}

}
