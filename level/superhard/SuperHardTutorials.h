#pragma once
#include "core/SceneSingleton.h"
#include "level/tutorial/LevelTutorialController.h"
#include "meta/lessons/PlayWindowExternalTutorial.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

class LevelStarter;
class PlayButtonWidgetControllerProvider;
class RoomGhost;
class SuperHardLevelController;
class SuperHardLevelSaveProvider;
struct Game_RoomGhostSpawned;

/// Before the first super-hard level the hostess points at the lobby's play button.
class SuperHardLevelLobbyTutorialActivity : public LobbyStep {
public:
    bool IsWanted() const override;
    Task<> Show() override;

private:
    Task<> Teach();

    SuperHardLevelController& superHardLevelController = Inject();
    SuperHardLevelSaveProvider& saveProvider = Inject();
    PlayButtonWidgetControllerProvider& playButton = Inject();
    SceneSingleton<LevelStarter> starter;
};

/// Then at the button that dares it.
class SuperHardLevelPlayWindowTutorial : public PlayWindowExternalTutorialBase {
public:
    bool CheckCanBeShowed() override;
    Task<> Play() override;

private:
    SuperHardLevelController& superHardLevelController = Inject();
    SuperHardLevelSaveProvider& saveProvider = Inject();
};

/// And when the first ghost comes, she shows it, its room and who banishes it.
class SuperHardLevelHotelTutorial : public Object {
public:
    SuperHardLevelHotelTutorial();

private:
    void OnGhostSpawned(const Game_RoomGhostSpawned& e);
    void OnLevelEnd() { running.Stop(); }
    Task<> Teach(Ref<RoomGhost> ghost);

    SuperHardLevelController& superHardLevelController = Inject();
    SuperHardLevelSaveProvider& saveProvider = Inject();
    LevelTutorialController& levelTutorials = Inject();
    Task<> running;
};

}
