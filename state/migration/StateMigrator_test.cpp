/*
 * Builds states as older games could have saved them, runs StateMigrator::Migrate over them and
 * checks what is left. The first four tests use the game's own steps, so a state passes through
 * all that its version calls for and the expectations hold for the end of that way. The last one
 * brings two steps of its own to make one fail.
 */
#include "state/migration/StateMigrator.h"
#include "core/events/StateEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "engine/LogRecorder.h"
#include "messages/AchievementProfileData.h"
#include "messages/AchievementsState.h"
#include "messages/AdState.h"
#include "messages/AdTimerStatus.h"
#include "messages/AdTypes.h"
#include "messages/AdsState.h"
#include "messages/BonusHotelData.h"
#include "messages/CurrencyState.h"
#include "messages/DownloadState.h"
#include "messages/HeadquartersData.h"
#include "messages/HotelTourData.h"
#include "messages/LevelIdData.h"
#include "messages/LocationState.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "messages/RegionState.h"
#include "messages/RewardData.h"
#include "messages/WalletState.h"
#include "state/configs/GeneralConfigs.h"
#include "tests/EventRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

using state::advertisement::AdTimerStatus;
using state::advertisement::AdTypes;

// Each value gives one step something to change: the key 4 becomes 60, the -3 crystals become 0,
// the headquarters vanish, and the unlocked bonus hotel gets an entry in unlockedHotels. Nothing
// here may depend on the clock, as the last test compares a state with a second call of this.
static PlayerState Old(int version) {
    PlayerState state;
    state.stateVersion = version;
    state.bonusHotelData.OrNew().bonusHotelKey = 4;
    state.bonusHotelData->isUnlock = true;
    state.wallet.OrNew().currencies.OrNew(0).value = -3;
    state.headquartersData.OrNew();
    return state;
}

TEST(StateMigrator, RunsTheStepsThatTheVersionNeeds) {
    // The versions lie on both sides of a step's bound. 63 still needs the step that fills
    // unlockedHotels and 64 does not; from 67 on the key is no longer multiplied by 15.
    struct {
        int version, hotels, crystals, keys;
        bool hasHeadquarters;
    } cases[] = {{0, 1, 0, 60, false},   {63, 1, 0, 60, false}, {64, 0, 0, 60, false},
                 {66, 0, -3, 60, false}, {67, 0, -3, 4, false}, {71, 0, -3, 4, true}};
    for (auto& c : cases) {
        PlayerState state = Old(c.version);
        EventRecorder events;
        EXPECT_TRUE(StateMigrator::Migrate(state));
        EXPECT_EQ(state.stateVersion, GeneralConfigs::StateVersion);
        EXPECT_EQ(events.Take(), "StateChangedEvent");
        EXPECT_EQ(int(state.bonusHotelData->unlockedHotels.size()), c.hotels) << c.version;
        EXPECT_EQ(state.wallet->currencies.At(0).value, c.crystals) << c.version;
        EXPECT_EQ(state.bonusHotelData->bonusHotelKey, c.keys) << c.version;
        EXPECT_EQ(bool(state.headquartersData), c.hasHeadquarters) << c.version;
    }
}

TEST(StateMigrator, LeavesASaveToTheNewerGameThatMadeIt) {
    PlayerState state = Old(GeneralConfigs::StateVersion + 27);
    EXPECT_TRUE(StateMigrator::Migrate(state));
    EXPECT_EQ(state.stateVersion, GeneralConfigs::StateVersion + 27) << "else that game would bring it up to date once more";
    EXPECT_EQ(state.bonusHotelData->bonusHotelKey, 4);
}

