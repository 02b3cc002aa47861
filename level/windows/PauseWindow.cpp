#include "level/windows/PauseWindow.h"
#include "core/Installer.h"
#include "core/time/PauseController.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "level/session/LevelController.h"
#include "state/progress/IProgressControllerFacade.h"
#include "ui/lobby/GameController.h"
#include "ui/windows/BackButtonController.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<PauseWindow> pauseWindow(WindowType::PauseWindow);
namespace {

/// In a level the back key lets it rest.
class GameHandler : public BackButtonHandler {
    std::function<void()> GetCommand() override {
        if (!LevelController::IsPlayingToGame() || pause.IsPaused()) return {};
        return [this] { windows.ShowWindow(WindowType::PauseWindow); };
    }
    PauseController& pause = Inject();
    WindowManager& windows = Inject();
};

}

static const Installer installer("GameHandler", [](Container& c) { c.Single<GameHandler>().As<BackButtonHandler>(); });
static const WindowClass<LevelExitWindow> levelExit(WindowType::LevelExitWindow);

void PauseWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(title, hardLevel, continueButton, quitButton));
}

void PauseWindow::OnEnable() {
    Listen<&PauseWindow::Continue>(continueButton->OnClick);
    Listen<&PauseWindow::Quit>(quitButton->OnClick);
    const bool isPlaying = LevelController::IsPlayingToGame();
    title->SetTerm(isPlaying ? "Windows/Play/Title" : "Windows/Pause/Title",
                   {{"LEVEL", progress.CurrentProgress().CurrentLevelId().level + 1}});
    const LevelInfo* played = isPlaying && level ? level->FindActualLevelInfo() : nullptr;
    hardLevel->SetActive(played && played->IsHard);
    quitButton->SetActive(isPlaying && !pause.Autopause);
    quitClicked = false;
    Listen<Window_Disappear, &PauseWindow::ReleaseQuit>();
}

void PauseWindow::OnDisable() { pause.Autopause = false; }

void PauseWindow::Quit() {
    if (std::exchange(quitClicked, true)) return;
    if (LevelController::IsPlayingToGame()) windows.ShowWindow<LevelExitWindow>("pause");
}

void LevelExitWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(exitButton, stayButton));
}

void LevelExitWindow::OnEnable() {
    quitOnce = false;
    Listen<&LevelExitWindow::ReturnToMenu>(exitButton->OnClick);
    Listen<&LevelExitWindow::Stay>(stayButton->OnClick);
}

void LevelExitWindow::ReturnToMenu() {
    if (std::exchange(quitOnce, true)) return;
    if (level) level->ForceEndGame();
    windows.HideAllWindows();
    Hide();   // also when it is still appearing
    if (game) game->StartMenu();
}

}
