/*
 * Drives the progress of hotel branches from outside: a test adds hotels to the config, loads a
 * game, moves the player by wins, jumps or tickets, and compares the level, the current hotel and
 * the text of the recorded events. Hotels are normally set up before Load, because loading is what
 * turns config and save into a current hotel. Taking the recorded events also empties the
 * recorder, so a Take without a check marks where the next expectation starts. Refused moves are
 * counted through the error log.
 */
#include "core/events/ConfigEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "engine/LogRecorder.h"
#include "messages/PlayerCommonStatsData.h"
#include "state/PlayerStateUtils.h"
#include "state/progress/LevelIdUtils.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/TestProgress.h"
#include "tests/EventRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

// An event can come without a hotel; the text then says so instead of reading a null handle.
std::string NameOf(const Lent<LocationInfo>& info) { return info ? info->Name : "none"; }

/// Two regions of two hotels.
struct ProgressTest : testing::Test {
    // Level ids read region-location-level, so A begins at 0-0-000, B at 0-1-000, C at 1-0-000 and
    // D at 1-1-000.
    ProgressTest() {
        game.AddHotel("Core", "A", 0, 0);
        game.AddHotel("Core", "B", 0, 1);
        game.AddHotel("Core", "C", 1, 0);
        game.AddHotel("Core", "D", 1, 1);
        // Load raises these too. Left out, they don't clutter the exact event strings that the
        // tests compare.
        events.Without<ConfigApplied, StateChangedEvent, State_Init, State_Loaded>();
        events.Show<OnAddLocation>([](const OnAddLocation& event) { return NameOf(event.LocationInfo); });
        events.Show<ProgressLocationUpdated>([](const ProgressLocationUpdated& event) { return NameOf(event.LocationInfo); });
        events.Show<&OnProgressBranchSwitch::BranchId>();
    }
    std::string Level() { return game.Core().CurrentLevelId().ToString(); }
    std::string Location() { return game.Core().CurrentLocation()->Name; }
    void Win(int levels) {
        // True stands for a level of the linear path, so each win moves the level number on by one
        // while the hotel has levels left.
        for (int i = 0; i < levels; ++i) game.Core().CompleteLevel(true);
    }

    LogRecorder log;
    EventRecorder events;
    TestProgress game;
};

}

TEST_F(ProgressTest, BeginsANewPlayerInTheFirstHotel) {
    game.Load();
    // The first update comes with the new record of A, the second at the end of the load. A load
    // that finds the record already there raises just the one, as the second Load below shows.
    EXPECT_EQ(events.Take(),
              "OnAddLocation(A), ProgressLocationUpdated(A), OnProgressBranchSwitch(Core), OnProgressInit, ProgressLocationUpdated(A)");
    EXPECT_EQ(Level(), "0-0-000");
    // The income timer rests in the hotel that a new player begins in; the one of B, reached by
    // playing on, has to run.
    EXPECT_FALSE(OffTimerDataUtils::IsActive(*game.State().progress->regionsMap.At(0).locations[0].incomeTimer));
    EXPECT_EQ(game.container.Get<HotelActualCoinProvider>()["Core"]->ActualCoins(), 500);
    game.Load();
    EXPECT_EQ(events.Take(), "ProgressLocationUpdated(A)");
    EXPECT_EQ(log.errors, 0) << log.text;
}

TEST_F(ProgressTest, AHotelOpensWhenTheOneBeforeIsFinished) {
    game.Load();
    // A has ten levels here. Nine wins lead to 0-0-009, still inside A, so a load changes nothing;
    // the tenth leads to 0-0-010, one past the last level, and makes B ready.
    Win(9);
    EXPECT_FALSE(game.Core().IsNextLocationReady());
    game.Load();
    EXPECT_EQ(Location(), "A");
    Win(1);
    EXPECT_EQ(Level(), "0-0-010");
    EXPECT_TRUE(game.Core().IsNextLocationReady());
    // Finishing A opens its direct successor B, not C in the next region.
    EXPECT_FALSE(game.Core().IsLocationReady(1, 0));
    events.Take();
    // Winning made B ready but added no record. The load does that and moves the player in.
    game.Load();
    EXPECT_EQ(events.Take(), "OnAddLocation(B), ProgressLocationUpdated(B)");
    EXPECT_TRUE(OffTimerDataUtils::IsActive(*game.State().progress->regionsMap.At(0).locations[1].incomeTimer));
}

