#include "level/windows/PlayWindow.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "level/boosters/BoosterButton.h"
#include "level/goals/ObjectivesController.h"
#include "level/windows/ObjectivesWidgetView.h"
#include "state/configs/LocksController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/wallet/BoostersController.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<PlayWindow> playWindow(WindowType::PlayWindow);
static const Installer installer("PlayWindowInstaller",
                                 [](Container& c) { c.Single<PlayWindowUnlockController>().As<ILevelStartQuestion>(); });

void PlayWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(softHeader, hardHeader, softHeaderText, hardHeaderText, objectivesWidget, boosterButtons, playButton));
}

void PlayWindow::OnEnable() {
    Listen<&PlayWindow::Play>(playButton->OnClick);
    playButton->SetInteractable(true);
    const LevelId level = progress.CurrentProgress().CurrentLevelId();
    HotelLocationInfosFacade& locations = Inject();
    const LevelInfo* info = locations.LocationInfosProvider().FindAppropriateLevelInfo(level);
    const bool isHard = info && info->IsHard;
    softHeader->SetActive(!isHard);
    hardHeader->SetActive(isHard);
    (isHard ? hardHeaderText : softHeaderText)->SetTerm("Windows/Play/Title", {{"LEVEL", level.level + 1}});
    objectivesWidget->UpdateView(false);
}

void PlayWindow::Play() {
    if (std::exchange(playButtonClicked, true)) return;
    playButton->SetInteractable(false);
    boosters.PreserveActiveAutoBoosters();
    ForceHide();
}

/// What was chosen counts for this level only if it is played.
void PlayWindow::OnDisable() {
    if (!playButtonClicked) boosters.DeactivateAllBoosters();
}

bool PlayWindowUnlockController::IsLocked() const { return locks.IsLocked("PlayWindow"); }

Task<bool> PlayWindowUnlockController::Ask() {
    if (IsLocked()) co_return true;
    objectives.Reload(true);
    Ref<PlayWindow> shown;
    Task<> window = windows.ShowWindowCoroutine<PlayWindow>("lobby");
    while (!window.IsDone()) {
        if (Ref<PlayWindow> current = windows.CurrentWindow<PlayWindow>()) shown = current;
        co_await NextFrame();
    }
    co_return shown && shown->WasPlayPressed();
}

}
