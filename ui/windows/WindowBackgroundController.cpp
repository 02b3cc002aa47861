#include "ui/windows/WindowBackgroundController.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/lobby/GameController.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

WindowBackgroundController::WindowBackgroundController() {
    Listen<Window_StateChange, &WindowBackgroundController::UpdateBackgroundState>();
    Listen<Window_SoftShown, &WindowBackgroundController::UpdateBackgroundState>();
}

static bool Covers(const Ref<WindowController>& window) {
    return window && window->IsShown() && window->DisableHotelRender && window->IsVisible();
}

void WindowBackgroundController::UpdateBackgroundState() {
    if (!hotel) return;
    const bool isCovered = !GameController::IsPlayingToGame() && std::ranges::any_of(windows.OpeningWindows(), Covers);
    hotel->node->alpha = isCovered ? 0 : 1;
}

}