TEST_F(ProgressTest, CountsWinsAndLosses) {
    game.Load();
    ProgressStrategy& core = game.Core();
    core.LoseLevel();
    core.LoseLevel();
    EXPECT_EQ(core.FailCount(), 2);
    LivesController& lives = game.container.Get<LivesController>();
    lives.Init();
    // A life has to be missing, or the win below would have none to give back.
    lives.DropLive();
    events.Take();
    // False leaves the level number where it is, yet the win still clears the fails and counts in
    // the row.
    core.CompleteLevel(false);
    EXPECT_EQ(Level(), "0-0-000");
    EXPECT_EQ(core.FailCount(), 0);
    EXPECT_EQ(core.WinCount(), 1);
    core.CompleteLevel(true);
    EXPECT_EQ(Level(), "0-0-001");
    EXPECT_EQ(core.WinCount(), 2);
    // The first win returns the lost life, hence the two life events ahead of its Level_Complete.
    // The second finds the lives full and raises Level_Complete alone.
    EXPECT_EQ(events.Take(), "Lives_CountChange, Lives_TimerChange, Level_Complete, Level_Complete");
    EXPECT_TRUE(lives.IsMaxLives());
    core.LoseLevel();
    EXPECT_EQ(core.WinCount(), 0);
}

TEST_F(ProgressTest, EntersOnlyHotelsThatAreReady) {
    game.Load();
    events.Take();
    LocationInfoRef far = game.container.Get<HotelLocationInfosFacade>()["Core"]->GetLocationInfo("D");
    // Three refusals with one error each: D by its info without force, B while A is unfinished,
    // and a region that has no hotel, where force doesn't help either.
    game.Core().SetCurrentLocation(*far);
    game.Core().SetCurrentLocation(0, 1);
    game.Core().SetCurrentLocation(1000, 0, true);
    EXPECT_EQ(log.errors, 3);
    EXPECT_EQ(events.Take(), "");
    EXPECT_EQ(Location(), "A");
    EXPECT_EQ(Level(), "0-0-000");

    // Force enters D although B and C were never visited. Their records are added on the way, in
    // hotel order, so that the save has no gap before D.
    game.Core().SetCurrentLocation(*far, true);
    EXPECT_EQ(events.Take(),
              "ProgressLocationUpdated(D), OnAddLocation(B), OnAddLocation(C), OnAddLocation(D), ProgressLocationUpdated(D)");
    EXPECT_EQ(Level(), "1-1-000");
}

TEST_F(ProgressTest, AJumpLeavesFinishedHotelsBehindIt) {
    // Three tiers count from 0, so the highest is 2, which is what a finished hotel must show for
    // the sofa after the jump.
    UpgradeItemData& sofa = game.configs.infos["Core"]["A"]->BalanceDictionary["Default"].UpgradesList.emplace_back();
    sofa.ItemId = "sofa";
    sofa.Tiers.resize(3);
    game.Load();
    // The target is C, level 3. A and B before it get records as finished hotels, A with level 10,
    // and with C that makes three open ones.
    game.Core().BonusSetLevel({1, 0, 3});
    EXPECT_EQ(Level(), "1-0-003");
    EXPECT_EQ(Location(), "C");
    EXPECT_EQ(game.Core().GetLocationLevel(0, 0), 10);
    EXPECT_TRUE(game.Core().IsCycledLevel({0, 0, 10}));
    EXPECT_EQ(game.Core().OpenHotelsCount(), 3);
    EXPECT_EQ(game.Core().GetUpgrades(0, 0)->At("sofa").tier, 2);

    game.Core().SetCurrentLocation(0, 0);
    // B lies behind C, which has been reached already. The reward therefore takes nothing away: C
    // keeps level 3 and the player stays in A.
    game.Core().BonusSetLevel({0, 1, 0});
    EXPECT_EQ(game.Core().GetLocationLevel(1, 0), 3);
    EXPECT_EQ(Location(), "A");
}

