#pragma once
#include "core/SceneSingleton.h"
#include "core/sound/AudioEvent.h"
#include "ui/scenes/CommonStarter.h"
#include "ui/scenes/ILobbyStarter.h"

namespace velmora {

class AnalyticsController;
class BoundedCamera;
class IAutoUnlocks;
class ILevelSession;
class IStageUI;
class LocksController;
class MainMenuController;
class ProgressControllerFacade;
class SceneStateProvider;
class SuperHardLevelController;

/// Leads from the lobby into the level and back. Each hotel's scene has one.
class GameController : public CommonStarter, public ILobbyStarter {
public:
    void Describe(Fields& f) override;

    /// Nothing happens while one is played. When none can be, the log says why and the lobby stays.
    void StartLevel(bool instant = false, bool isRetryLevel = false);
    /// Ends the level, if there is one, and shows the lobby.
    void StartMenu(bool instantLobbyZoom = false) override;
    void ResetLevel();

    bool LevelStarted() const { return levelStarted; }
    static bool IsPlayingToGame();
    void PlayLobbyMusic();

protected:
    void OnCreate() override;

private:
    bool SetCurrentLocation();

    AnalyticsController& analytics = Inject();
    SceneStateProvider& sceneStates = Inject();
    LocksController& locks = Inject();
    ProgressControllerFacade& progress = Inject();
    IAutoUnlocks& upgrades = Inject();
    SuperHardLevelController& superHardLevel = Inject();
    SceneSingleton<MainMenuController> lobby;
    SceneSingleton<ILevelSession> level;
    SceneSingleton<IStageUI> stage;
    SceneSingleton<BoundedCamera> camera;

    AudioEvent lobbyAudioEvent = AudioEvent::Music_Menu;
    AudioEvent levelAudioEvent = AudioEvent::Music_Regrata;
    bool levelStarted = false;
};

}
