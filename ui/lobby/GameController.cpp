/*
 * Switches a hotel scene between its lobby and its level. StartLevel hides the lobby, prepares the
 * level and starts it; StartMenu resets the level and brings the lobby back, unless the menu is
 * still locked and a level can start at once. The levelStarted flag guards against a second start
 * and is what IsPlayingToGame reports. Lobby, stage and camera are optional, while a level can't
 * start without its session.
 */
#include "ui/lobby/GameController.h"
#include "core/EventManager.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/LevelEvents.h"
#include "core/sound/Sound.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "state/configs/LocksController.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/lobby/IAutoUnlocks.h"
#include "ui/lobby/ILevelSession.h"
#include "ui/lobby/IStageUI.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/scenes/SceneStateProvider.h"

namespace velmora {

template struct Components<GameController>;

void GameController::Describe(Fields& f) { f(FIELDS(lobbyAudioEvent, levelAudioEvent)); }

void GameController::OnCreate() {
    CommonStarter::OnCreate();
    node->Parent()->SetIndex(0);   // the hotel lies behind all that the lobby and the level show
    // Stays off until StartMenu shows it, so a level that starts at once is not preceded by the
    // lobby.
    if (lobby) lobby->SetActive(false);
    analytics.PolicySignedEvent();   // nobody comes here who has not agreed
}

bool GameController::IsPlayingToGame() {
    SceneSingleton<GameController> game;
    return game && game->LevelStarted();
}

void GameController::StartLevel(bool instant, bool isRetryLevel) {
    if (levelStarted) return;
    if (!level) return Log::Warning("The level can't start: this hotel's scene has nothing that plays it");
    // Comes before any change of state, so a scene without a known hotel leaves the lobby as it
    // was.
    if (!SetCurrentLocation()) return;
    // Set before the preparation, so that anyone who asks meanwhile learns that a level has begun.
    levelStarted = true;
    progress.CurrentProgress().LevelJustCompleted().Set(false);
    upgrades.PushAutoUnlocks();
    if (lobby) lobby->Hide(instant);
    if (stage) stage->Show();
    try {
        level->Prepare(isRetryLevel);
    } catch (const std::exception&) {
        // Clears levelStarted, or else the guard at the top would refuse later attempts. The lobby
        // returns before the error goes on to the caller.
        ResetLevel();
        if (stage) stage->Hide();
        if (lobby) lobby->Show();
        throw;
    }
    if (camera) camera->AutoZoom(camera->HotelBoundsSampled(), instant ? 0 : 1, false);
    Sound::PlayMusic(levelAudioEvent);
    superHardLevel.OnLevelPrepare(isRetryLevel);
    level->StartScene();
    EventManager::Fire(Level_Prepare{.IsRetryLevel = isRetryLevel});
}

/// The hotel whose scene stands is the one that is played.
bool GameController::SetCurrentLocation() {
    std::string scene = sceneStates.GetLoadedHotelScene();
    LocationInfoRef location = sceneStates.GetHotelOf(scene);
    if (location) progress.CurrentProgress().SetCurrentLocation(*location);
    else Log::Error("The level can't start: no hotel is known for the scene \"{0}\"", scene);
    return bool(location);
}

void GameController::StartMenu(bool instantLobbyZoom) {
    progress.CurrentProgress().LevelJustCompleted().Unlocks = false;
    // Has to precede the StartLevel below, which does nothing while the flag is still set.
    ResetLevel();
    if (locks.IsLocked("MainMenu")) {
        Log::Guarded([&] { StartLevel(); });
        // When the preparation failed or StartLevel gave up early, the flag is false and the lobby
        // opens despite the lock.
        if (levelStarted) return;
    }
    if (camera) camera->AutoZoom(camera->LobbyBoundsSampled(), instantLobbyZoom ? 0 : 0.5f, true);
    EventManager::Fire(Level_Out());
    superHardLevel.OnLevelOut();
    if (stage) stage->Hide();
    if (lobby) lobby->Show();
    PlayLobbyMusic();
}

void GameController::PlayLobbyMusic() {
    // A lobby without music of its own reports Unknown, and the hotel's is played.
    const bool hasOwn = lobby && lobby->Music() != AudioEvent::Unknown;
    Sound::PlayMusic(hasOwn ? lobby->Music() : lobbyAudioEvent);
}

void GameController::ResetLevel() {
    // Cleared before the event goes out, so its listeners no longer see a running level.
    levelStarted = false;
    if (level) level->Reset();
    EventManager::Fire(Level_Reset());
}

}
