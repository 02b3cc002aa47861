#pragma once
#include "core/SceneSingleton.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class FtueService;
class IProgressControllerFacade;
class LevelStarter;
class LivesController;
class ObjectivesController;
class ObjectivesWidgetView;
class RecommendationController;
class Text;

/// The last window of a lost level: once more, or back to the lobby.
class RetryLevelWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void SetInteractable(bool is);
    void ShowAdvice();
    void Restart();
    void GoToJournal();

    Ref<Text> headerText, recommendationNotificationText;
    Ref<ObjectivesWidgetView> objectivesWidget;
    Ref<Button> restartLevelButton, goToJournalButton;
    IProgressControllerFacade& progress = Inject();
    RecommendationController& recommendations = Inject();
    FtueService& ftue = Inject();
    ObjectivesController& objectives = Inject();
    LivesController& lives = Inject();
    SceneSingleton<LevelStarter> starter;
};

}
