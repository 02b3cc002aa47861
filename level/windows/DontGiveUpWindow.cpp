/*
 * Warns a player who is about to leave a level that more than the level is at stake. The manager
 * picks the warning: the win streak comes first, then the ones other features have bound. In the
 * window, giving up fires an event and closes it, while returning just closes it.
 */
#include "level/windows/DontGiveUpWindow.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "level/streak/WinStreakWidgets.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<StreakLoseConfirmWindow> streakWindow;
static const Installer dontGiveUpWindowsManagerInstaller("DontGiveUpWindowsManager",
                                                         [](Container& c) { c.Single<DontGiveUpWindowsManager>(); });

void DontGiveUpWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(giveUpButton, returnButton));
}

void DontGiveUpWindow::OnEnable() {
    Listen<&DontGiveUpWindow::OnGiveUpClick>(giveUpButton->OnClick);
    Listen<&DontGiveUpWindow::OnReturnClick>(returnButton->OnClick);
}

void DontGiveUpWindow::OnGiveUpClick() {
    EventManager::Fire(DontGiveUpWindow_LoseConfirmedEvent());
    Hide();
}

void StreakLoseConfirmWindow::Describe(Fields& f) {
    DontGiveUpWindow::Describe(f);
    f(FIELDS(tray, rewardImage));
}

void StreakLoseConfirmWindow::Setup() {
    tray->SetCups(winStreakController.WonLevels());
    const WinStreakConfig* streak = winStreakController.ActiveStreakConfig();
    // There may be no active streak, and its type is left empty then. Without content the image
    // keeps the sprite it has.
    const DataFile<WinStreakContent> content(streak ? streak->eventType : "");
    if (content) rewardImage->SetSprite(content->rewardSpriteSmall);
}

bool DontGiveUpWindowsManager::ShowWindow() {
    if (winStreakController.IsAtStake()) {
        windows.ShowWindow<StreakLoseConfirmWindow>("pause");
        return true;
    }
    // The first that opens a window ends the search, so the player is asked by one warning at
    // most.
    for (IGiveUpWarning& other : others)
        if (other.Show()) return true;
    return false;
}

}
