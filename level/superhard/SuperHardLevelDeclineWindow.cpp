/*
 * Lets the player keep or give up the super-hard level he stands on; staying only hides the
 * window, while declining marks the level as skipped and refreshes the lobby.
 */
#include "level/superhard/SuperHardLevelDeclineWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "state/progress/SuperHardLevelController.h"
#include "ui/lobby/PlayButtonWidget.h"
#include "ui/lobby/PlayButtonWidgetControllerProvider.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<SuperHardLevelDeclineWindow> window;

void SuperHardLevelDeclineWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(stayButton, declineButton));
}

void SuperHardLevelDeclineWindow::OnEnable() {
    Listen<&SuperHardLevelDeclineWindow::Stay>(stayButton->OnClick);
    Listen<&SuperHardLevelDeclineWindow::Decline>(declineButton->OnClick);
}

void SuperHardLevelDeclineWindow::Decline() {
    superHardLevelController.SkipCurrentSuperHardLevel();
    // The level is skipped before the button is redrawn, so that its number shows the usual level.
    // There may be no button, hence the check.
    windows.HideAllWindows();
    if (playButton.PlayButtonWidget) playButton.PlayButtonWidget->ForceAnimateUpdateNumber();
}

}
