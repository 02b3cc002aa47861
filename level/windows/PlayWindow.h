#pragma once
#include "ui/lobby/LevelStarter.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class AdsController;
class BoosterButton;
class BoosterShopEnabledDataProvider;
class BoostersController;
class EarlyLevelCompletionFacade;
class FtueService;
class HotelLocationInfosFacade;
class LocksController;
class ObjectivesController;
class PlayWindowObjectivesWidget;
class ProgressControllerFacade;
class RecommendationController;
class SuperHardLevelController;
class Text;
class UpgradeShop;
class UpgradesController;
struct LevelInfo;

/// Shows the next level and what it wants. The level starts with its button.
class PlayWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;
    bool WasPlayPressed() const { return playButtonClicked; }

protected:
    void OnEnable() override;

private:
    void ShowDifficulty(const LevelInfo& level);
    void ShowAdvice();
    void OpenJournal();
    std::string UpgradeToHurry();
    void HurryDelivery();
    void Play();
    void OpenBoosterShop();
    void AskToDecline();

    Ref<Node> softHeader, hardHeader, superHardHeader, softObjectiveRibbon, hardObjectiveRibbon, superHardObjectiveRibbon;
    Ref<Node> superHardButtonsRoot;
    Ref<Text> softHeaderText, hardHeaderText;
    std::string softPlayButtonSprite = "green", hardPlayButtonSprite = "orange";   // skins
    Ref<PlayWindowObjectivesWidget> objectivesWidget;
    std::vector<Ref<BoosterButton>> boosterButtons;
    Ref<BoosterButton> overtimeButton;      // at a race it stands in place of the last one
    Ref<Node> noEarlyCompletionIndicator;   // here levels end early, but this one does not
    Ref<Button> playButton, superHardPlayButton, superHardCancelButton, goToJournalButton, speedUpRecommendationButton;
    bool playButtonClicked = false;
    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& locations = Inject();
    ObjectivesController& objectives = Inject();
    BoostersController& boosters = Inject();
    EarlyLevelCompletionFacade& earlyLevelCompletion = Inject();
    RecommendationController& recommendations = Inject();
    UpgradeShop& upgrades = Inject();
    UpgradesController& delivery = Inject();
    AdsController& ads = Inject();
    FtueService& ftue = Inject();
    BoosterShopEnabledDataProvider& boosterShop = Inject();
    SuperHardLevelController& superHardLevelController = Inject();
    WindowManager& windows = Inject();
};

/// There is no further level yet.
class LastLevelWindow : public WindowController {};

/// Until the window is open to the player, Play starts the level at once.
class PlayWindowUnlockController : public Object, public ILevelStartQuestion {
public:
    bool IsLocked() const;
    Task<bool> Ask() override;

private:
    ProgressControllerFacade& progress = Inject();
    Lazy<HotelLocationInfosFacade> locations = Inject();
    Lazy<BoostersController> boosters = Inject();
    LocksController& locks = Inject();
    FtueService& ftue = Inject();
    WindowManager& windows = Inject();
};

}
