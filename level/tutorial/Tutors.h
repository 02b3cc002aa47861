#pragma once
#include "core/SceneSingleton.h"
#include "engine/task/Task.h"
#include <memory>

namespace velmora {

class BoundedCamera;
class JournalWindow;
class LevelStarter;
class Lesson;
class ObjectivesController;
class ProgressControllerFacade;
class PlayButtonWidgetControllerProvider;
class ShowJournal;
class UpgradeAnimationManager;
class UpgradeShop;
class UpgradesController;
class WalletController;
class WindowManager;

/// Lessons about goals and upgrades. The lobby gives each before the level that names it.
class Tutors : public Object {
public:
    /// A level wants smiles for the first time.
    Task<> SmileGoalTutor();
    /// The first upgrade of a station, which the house pays if need be.
    Task<> SoapUpgradeTutor();
    /// An upgrade takes its time to arrive, and can be hurried.
    Task<> SandwicherTutor();

private:
    using LessonRef = std::shared_ptr<Lesson>;   // of the one that runs, for those who help it

    Task<> TeachSmiles();
    Task<> TeachSoap(std::string soap);
    Task<> TeachSandwiches(std::string station);
    Task<bool> OpenJournal(std::string upgrade);
    Task<> Buy(LessonRef lesson, std::string upgrade, std::string term);
    bool IsOnItsWay(const std::string& upgrade);
    Task<> HurryForNothing(LessonRef lesson, std::string station);
    Task<> LetUnpack(LessonRef lesson);
    Task<> CloseJournal(LessonRef lesson);
    Task<> PointAtPlay(LessonRef lesson, std::string term);
    Task<> StartLevel();

    ObjectivesController& objectives = Inject();
    ProgressControllerFacade& progress = Inject();
    UpgradeShop& shop = Inject();
    UpgradesController& upgrades = Inject();
    WalletController& wallet = Inject();
    WindowManager& windows = Inject();
    ShowJournal& journalInLobby = Inject();
    PlayButtonWidgetControllerProvider& playButton = Inject();
    SceneSingleton<BoundedCamera> camera;
    SceneSingleton<LevelStarter> starter;
    SceneSingleton<UpgradeAnimationManager> animations;
    Task<> smiles;
    bool areSmilesTaught = false;   // since the game has started
};

}
