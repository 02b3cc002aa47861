#pragma once
#include "engine/ui/Toggle.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class AnalyticsController;
class NotificationController;

/// Asks whether the game may remind the player when he is away.
class NotificationsPermissionWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    std::function<void()> CreateCommand() override {
        return [this] { OnCancelClick(); };
    }

protected:
    void OnEnable() override;

private:
    void OnConfirmClick();
    void OnCancelClick();
    void Answer(bool isWelcome);

    Ref<Button> confirmButton, cancelButton;
    NotificationController& notifications = Inject();
    AnalyticsController& analytics = Inject();
};

/// Its switch in the settings, where the device can do that.
class NotificationButton : public Toggle {
public:
    static constexpr PartLook look = PartLook::Widget;

protected:
    void OnEnable() override;

private:
    void OnSwitched(const bool& on);
    void UpdateStatus();
    Lazy<NotificationController> notificationController = Inject();
};

}