TEST_F(ProgressTest, ATestersJumpGoesBackToo) {
    game.Load();
    game.Core().SetCurrentLocation(1, 1, true);
    game.State().commonStats.OrNew().failCount["B"] = 3;
    // Unlike a reward, this jump cuts progress back: from D to B, level 7, the records of C and D
    // go and A and B remain. The fail count of B starts again at 0.
    game.Core().DebugSetLevel({0, 1, 7});
    EXPECT_EQ(game.State().commonStats->failCount.At("B"), 0);
    EXPECT_EQ(Level(), "0-1-007");
    EXPECT_EQ(game.Core().OpenHotelsCount(), 2);
    // No hotel has region 7, so the jump is refused with one error and the level stays.
    game.Core().DebugSetLevel({7, 0, 0});
    EXPECT_EQ(Level(), "0-1-007");
    EXPECT_EQ(log.errors, 1);
    game.Core().ResetProgress();
    EXPECT_EQ(Level(), "0-0-000");
    EXPECT_EQ(Location(), "A");
}

TEST_F(ProgressTest, ASpecialBranchHasTheHotelsOfItsTickets) {
    for (int i = 0; i < 3; ++i) game.AddHotel("Bonus", "Bonus" + std::to_string(i), 0, i);
    game.Load();
    ProgressStrategy& bonus = *game.Progress()["Bonus"];
    // The branch is unlocked, but without a ticket there is no hotel to stand in, and the switch
    // leaves Core current.
    game.Progress().SwitchProgressStrategy("Bonus");
    EXPECT_EQ(game.Progress().CurrentProgress().Id(), "Core") << "he has none there";
    // The ticket is written through a second provider for the same branch; the strategy's own
    // provider must see it.
    ExternalBranchHotelSaveProvider(*FindHotelBranch("Bonus")).SetHasTicket("Bonus0", true);
    bonus.InitLocationProgressData("Bonus0");
    EXPECT_TRUE(bonus.IsLocationReady(0, 0));
    EXPECT_FALSE(bonus.IsLocationReady(0, 1));
    // Bonus1 has no ticket, so the player stays in Bonus0.
    bonus.SetCurrentLocation(0, 1);
    EXPECT_EQ(bonus.CurrentLocation()->Name, "Bonus0");
    EXPECT_TRUE(bonus.IsOnLastLocation());
    events.Take();
    EXPECT_EQ(game.Progress().GetAllUnlockStrategiesId().size(), 4u) << "all begin open";
    // A locked branch can't be switched to, even with a ticket in hand.
    game.Progress().StrategyStateChanged("Bonus", false);
    game.Progress().SwitchProgressStrategy("Bonus");
    EXPECT_EQ(game.Progress().CurrentProgress().Id(), "Core");
    game.Progress().StrategyStateChanged("Bonus", true);
    game.Progress().SwitchProgressStrategy("Bonus");
    EXPECT_EQ(game.Progress().CurrentProgress().Id(), "Bonus");
    EXPECT_TRUE(events.Take().ends_with("OnProgressBranchSwitch(Bonus)"));
    // This facade gets no switch call of its own, so after the load it shows whether the played
    // branch is restored.
    ProgressControllerFacade nextStart;
    game.Load();
    EXPECT_EQ(nextStart.CurrentProgress().Id(), "Bonus") << "he goes on where he was";
    EXPECT_EQ(game.Progress().CurrentProgress().CurrentLocation()->Name, "Bonus0");
    // The jump passes over Bonus1 and needs no tickets. Each hotel up to the target must get its
    // own record, at the index that equals its location.
    game.Progress().CurrentProgress().DebugSetLevel({0, 2, 4});
    auto& locations = game.State().progressStateMap.At("Bonus").regionsMap.At(0).locations;
    ASSERT_EQ(locations.size(), 3u);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(locations[i].levelId->location, i);
    EXPECT_EQ(locations[2].levelId->level, 4);
    EXPECT_EQ(locations[2].name, "Bonus2");
    game.Progress().CurrentProgress().SetCurrentLocation(0, 0);
    game.Load();
    EXPECT_EQ(game.Progress().CurrentProgress().CurrentLocation()->Name, "Bonus2") << "the last one that the player has";
    // Core is asked about while Bonus is being played. It still stands at 0-0-000, so level 0 is
    // reached and level 1 is not.
    EXPECT_TRUE(game.Progress().IsLevelReached({0, 0, 0}, "Core"));
    EXPECT_FALSE(game.Progress().IsLevelReached({0, 0, 1}, "Core"));
}

