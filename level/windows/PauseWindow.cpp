/*
 * Lets a running level rest and leads the player out of it. GameHandler opens the pause window on
 * the back key, Quit goes on to the exit question or, before play has begun, straight to the menu,
 * and LevelExitWindow ends the level. Quit does not hide the pause window when it asks, so
 * quitClicked locks its button until some window disappears.
 */
#include "level/windows/PauseWindow.h"
#include "core/Installer.h"
#include "core/debug/CheaterInfoProvider.h"
#include "core/device/DeviceInfo.h"
#include "core/events/LevelEvents.h"
#include "core/settings/SettingsController.h"
#include "core/time/PauseController.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "level/session/LevelController.h"
#include "level/windows/DontGiveUpWindow.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "ui/lobby/GameController.h"
#include "ui/windows/BackButtonController.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<PauseWindow> pauseWindow;
namespace {

/// In a level the back key lets it rest.
class GameHandler : public BackButtonHandler {
public:
    GameHandler() : BackButtonHandler(BackKeyTurn::Level) {}

private:
    std::function<void()> GetCommand() override {
        // An empty function means there is nothing for the back key to do here, so a level already
        // at rest is not paused again.
        if (!LevelController::IsPlayingToGame() || pause.IsPaused()) return {};
        return [this] { windows.ShowWindow(windowType<PauseWindow>); };
    }
    PauseController& pause = Inject();
    WindowManager& windows = Inject();
};

}

static const Installer gameHandlerInstaller("GameHandler", [](Container& c) { c.Single<GameHandler>().As<BackButtonHandler>(); });
static const WindowClass<LevelExitWindow> levelExit;

void PauseWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(title, onlyHardObjects, onlySuperHardObjects, continueButton, quitButton, developerTools, cheatEnabler));
}

void PauseWindow::OnEnable() {
    Listen<&PauseWindow::Continue>(continueButton->OnClick);
    Listen<&PauseWindow::Quit>(quitButton->OnClick);
    // Any window that goes frees the button, so after Stay the player can quit again.
    Listen<Window_Disappear, &PauseWindow::ReleaseQuit>();
    Listen<DontGiveUpWindow_LoseConfirmedEvent, &PauseWindow::OpenExit>();
    quitClicked = false;
    const bool isPlaying = LevelController::IsPlayingToGame();
    title->SetTerm(isPlaying ? "Windows/Play/Title" : "Windows/Pause/Title",
                   {{"LEVEL", progress.CurrentProgress().CurrentLevelId().level + 1}});
    // Quitting needs a level that plays or is just beginning, and a pause the player asked for;
    // Autopause hides the button.
    quitButton->SetActive((isPlaying || (level && level->IsBeginning())) && !pause.Autopause);
    ShowDifficulty(isPlaying);
    developerTools->SetActive(CheaterInfoProvider::IsPossibleInBuild());
    cheatEnabler->SetInteractable(true);
    cheatEnabler->SetOn(settings.Cheats() && cheaters.IsCheater());
    Listen<&PauseWindow::SwitchCheats>(cheatEnabler->OnChange);
}

void PauseWindow::ShowDifficulty(bool isPlaying) {
    const LevelInfo* played = isPlaying && level ? level->FindActualLevelInfo() : nullptr;
    const bool isHard = played && played->IsLinear() && played->IsHard;
    const bool isSuperHard = superHardLevelController.IsSuperHardLevelInfo(played);
    // Purple wins over orange when a level is both, but the onlyHardObjects are switched on as
    // well, for isHard does not rule out isSuperHard.
    title->node->box.skin = isSuperHard ? "purple" : isHard ? "orange" : "blue";
    for (const Ref<Node>& each : onlySuperHardObjects) each->SetActive(isSuperHard);
    for (const Ref<Node>& each : onlyHardObjects) each->SetActive(isHard);
}

// Without this the next pause the player opens himself would lack the quit button.
void PauseWindow::OnDisable() { pause.Autopause = false; }

void PauseWindow::Quit() {
    if (std::exchange(quitClicked, true)) return;
    // If the manager shows its window, the exit question waits for
    // DontGiveUpWindow_LoseConfirmedEvent; if not, it comes at once.
    if (LevelController::IsPlayingToGame()) return dontGiveUpWindowsManager.ShowWindow() ? void() : OpenExit();
    if (!level || !level->IsBeginning()) return;
    Hide();   // nothing is lost yet
    if (game) game->StartMenu();
}

void PauseWindow::OpenExit() { windows.ShowWindow<LevelExitWindow>("pause"); }

void PauseWindow::SwitchCheats(bool on) {
    Log::Info("Device ID: {0}", DeviceId());
    if (on) Run(AskForCheats());
    else settings.SetCheats(false);
}

/// Only who is a developer or tester gets his tools.
Task<> PauseWindow::AskForCheats() {
    // Locked until the answer is here, so that a second tap cannot start another request. A
    // refusal puts the toggle back to off and saves cheats as off.
    cheatEnabler->SetInteractable(false);
    const bool isCheater = co_await cheaters.IsCheaterAsync();
    Log::Info("IsCheaterAsync: {0}", isCheater);
    settings.SetCheats(isCheater);
    cheatEnabler->SetOn(isCheater);
    cheatEnabler->SetInteractable(true);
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
    // Further clicks while the window goes must not end the level or start the menu again.
    if (std::exchange(quitOnce, true)) return;
    // The level ends before StartMenu takes the game out of it. Either singleton may be absent, so
    // both are tested.
    if (level) level->ForceEndGame();
    windows.HideAllWindows();
    Hide();   // also when it is still appearing
    if (game) game->StartMenu();
}

}
