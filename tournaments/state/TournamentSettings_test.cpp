/*
 * Starts a game on given remote settings and checks what the tournament services make of them:
 * which modes run, which test group applies and what a reward list turns into. What the game saves
 * goes to a temporary folder, so a second start within a test finds what the first has left. One
 * test also writes into the game's state directly and fires the event to which the service
 * listens.
 */
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/FeatureEvents.h"
#include "engine/LogRecorder.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "messages/PlayerState.h"
#include "messages/ProfileTournament.h"
#include "messages/TournamentAbTestState.h"
#include "messages/tournament-grpc-model/commons.h"
#include "tests/OneStart.h"
#include "tournaments/state/TournamentRewardsMapping.h"
#include "tournaments/state/TournamentsAbTestService.h"
#include "tournaments/state/TournamentsRemoteSettingsProvider.h"
#include <gtest/gtest.h>

namespace velmora {

struct TournamentSettingsTest : testing::Test {
    TournamentSettingsTest() { Folders::SetPersistent(folder / ""); }
    TemporaryFolder folder;
    LogRecorder log;
};

TEST_F(TournamentSettingsTest, SwitchOffWhatTheyDoNotName) {
    // A document that can be read switches off each mode it leaves out, and without Enabled all of
    // them. One that cannot be read logs one error and leaves all four on.
    struct {
        std::string said, on;
        int errors;
    } cases[] = {{"", "Tournaments TopGrade SkyVoyage GrandPrix ", 0},
                 {R"({"Enabled": true, "TournamentEnabled": true, "SkyVoyageEnabled": true})", "Tournaments SkyVoyage ", 0},
                 {R"({"TournamentEnabled": true})", "", 0},
                 {R"({"TournamentEnabled")", "Tournaments TopGrade SkyVoyage GrandPrix ", 1}};
    for (const auto& [said, on, errors] : cases) {
        // The recorder serves all cases, so each starts from zero.
        log.errors = 0;
        OneStart game({{"Tournaments", said}});
        std::string found;
        for (const TournamentMode* mode : TournamentMode::All())
            if (game.Get<TournamentsRemoteSettingsProvider>().IsOn(*mode)) found += std::string(mode->feature) + " ";
        EXPECT_EQ(found, on) << said;
        EXPECT_EQ(log.errors, errors) << log.faults;
    }
}

TEST_F(TournamentSettingsTest, ChangeTheTestGroupOnlyBetweenTournaments) {
    {
        OneStart game({{"TournamentAbTestRemoteData", R"({"AbTestGroup": "A"})"}});
        TournamentsAbTestService& test = game.Get<TournamentsAbTestService>();
        EXPECT_EQ(test.CurrentAbTestGroup(), "A");
        test.RegisterTournamentAbTestGroup("first");
        TournamentState& state = game.Get<IStateProvider>().State().tournamentProfile.OrNew().localState.OrNew();
        state.activeTournaments.Add().id.OrNew().value = "first";
        // With points in a running tournament the group may not change, so B has to wait in the
        // second start.
        state.profile.OrNew().currentScore = 10;
    }
    OneStart game({{"TournamentAbTestRemoteData", R"({"AbTestGroup": "B"})"}});
    TournamentsAbTestService& test = game.Get<TournamentsAbTestService>();
    EXPECT_EQ(test.CurrentAbTestGroup(), "A");
    // The 10 points are still in the profile, but without a running tournament they hold nothing
    // back any more.
    game.Get<IStateProvider>().State().tournamentProfile->localState->activeTournaments.clear();
    EventManager::Fire(TournamentDataUpdated());
    EXPECT_EQ(test.CurrentAbTestGroup(), "B");
    // Already on record with A, so registering it under B changes nothing.
    test.RegisterTournamentAbTestGroup("first");
    EXPECT_EQ(test.GetTournamentAbTestGroup("first"), "A");
    EXPECT_EQ(test.GetTournamentAbTestGroup("never played"), "baseline");
}

TEST_F(TournamentSettingsTest, SayWhatThePrizesOfTheServerAre) {
    OneStart game;
    RewardList prize;
    const auto add = [&](std::string id, int amount, bool isTaken = false) {
        tournaments::Reward& reward = prize.rewards.Add();
        reward.id.OrNew().value = std::move(id);
        reward.rewardNum = amount;
        reward.activated = isTaken;
        // The taken reward comes last and has another set id, so the check of CashId shows that it
        // is left out.
        reward.rewardSetId.OrNew().value = isTaken ? "taken" : "set";
    };
    add("rwd_single_Coin", 250);
    add("rwd_single_Coin", 50);
    add("PetCat", 3);   // no record of its own: the last one counts
    add("PetCat", 1);
    add("rwd_single_Crystal", 5, true);
    const CashData reward = game.Get<TournamentRewardsMapping>().ConvertRewards(prize);
    // 250 + 50 coins are added up, while for PetCat the last amount, 1, replaces the 3.
    EXPECT_EQ(reward.GetCoins(), 300);
    EXPECT_EQ(reward.GetItemAmount("PetCat"), 1);
    EXPECT_EQ(reward.ItemsCount(), 2);
    EXPECT_EQ(reward.CashId, "set");
}

}
