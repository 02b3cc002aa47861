#include "ui/windows/BackButtonHandlers.h"
#include "ui/lobby/GameController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

std::function<void()> WindowsHandler::GetCommand() {
    Ref<WindowController> top = windows.CurrentWindow();
    return top ? top->CreateCommand() : nullptr;
}

std::function<void()> EmptyMenuHandler::GetCommand() {
    if (windows.IsBusy() || GameController::IsPlayingToGame()) return {};
    return [this] { windows.ShowWindow(WindowType::QuitGameWindow); };
}

}
