#pragma once
#include "core/notifications/ExternalNotifications.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class LiveEvent;
class ProgressControllerFacade;
struct LiveopsConfigData;

/// Which reminders an event has. Those without an id are left out.
struct EventReminders {
    std::string startPushId;
    std::string dailyPushId;
    std::string endPushId;
    double dailyIntervalInHours = 24;
    double beforeEndOffsetInHours = 0;
    bool isOnlyNextStart = false;   // no look beyond the next occurrence
};

/// Reminds of a live event when it begins, on each day on which it runs, and before it ends.
class EventNotificationScheduler : public Object, public IExternalNotificationScheduler {
public:
    EventNotificationScheduler(LiveEvent& event, EventReminders reminders);
    void AddPushNotificationsData(std::vector<NotificationTimeData>& dataListOut) override;

protected:
    /// What else one occurrence has to say.
    virtual void AddCustomNotifications(const LiveopsConfigData& occurrence, std::vector<NotificationTimeData>& dataListOut) {}
    /// Only what is still to come.
    void AddNotification(const std::string& id, DateTime time, std::vector<NotificationTimeData>& dataListOut) const;

private:
    void OnEventDataUpdated() { OnNeedUpdate(); }

    LiveEvent& event;
    const EventReminders reminders;
    ProgressControllerFacade& progress = Inject();
};

}
