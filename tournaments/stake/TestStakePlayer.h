#pragma once
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "people/profile/ProfileController.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/IProgressControllerFacade.h"
#include "tests/OnlinePlayer.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentRounds.h"

namespace velmora {

/// In the last hotel, on the game's own server.
template <class Model> struct StakePlayer : OnlinePlayer {
    explicit StakePlayer(const std::string& saves) : OnlinePlayer(saves) {
        game->Get<ProfileController>().SetUserName("Ada", false);
        for (int i = 0; i < 10; ++i) game->Get<DependenciesOfOptionalFeatures>().Prepare(), Frame();
        Ask();
        const auto first = TournamentRound::At(stake.kind.mode, 0).Rules(League::Iron)->minUserLevel;
        game->Get<IProgressControllerFacade>()["Core"]->BonusSetLevel({first->region, first->location, first->level});
        Ask();
    }
    void Ask() {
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

}
