/*
 * Checks the combo from served orders to crystals in the wallet. Serve finishes orders at a chosen
 * speed, and the recorder turns the meter's events into text, so that their order is compared as
 * well as their values. One test goes through a pack and into its repeat, the other lets points
 * decay and rise again.
 */
#include "level/hud/TestStage.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/EventRecorder.h"

namespace velmora {

namespace {

/// A level with one pack of rewards, played again when it is done: 1 crystal at 10 points, 2 at 25.
struct Combo : TestStage {
    Combo() {
        events.Only<ComboMeter_PointsChanged, ComboMeter_MilestoneChanged, ComboMeter_RewardEarned, ComboMeter_Changed>();
        events.Show<&ComboMeter_PointsChanged::Current>();
        events.Show<&ComboMeter_MilestoneChanged::Current>();
        events.Show<ComboMeter_RewardEarned>([](const ComboMeter_RewardEarned& e) { return std::to_string(e.CashData->GetCrystals()); });
        // Every hotel gets the same settings, so it doesn't matter which one the stage opens. In
        // effect a quick order gives 5 points, and after 3 seconds without a gain 3 points go
        // every 2 seconds.
        for (const auto& [name, hotel] : container.Get<HotelLocationInfosFacade>().LocationInfosProvider().GetAllInfos())
            hotel->BalanceDictionary["Default"].Combo = {
                .comboMain = {5, 3, 2, 3, true},
                .comboPackIds = {"Warm"},
                .comboPacks = {{{0, 10, 25}, {{}, {{"CrystalCurrency", 1}}, {{"CrystalCurrency", 2}}}}},
                .comboLevelsIds = {"default_0"},
                .comboLevels = {{{"Warm"}}}};
        Begin({.Gold = 100});
        // Drops the events of the start, so each test begins with an empty record.
        events.Take();
    }
    void Serve(int orders, Order_Speed stage = Order_Speed::FAST) {
        for (int i = 0; i < orders; ++i) {
            Order& order = AddOrder(AddGuest({}), "pictures/items/juice", {100, 100, 100});
            if (stage != Order_Speed::FAST) order.Decay(stage);
            order.SetState(Order_State::COMPLETE);
        }
    }
    int Crystals() { return container.Get<WalletController>().GetItemCount(ItemIds::Crystals); }

    EventRecorder events;
};

}

TEST_F(Combo, QuickServiceEarnsTheRewardsOfAPackAfterTheOther) {
    Serve(1, Order_Speed::MEDIUM);
    EXPECT_EQ(events.Take(), "") << "he had to wait";
    Serve(3);
    EXPECT_EQ(events.Take(),
              "ComboMeter_PointsChanged(5), ComboMeter_PointsChanged(10), ComboMeter_MilestoneChanged(1), "
              "ComboMeter_RewardEarned(1), ComboMeter_PointsChanged(15)");
    Run(0.6);
    SavePicture("combo");
    Serve(2);
    EXPECT_EQ(events.Take(),
              "ComboMeter_PointsChanged(20), ComboMeter_PointsChanged(25), ComboMeter_MilestoneChanged(2), "
              "ComboMeter_RewardEarned(2), ComboMeter_Changed");
    // Two orders bring the renewed meter to 10 points and earn its first crystal again. With the 1
    // and 2 from before that makes 4.
    Serve(2);
    const int before = Crystals();
    EventManager::Fire(Level_End{.Win = false});
    EXPECT_EQ(Crystals(), before);
    EventManager::Fire(Level_End{.Win = true});
    EXPECT_EQ(Crystals(), before + 4) << "the pack was played again";
}

TEST_F(Combo, PointsFallWhileNobodyIsServedQuicklyAndEarnNothingTwice) {
    Serve(2);
    events.Take();
    // Just short of the 5 seconds at which the first points fall.
    Run(4.8);
    EXPECT_EQ(events.Take(), "");
    Run(0.4);
    EXPECT_EQ(events.Take(), "ComboMeter_PointsChanged(7), ComboMeter_MilestoneChanged(0)");
    Serve(1);
    // Milestone 1 is reached again without a reward, as it was already paid in this pack.
    EXPECT_EQ(events.Take(), "ComboMeter_PointsChanged(12), ComboMeter_MilestoneChanged(1)");
    // Losses come at 5, 7, 9 and 11 seconds. At 13 there is nothing left to take.
    Run(13.2);
    EXPECT_EQ(events.Take(),
              "ComboMeter_PointsChanged(9), ComboMeter_MilestoneChanged(0), ComboMeter_PointsChanged(6), "
              "ComboMeter_PointsChanged(3), ComboMeter_PointsChanged(0)");
}

}
