/*
 * Starts the scripts of the island on the screen and, in the lobby, those of the main expedition.
 * Both load a list by name and call PlayNext: the island's looks again each quarter of a second
 * while nothing plays, the lobby's goes on until none is left.
 */
#include "expedition/scripts/ExpeditionTutorialController.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "expedition/scene/IslandScene.h"

namespace velmora {

static constexpr double lookEvery = 0.25;   // seconds

template struct Components<ExpeditionTutorialController, ExpeditionMainLobbyTutorial>;

void ExpeditionTutorialController::OnUpdate() {
    ExpeditionScriptPlayer::OnUpdate();
    const Ref<IslandScene> scene = stage.Scene();
    if (IsPlaying() || !scene || Clock::RealNow() < nextLook) return;
    nextLook = Clock::RealNow() + lookEvery;
    Load(scene->TheIsland().data.skinId);
    PlayNext();
}

bool ExpeditionMainLobbyTutorial::IsWanted() {
    Load(expeditions.main.SkinId() + "Lobby");
    return IsAnyLeft();
}

Task<> ExpeditionMainLobbyTutorial::Play() {
    Load(expeditions.main.SkinId() + "Lobby");
    while (PlayNext()) {
        co_await Until([this] { return !IsPlaying(); });
        // A script that was cut off ends the whole run, so the next one isn't started.
        if (WasCutOff()) co_return;
    }
}

}
