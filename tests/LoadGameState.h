#pragma once
#include "engine/Loop.h"
#include "engine/object/Container.h"
#include "engine/task/Background.h"
#include "state/GameState.h"

namespace velmora {

/// What the start of the game does until the player's state is there.
inline void LoadGameState(Container& game) {
    GameState::TryCreate();
    while (!game.Get<GameState>().ControllersPostLoaded()) {
        Background::WaitForAll();
        Loop::Frame(1 / 60.0);
        game.Get<GameState>().Update();
    }
}

}
