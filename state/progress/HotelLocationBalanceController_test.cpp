/*
 * Loads a complete test game and checks which balance each hotel ends up with, through the ids in
 * the player's state and the order of the events fired. The fixture's constructor only registers
 * hotels and singletons; a test then puts in its settings and saved state, and Start brings up the
 * controller and loads. Anything that must count at the first load therefore has to be set before
 * Start.
 */
#include "state/progress/HotelLocationBalanceController.h"
#include "core/events/AccountEvents.h"
#include "core/events/ConfigEvents.h"
#include "core/events/ProgressEvents.h"
#include "engine/LogRecorder.h"
#include "state/progress/HotelsConfigVersionSaveProvider.h"
#include "state/progress/RegionAndHotelProgressInfo.h"
#include "state/progress/TestProgress.h"
#include "tests/EventRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

/// Three hotels, each with an easy variant.
struct HotelBalanceTest : testing::Test {
    HotelBalanceTest() {
        for (int i = 0; i < 3; ++i) {
            auto& balances = game.AddHotel("Core", std::string(1, char('A' + i)), 0, i).BalanceDictionary;
            balances["Easy"] = balances.Get("Default");
            // Gives the copy a version of its own, which the second test reads back for B as 2.
            balances["Easy"].Version = 2;
        }
        game.container.Single<RegionAndHotelProgressInfo>();
        game.container.Single<HotelsConfigVersionSaveProvider>();
        game.container.Single<HotelLocationBalanceController>();
        // Leaves out events that say nothing about balances, so that the expected strings hold
        // just the order that matters here.
        events.Without<ConfigApplied, StateChangedEvent, State_Init, State_Loaded, ServerTimeDiffChanged>();
        events.Show<&OnSwitchLocationBalance::LocationName>();
    }
    void Start() {
        balances = &game.container.Get<HotelLocationBalanceController>();
        game.container.Get<TimeController>().Init();
        // A task continued by Update may start more background work, so one round might not be
        // enough for the controller's start to finish before the load.
        for (int i = 0; i < 10; ++i) {
            Background::WaitForAll();
            Tasks::Update();
        }
        game.Load();
    }
    std::string BalanceOf(int hotel) { return game.State().progress->regionsMap.At(0).locations[hotel].balanceId; }

    LogRecorder log;
    EventRecorder events;
    TestProgress game;
    HotelLocationBalanceController* balances = nullptr;
};

}

TEST_F(HotelBalanceTest, IsTheUsualOneUnlessTheRemoteSettingsSayOtherwise) {
    Start();
    // Without settings the remote part stays off, yet the init event below is still fired and A
    // gets Default.
    EXPECT_FALSE(balances->IsInit());
    EXPECT_EQ(events.Take(),
              "OnAddLocation, OnSwitchLocationBalance(A), ProgressLocationUpdated, OnProgressBranchSwitch, OnProgressInit, "
              "OnHotelLocationBalanceInit, ProgressLocationUpdated");
    EXPECT_EQ(BalanceOf(0), "Default");
}

TEST_F(HotelBalanceTest, ComesFromOutsideForHotelsThatHaveNotBegun) {
    game.settings.values = {{"HotelLocationBalanceRemoteData", R"({"Enabled": true, "PAUSED": false})"},
                            {"LocationsBalanceSettings", R"([{"hotelId": "A", "balanceId": "Easy"}, {"hotelId": "B", "balanceId": "Easy"},
                                                             {"hotelId": "C", "balanceId": "Gone"}])"}};
    // A is saved as already visited, so the Easy that the settings name for it must not replace
    // its Default.
    auto& first = game.State().progress.OrNew().regionsMap.OrNew(0).locations.Add();
    first.name = "A";
    first.balanceId = "Default";
    first.hasVisitedHotelLobby = true;
    Start();
    EXPECT_TRUE(balances->IsInit());
    events.Take();
    // Jumping from location 0 to 2 adds B on the way as well as C, hence two OnAddLocation events.
    game.Core().SetCurrentLocation(0, 2, true);
    EXPECT_EQ(events.Take(),
              "OnAddLocation, OnSwitchLocationBalance(B), OnAddLocationBalance, OnAddLocation, OnAddLocationBalance, "
              "ProgressLocationUpdated");
    EXPECT_EQ(BalanceOf(0), "Default");
    EXPECT_EQ(BalanceOf(1), "Easy");
    // The settings ask for Gone, which C does not have, and its id in the state remains empty.
    EXPECT_EQ(BalanceOf(2), "");
    EXPECT_EQ(game.container.Get<HotelsConfigVersionSaveProvider>().GetHotelConfigVersion("B", "Easy"), 2);

    // No balance has this id, so resolving the conflict has to lead B back to Easy.
    game.State().progress->regionsMap.At(0).locations[1].balanceId = "Removed";   // a save from elsewhere
    EventManager::Fire(ResolveConflict{});
    EXPECT_EQ(events.Take(),
              "ResolveConflict, OnSwitchLocationBalance(B), OnSwitchLocationBalance(C), OnSwitchLocationBalance(B), "
              "OnHotelLocationBalanceInit, OnHotelLocationBalanceResolveConflict");
    EXPECT_EQ(game.configs.infos.Find("Core")->Find("B")->get()->CurrentBalanceId, "Easy");
}

}
