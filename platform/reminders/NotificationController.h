#pragma once
#include "core/StateController.h"
#include "state/progress/LevelId.h"

namespace velmora {

class AnalyticsController;
class DependenciesOfOptionalFeatures;
class INotificationsPlatform;
class IStateProvider;
class NotificationScheduler;
class ProgressControllerFacade;
class Texts;
struct PushNotificationsDataSet;
struct ScheduledNotificationData;
struct State_AppFocus;
template <class T> class ApplicationConfig;
namespace state::notifications {
struct NotificationsState;
}

/// Lets the device remind a player who is away of what waits for him. He is asked first, and can turn it off.
class NotificationController : public StateControllerBase {
public:
    static constexpr double NotificationUpdateDelay = 3;   // what changes together is looked at once
    static constexpr int Version = 1;                      // players from before are asked again

    NotificationController();

    bool IsSupported() const;
    /// Whether he is reminded: his own switch is on, and the device lets the game.
    bool IsOn() const { return PushEnabled() && IsDeviceNotificationsEnabled(); }
    bool PushEnabled() const;
    void SetPushEnabled(bool enabled);
    bool IsDeviceNotificationsEnabled() const;
    void SetDeviceNotificationsEnabled(bool enabled);

    /// Whether this is a moment to ask him.
    bool IsPermissionRequired() const;
    void SetLevelPermissionRequested();

    void SendDebugNotifications(const std::vector<std::string>& ids);
    bool EnableScheduleLogs() const;
    bool EnableSendLogs() const;
    void SetEnableScheduleLogs(bool on);
    void SetEnableSendLogs(bool on);

    void PostLoad() override;
    void Update() override;

private:
    state::notifications::NotificationsState& Saved() const;
    LevelId NextLevel() const;   // after the furthest that he has won
    void ScheduleUpdateNotifications();
    void SendNotifications();
    void SendNotification(const ScheduledNotificationData& notification);
    void OnAppFocus(const State_AppFocus& event);
    void OnNotificationReceive(const std::string& id);
    void OnNotificationClick(const std::string& id);

    ApplicationConfig<PushNotificationsDataSet>& config = Inject();
    AnalyticsController& analytics = Inject();
    DependenciesOfOptionalFeatures& dependencies = Inject();
    INotificationsPlatform& platform = Inject();
    ProgressControllerFacade& progress = Inject();
    IStateProvider& state = Inject();
    NotificationScheduler& scheduler = Inject();
    Texts& texts = Inject();
    double sendAt = 0;
    bool isAskedAnew = false;
};

}