TEST(StateMigrator, KeepsTheHotelThatTenWonLevelsHaveOpened) {
    // Ten levels in the last hotel call for one more, nine do not. {10, 3} already has the next
    // one, four hotels stay four even at level 31, and a player without hotels gets none.
    const struct {
        std::vector<int> levels;   // of the hotels that he has
        std::size_t hotels;
    } cases[] = {{{9}, 1}, {{10}, 2}, {{10, 3}, 2}, {{14, 27}, 3}, {{10, 10, 10, 31}, 4}, {{}, 0}};
    for (const auto& [levels, hotels] : cases) {
        PlayerState state;
        state.stateVersion = 71;
        auto& before = state.progress.OrNew().regionsMap.OrNew(0).locations;
        for (int level : levels) {
            // Add has already counted the new hotel, so its name is at size() - 1. With four names
            // here, no case may list more than four hotels.
            constexpr const char* names[] = {"OldNewYork", "Regrata", "Alpenglow", "LanternLagoon"};
            LocationState& hotel = before.Add();
            hotel.name = names[before.size() - 1];
            hotel.levelId.OrNew().level = level;
        }
        EXPECT_TRUE(StateMigrator::Migrate(state));
        const auto& saved = state.progress->regionsMap.At(0).locations;
        ASSERT_EQ(saved.size(), hotels);
        for (std::size_t i = 0; i < levels.size(); ++i) EXPECT_EQ(saved[int(i)].levelId->level, levels[i]);
        // The rest is about the added hotel, which stands last and whose location equals its
        // index.
        if (hotels == levels.size()) continue;
        EXPECT_EQ(saved[int(hotels) - 1].levelId->location, int(hotels) - 1);
        EXPECT_TRUE(OffTimerDataUtils::IsActive(*saved[int(hotels) - 1].incomeTimer));
    }
}

TEST(StateMigrator, KeepsWhatOlderGamesSavedElsewhere) {
    PlayerState state;
    state.stateVersion = 35;
    state.offers.OrNew().currentPlayerTier = 2;
    // The list becomes a map whose keys are the places in the list, so "second" is found under 1.
    for (const char* name : {"first", "second"}) state.progress.OrNew().regions.Add().name = name;
    auto& achievement = state.achievements.OrNew().achievementsProgress.OrNew("guests");
    // At stage 3 with a reward not yet taken, the one still due is that of stage 2.
    achievement.stage = 3;
    achievement.availableReward.OrNew().items["Coin"] = 5;
    state.download.OrNew().userId = -42;
    state.hotelTour.OrNew();
    auto& ads = state.advertising.OrNew().adStates;
    // One moment for all three timers. The first two have an hour to run; the third began two
    // hours ago for one hour and is over. Of the two that run, BankAds ends as Total, while
    // Televisor ends as None and loses its count of 2.
    DateTime now = Clock::UtcNow();
    ads.OrNew(int(AdTypes::Televisor)).timer = OffTimerDataUtils::CreateData(now, TimeSpan::FromHours(1));
    ads.At(int(AdTypes::Televisor)).count = 2;
    ads.OrNew(int(AdTypes::BankAds)).timer = OffTimerDataUtils::CreateData(now, TimeSpan::FromHours(1));
    ads.OrNew(int(AdTypes::AdsOrder)).timer = OffTimerDataUtils::CreateData(now - TimeSpan::FromHours(2), TimeSpan::FromHours(1));

    EXPECT_TRUE(StateMigrator::Migrate(state));
    EXPECT_EQ(state.offers->currentPlayerTier, 0);
    EXPECT_TRUE(state.progress->regions.empty());
    EXPECT_EQ(state.progress->regionsMap.At(1).name, "second");
    EXPECT_EQ(state.achievements->achievementsProgress.At("guests").pendingStageRewards, (Values<std::int32_t>{2}));
    EXPECT_EQ(state.download->userIdString, "-42");
    EXPECT_TRUE(state.hotelTour->enabledAdsForLocationNames.At("hoteltour_migration_from_before_state_70"));
    auto& migrated = state.advertising->adStates;
    EXPECT_EQ(migrated.At(int(AdTypes::Televisor)).count, 0);
    EXPECT_EQ(migrated.At(int(AdTypes::Televisor)).timerStatus, AdTimerStatus::None);
    EXPECT_EQ(migrated.At(int(AdTypes::BankAds)).timerStatus, AdTimerStatus::Total);
    EXPECT_EQ(migrated.At(int(AdTypes::AdsOrder)).timerStatus, AdTimerStatus::None);
    EXPECT_FALSE(OffTimerDataUtils::IsActive(*migrated.At(int(AdTypes::AdsOrder)).timer));
}

TEST(StateMigrator, LeavesTheStateAloneWhenAStepFails) {
    LogRecorder log;
    // The first step works and turns the key into 60, then the second fails. Both are due for
    // version 60, so an unchanged state proves that the work of the first was dropped too.
    const StateMigrator::Step steps[] = {
        {68, [](PlayerState& state) { state.bonusHotelData->bonusHotelKey *= 15; }},
        {69, [](PlayerState& state) { state.progress->winCount = 1; }},   // it has none
    };
    PlayerState state = Old(60);
    EXPECT_FALSE(StateMigrator::Migrate(state, steps));
    EXPECT_TRUE(state == Old(60));
    EXPECT_EQ(log.errors, 1);
}

}
