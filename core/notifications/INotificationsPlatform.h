#pragma once
#include "engine/object/Callbacks.h"
#include "engine/time/DateTime.h"
#include <string>

namespace velmora {

/// A reminder as the player will read it.
struct ScheduledNotificationData {
    std::string id, title, text;
    DateTime time;   // UTC
};

/// The device's own service for reminders.
class INotificationsPlatform {
public:
    virtual ~INotificationsPlatform() = default;

    virtual bool IsSupported() const = 0;
    /// Whether the player lets the game write to him here.
    virtual bool CheckNotificationsEnabled() const = 0;
    virtual void PermissionsRequest() = 0;

    /// Forgets all that wait.
    virtual void ResetNotifications() = 0;
    virtual void SendNotification(const ScheduledNotificationData& notification) = 0;
    /// Once a frame: shows what is due. Who looks at the game, sleeps, or comes back late has it without being disturbed.
    virtual void Deliver() = 0;

    CallbackList<std::string> NotificationReceiveEvent, NotificationClickEvent;   // its id
};

}
