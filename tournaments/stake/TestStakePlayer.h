/*
 * Prepares stake tournaments for tests, either by asking a server or by writing a round straight
 * into the save. StakePlayer goes the whole way with refreshes and level events, while
 * BeginTestStake does without the server and sets the model's count and step itself. StakeTest
 * moves the shared clock into a round and puts it back afterwards, so a player has to be made
 * while the fixture lives.
 */
#pragma once
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/EventManager.h"
#include "core/events/FeatureEvents.h"
#include "core/events/LevelEvents.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/time/Clock.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "hotels/special/TournamentsBonusHotelRewardsController.h"
#include "people/profile/ProfileController.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/OnlinePlayer.h"
#include "tests/StartedGame.h"
#include "tournaments/stake/StakeTournament.h"
#include "tournaments/state/TestTournament.h"
#include "tournaments/state/TournamentController.h"
#include <gtest/gtest.h>

namespace velmora {

/// In the last hotel, on the game's own server.
template <class Model> struct StakePlayer : OnlinePlayer {
    // The members below are initialised before this body runs, so stake and tournaments can be
    // used in it. The needed level is read from the round at second 0 in the Iron league, and the
    // second Ask comes after it is set, so that the last refresh is made by a player of that
    // level.
    explicit StakePlayer(const std::string& saves) : OnlinePlayer(saves) {
        game->Get<ProfileController>().SetUserName("Ada", false);
        for (int i = 0; i < 10; ++i) game->Get<DependenciesOfOptionalFeatures>().Prepare(), Frame();
        Ask();
        const auto first = TournamentRound::At(stake.kind.mode, 0).Rules(League::Iron)->minUserLevel;
        game->Get<ProgressControllerFacade>()["Core"]->BonusSetLevel({first->region, first->location, first->level});
        Ask();
    }
    void Ask() {
        // A failed refresh is recorded without ending the test. The 60 frames let work that the
        // answer has started go on.
        EXPECT_TRUE(Wait(tournaments.Refresh()));
        for (int frame = 0; frame < 60; ++frame) Frame();
    }
    void Begin(const LevelInfo& level = {}) { EventManager::Fire(Level_Started{.LevelInfo = level}); }
    void End(bool isWon) {
        EventManager::Fire(Level_End{.Win = isWon});
        EventManager::Fire(Level_Out());
        for (int frame = 0; frame < 60; ++frame) Frame();
    }

    TournamentController& tournaments = game->Get<TournamentController>();
    Model& stake = game->Get<Model>();
};

/// An hour after a round has begun.
template <const TournamentMode& mode> struct StakeTest : testing::Test {
    StakeTest() { SetDate(begin + 3600); }
    ~StakeTest() override { Clock::SetUtcNow(before); }
    static void SetDate(std::int64_t seconds) { Clock::SetUtcNow(DateTime::FromUnixSeconds(seconds)); }

    // Read before the constructor body moves the clock, so that the destructor can restore the
    // former time.
    const DateTime before = Clock::UtcNow();
    const std::int64_t begin = TournamentRound::At(mode, 1767571200).begin;
    TemporaryFolder saves;
};

/// The lobby with all that a collecting tournament needs.
struct StakeInLobby : StartedGame {
    StakeInLobby() {
        for (int i = 0; i < 10; ++i) game.Get<DependenciesOfOptionalFeatures>().Prepare(), Frames(0.05);
        game.Get<HotelMapsSaveProvider>().SetFeatureTutorShown();   // he is in a new hotel
    }
};

/// Puts such a round into the save of a player who has had his lessons.
template <class Model> Model& BeginTestStake(TournamentStatus status, int count, int step, bool isQualified = true) {
    Model& stake = Inject();
    BeginTestTournament(stake.kind.mode, status, isQualified);
    EventManager::Fire(TournamentDataUpdated());
    stake.DebugSetCount(count);
    stake.DebugSetCurrentMultiplayerIndex(step);
    const auto seen = {StakeScene::StartCutScene, StakeScene::Qualification, StakeScene::LeaderboardTutor, StakeScene::MultiplierTutor};
    // SetShown takes the active tournament, so these marks come after the round has been put into
    // the save.
    for (const StakeScene scene : seen) stake.SetShown(scene, stake.ActiveTournament());
    stake.SetTaught(stake.kind.shortLessonName);
    TournamentsBonusHotelRewardsController& hotelKeys = Inject();
    hotelKeys.SetTutorCompleted();
    return stake;
}

}
