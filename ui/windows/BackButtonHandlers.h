#pragma once
#include "ui/windows/BackButtonController.h"

namespace velmora {

class WindowManager;

/// The top window knows what the back key does in it.
class WindowsHandler : public BackButtonHandler {
public:
    std::function<void()> GetCommand() override;

private:
    WindowManager& windows = Inject();
};

/// Where nothing else is to be left, the player leaves the game, if he says so.
class EmptyMenuHandler : public BackButtonHandler {
public:
    std::function<void()> GetCommand() override;

private:
    WindowManager& windows = Inject();
};

}
