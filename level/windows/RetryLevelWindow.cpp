#include "level/windows/RetryLevelWindow.h"
#include "engine/Random.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "level/upgrades/JournalWindow.h"
#include "level/upgrades/ShowJournal.h"
#include "level/windows/ObjectivesWidgetView.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/wallet/LivesController.h"
#include "ui/lobby/AdditionalWindow.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<RetryLevelWindow> retryLevel(WindowType::RetryLevelWindow);

static constexpr int advices = 4;   // "LoseWindow/Lose/ReplAdvice/1" and on

void RetryLevelWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(headerText, recommendationNotificationText, objectivesWidget, restartLevelButton, goToJournalButton));
}

void RetryLevelWindow::OnEnable() {
    Listen<&RetryLevelWindow::Restart>(restartLevelButton->OnClick);
    Listen<&RetryLevelWindow::GoToJournal>(goToJournalButton->OnClick);
    headerText->SetTerm("Windows/RedesignUX/WinLvL/Title/Text1", {{"LEVEL", progress.CurrentProgress().CurrentLevelId().level + 1}});
    objectivesWidget->UpdateView(true);
    recommendationNotificationText->SetTerm(Format("LoseWindow/Lose/ReplAdvice/{0}", Random::Shared().Int(1, advices + 1)));
    restartLevelButton->SetInteractable(true);
}

void RetryLevelWindow::Restart() {
    if (!starter) return;
    if (lives.Lives() < 1) {
        WindowManager& windows = Inject();
        return windows.ShowWindow<AdditionalWindow>("lose_window");
    }
    restartLevelButton->SetInteractable(false);
    ForceHide();
    starter->RetryLevel();
}

/// It need not open once more in the lobby.
void RetryLevelWindow::GoToJournal() {
    ShowJournal& inLobby = Inject();
    WindowManager& windows = Inject();
    inLobby.Cancel();
    windows.ShowWindow<JournalWindow>("lose_window", std::string());
    ForceHide();
}

}
