#pragma once
#include "core/notifications/ExternalNotifications.h"
#include "core/notifications/INotificationsPlatform.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class ProgressControllerFacade;
class Texts;
struct PushNotificationData;
struct PushNotificationsDataSet;
template <class T> class ApplicationConfig;

/// Chooses what an absent player is reminded of: few things, each once, and none at night.
class NotificationScheduler : public Object {
public:
    NotificationScheduler();

    /// As things are now, by their time.
    std::vector<ScheduledNotificationData> ScheduleNotifications();
    /// Those of a tester, ten seconds apart.
    std::vector<ScheduledNotificationData> ScheduleDebugNotifications(const std::vector<std::string>& ids);
    /// A feature has something else to say.
    CallbackList<> OnExternalSchedulersDataChanged;

private:
    struct Reminder {
        const PushNotificationData* words;
        DateTime time;
    };
    void OnExternalSchedulerUpdated() { OnExternalSchedulersDataChanged(); }
    std::vector<Reminder> Collect();
    std::vector<Reminder> Choose(const std::vector<Reminder>& ofOneSlot, DateTime end) const;
    ScheduledNotificationData Write(const Reminder& reminder) const;

    const PushNotificationsDataSet& config;
    All<IExternalNotificationScheduler> features = Inject();
    ProgressControllerFacade& progress = Inject();
    Texts& texts = Inject();
};

}
