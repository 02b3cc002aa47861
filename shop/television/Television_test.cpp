/*
 * Plays the television through a whole row: presents opened by ads, one left lying, a change of
 * tier, a restart, the chest and the start of the next row. The steps build on each other, so
 * their order matters.
 */
#include "core/events/LevelEvents.h"
#include "core/time/TimeController.h"
#include "messages/OffersState.h"
#include "messages/TelevisorMilestoneInfo.h"
#include "messages/TelevisorState.h"
#include "shop/TestShop.h"
#include "shop/television/TelevisorController.h"
#include "state/wallet/ItemIds.h"

namespace velmora {

/// Two presents of a crystal, and a chest with ten. Between ads nobody waits.
static AdInfoDataSet ThreeADay() {
    AdInfoDataSet data;
    data.adInfoData = {{.type = AdTypes::Televisor, .cooldownHours = 8, .amount = 3},
                       {.type = AdTypes::Televisor, .cooldownHours = 8, .amount = 2, .tier = 1}};
    data.tvMilestones = {{1, {"one", "two", "three"}}, {2, {"one"}}, {3, {"chest"}}};
    for (const char* id : {"one", "two", "three", "chest"}) {
        // The string_view makes this a comparison of text, not of addresses.
        CashData reward{{ItemIds::Crystals, id == std::string_view("chest") ? 10 : 1}};
        reward.CashId = id;
        data.tvRewards.push_back(reward);
    }
    return data;
}

TEST(Television, OpensPresentAfterPresentWhateverChangesMeanwhile) {
    GivenData<AdInfoDataSet> data(ThreeADay());
    std::optional<TestShop> shop;
    auto start = [&] {
        // The old shop has to be gone before the next one is built.
        shop.reset();
        shop.emplace();
        EventManager::Fire(Game_MainMenuControllerEnabled());
        shop->Run(4);
    };
    auto watch = [&] {
        shop->Get<TelevisorController>().ShowMilestoneAd();
        shop->Run(9);
        return shop->Get<TelevisorController>().Score();
    };
    start();
    const int before = shop->Crystals();
    EXPECT_EQ(watch(), 1);
    EXPECT_TRUE(shop->Get<TelevisorController>().Receive(0));
    EXPECT_EQ(watch(), 2);                             // and nobody takes it
    shop->Get<OffersController>().TrySetUpTierTo(1);   // where two are enough
    start();
    EXPECT_EQ(shop->Crystals(), before + 1);
    EXPECT_EQ(watch(), 3);
    // The three presents are open and the ad now rests, so this call opens nothing.
    EXPECT_EQ(watch(), 3);
    TelevisorController& televisor = shop->Get<TelevisorController>();
    EXPECT_EQ(televisor.GetAdStatus(), FeatureAdStatus::NotAvailable);
    EXPECT_NEAR(televisor.GetAdTimer().TotalHours(), 8, 0.1);
    const std::string first = televisor.Marks()[0].reward.CashId;
    EXPECT_TRUE(televisor.Receive(2));
    // 1 taken before the restart, 1 left lying in the second place, 10 from the chest.
    EXPECT_EQ(shop->Crystals(), before + 12);   // with what was left lying
    EXPECT_EQ(televisor.Score(), 0);
    // The place remembers which rewards it has used, so the next draw from "one", "two" and
    // "three" is another.
    EXPECT_NE(televisor.Marks()[0].reward.CashId, first);

    televisor.DebugSetMilestone(3);   // a save in which all of it was taken, and no new row began
    // The score is 3 with the chest received, so OpenNextPresent begins a row and opens its first
    // present.
    EXPECT_EQ(watch(), 1);
}

}
