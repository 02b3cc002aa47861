#pragma once
#include "core/SceneSingleton.h"
#include "engine/task/Task.h"
#include <memory>

namespace velmora {

class BoundedCamera;
class JournalWindow;
class LevelStarter;
class Lesson;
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
    Tutors();
    ~Tutors() override;
    /// A level wants smiles for the first time.
    Task<> SmileGoalTutor();
    /// The first upgrade of a station, which the house pays if need be.
    Task<> SoapUpgradeTutor();
    /// An upgrade takes its time to arrive, and can be hurried.
    Task<> SandwicherTutor();

private:
    Task<> TeachSmiles();
    Task<> TeachSoap(std::string soap);
    Task<> TeachSandwiches(std::string station);
    Task<bool> OpenJournal(std::string upgrade);
    Task<> Buy(std::string upgrade, std::string term);
    bool IsOnItsWay(const std::string& upgrade);
    Task<> HurryForNothing(std::string station);
    Task<> LetUnpack();
    Task<> CloseJournal();
    Task<> PointAtPlay(std::string term);
    Task<> StartLevel();

    UpgradeShop& shop = Inject();
    UpgradesController& upgrades = Inject();
    WalletController& wallet = Inject();
    WindowManager& windows = Inject();
    ShowJournal& journalInLobby = Inject();
    PlayButtonWidgetControllerProvider& playButton = Inject();
    SceneSingleton<BoundedCamera> camera;
    SceneSingleton<LevelStarter> starter;
    SceneSingleton<UpgradeAnimationManager> animations;
    std::unique_ptr<Lesson> lesson;   // the one that is given
    Task<> smiles;
};

}
