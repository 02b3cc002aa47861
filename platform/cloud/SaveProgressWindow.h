#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class DownloadController;
class InputField;
class IStateProvider;
class Preferences;
class Text;
class ToastNotificationsModel;
class WindowManager;

/// Where the player says which folder his own cloud keeps in step, and with it his hotel. The first time brings a present.
class SaveProgressWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Connect();
    void Disconnect();

    Ref<InputField> folder;
    Ref<Node> choosing, noFolder, loginRewardClaimPanel;   // the last as long as the present waits
    Ref<Node> connected;
    Ref<Text> stateText, folderText, loginRewardClaimText;
    Ref<Button> connectButton, disconnectButton;
    DownloadController& cloud = Inject();
    Preferences& preferences = Inject();
    WindowManager& windows = Inject();
    ToastNotificationsModel& toasts = Inject();
};

}