TEST_F(ProgressTest, AHotelThatASaveHasReachedIsOpenWhateverTheClockSays) {
    game.AddHotel("Core", "E", 0, 2);
    // E opens in an hour, so the provider says at first that it doesn't exist.
    game.configs.List("Core").locationsMainDataList.back().StartDateTimeUTC = Clock::UtcNow() + TimeSpan::FromHours(1);
    game.Load();
    HotelLocationInfosProvider& hotels = *game.container.Get<HotelLocationInfosFacade>()["Core"];
    EXPECT_FALSE(hotels.CheckLocationExists(0, 2));

    auto& saved = game.State().progress->regionsMap.At(0).locations;
    // These records have a name and no level id. The load has to fill them in and place the player
    // in E at 0-2-000.
    for (std::string name : {"B", "E"}) saved.Add().name = name;
    game.Load();
    EXPECT_EQ(Location(), "E");
    EXPECT_EQ(Level(), "0-2-000");
    EXPECT_EQ(log.errors, 0);
}

TEST_F(ProgressTest, AHotelThatCanNotBeReadOpensNoOther) {
    // Without its info A can't be shown, and the player is put into B as a guest.
    game.configs.infos["Core"].Remove("A");
    game.Load();
    ASSERT_EQ(Location(), "B");
    EXPECT_EQ(Level(), "0-1-000") << "something to play until the own hotel is back";
    game.Core().SetCurrentLocation(0, 1);   // as the hotel's scene does
    // Wins as a guest don't count towards B: the level stays 0-1-000 and no further hotel opens.
    Win(3);
    EXPECT_EQ(Level(), "0-1-000");
    EXPECT_EQ(game.Core().OpenHotelsCount(), 1);

    game.AddHotel("Core", "A", 0, 0);
    game.Load();
    EXPECT_EQ(Location(), "A");
    EXPECT_EQ(Level(), "0-0-000");
    EXPECT_EQ(game.Core().OpenHotelsCount(), 1);
}

TEST_F(ProgressTest, ARegionWithoutHotelsIsForgotten) {
    // The save gets a region record without a single location, and no other region. Loading must
    // still end in A with a save that passes the check.
    game.State().progress.OrNew().regionsMap.OrNew(7);
    game.Load();
    std::string fault;
    EXPECT_TRUE(PlayerStateUtils::CheckIsLevelsProgressValid(game.State(), fault)) << fault;
    EXPECT_EQ(Location(), "A");
}

TEST(Progress, WhoseHotelIsGoneGoesOnInAnother) {
    // Covers a region past the end, a negative one, an extreme location and the largest id.
    for (LevelId gone : {LevelId(5, 0, 3), LevelId(-5, 0, 0), LevelId(0, LevelId::MaxValue.location, 0), LevelId::MaxValue})
        for (bool wasPlaying : {false, true}) {   // with another save
            LogRecorder log;
            TestProgress game;
            game.AddHotel("Core", "A", 0, 0);
            // With an earlier load the strategies already hold a current hotel when the save is
            // replaced, and that must not leak into the new one.
            if (wasPlaying) game.Load();
            game.State() = {};
            // The save names a level but has no region records to back it up, so the player must
            // end at the first level of A.
            game.State().progress.OrNew().levelId = LevelIdUtils::ConvertToLevelIdData(gone);
            game.Load();
            ASSERT_TRUE(game.Progress().IsReady()) << gone.ToString();
            EXPECT_EQ(game.Core().CurrentLocation()->Name, "A");
            EXPECT_EQ(game.Core().CurrentLevelId(), LevelId()) << gone.ToString() << wasPlaying;
        }
}

}
