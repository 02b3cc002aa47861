/*
 * Asks the player in the lobby whether he may be reminded, and gives him a switch for it in the
 * settings. The lobby step opens the window when NotificationController finds the moment right.
 * Both the window and the switch hand his choice to that controller, which keeps it, and the
 * switch follows its Notification_Switch event.
 */
#include "platform/reminders/NotificationsPermissionWindow.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/SettingsEvents.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "platform/reminders/NotificationController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<NotificationsPermissionWindow> window;
template struct Components<NotificationButton>;

void NotificationsPermissionWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(confirmButton, cancelButton));
}

void NotificationsPermissionWindow::OnEnable() {
    Listen<&NotificationsPermissionWindow::OnConfirmClick>(confirmButton->OnClick);
    Listen<&NotificationsPermissionWindow::OnCancelClick>(cancelButton->OnClick);
    // Noted on opening, not on answering, so the triggers reached so far are used up however the
    // window closes.
    notifications.SetLevelPermissionRequested();
}

void NotificationsPermissionWindow::OnConfirmClick() {
    notifications.SetPushEnabled(true);
    Answer(true);
}

void NotificationsPermissionWindow::OnCancelClick() {
    // Ends the asking anew but leaves his own switch as it was.
    notifications.SetDeviceNotificationsEnabled(false);
    Answer(false);
}

void NotificationsPermissionWindow::Answer(bool isWelcome) {
    analytics.SendEvent("push_dialogue_response", {{"result", isWelcome}});
    Hide();
}

void NotificationButton::OnEnable() {
    // Set before listening, so the first state can't be taken for his choice.
    UpdateStatus();
    Listen<&NotificationButton::OnSwitched>(OnChange);
    Listen<Notification_Switch, &NotificationButton::UpdateStatus>();
}

void NotificationButton::OnSwitched(const bool& on) { notificationController->SetPushEnabled(on); }

void NotificationButton::UpdateStatus() {
    // Shows off when the device refuses, even if his own switch is on.
    SetOn(notificationController->IsOn());
    if (!notificationController->IsSupported()) node->SetActive(false);
}

namespace {

class ShowNotificationsPermission : public LobbyStep {
    bool IsWanted() const override { return notifications.IsPermissionRequired(); }
    Task<> Show() override { return windows.ShowWindowCoroutine<NotificationsPermissionWindow>("lobby"); }
    NotificationController& notifications = Inject();
};

const LobbySteps<ShowNotificationsPermission> question;

}

}
