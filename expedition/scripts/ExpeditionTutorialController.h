#pragma once
#include "expedition/scripts/ExpeditionScripts.h"

namespace velmora {

/// Plays the scripts of the island that is on the screen.
class ExpeditionTutorialController : public ExpeditionScriptPlayer {
    void OnUpdate() override;
    double nextLook = 0;
    IslandStage& stage = Inject();
};

/// Plays what belongs to the main expedition in the hotel's lobby, before one goes there: assets/islands/scripts/SKINLobby.json.
class ExpeditionMainLobbyTutorial : public ExpeditionScriptPlayer {
public:
    /// Until the last that may come now has ended.
    Task<> Play();
    bool IsWanted();

private:
    Expeditions& expeditions = Inject();
};

}
