#include "core/notifications/ExternalNotifications.h"
#include "core/debug/DebugPage.h"
#include "engine/object/Inject.h"
#include <algorithm>

namespace velmora {

static constexpr int Morning = 9;

DateTime GetNotSilentTime(DateTime utc) {
    const DateTime local = utc.ToLocal();
    return local.Hour() >= Morning ? utc : (local.Date() + TimeSpan::FromHours(Morning)).ToUtc();
}

namespace {

/// What the device would be told if the game were closed now.
class NotificationsDebugPage : public DebugPage {
    void List(DebugRows& rows) override {
        std::vector<NotificationTimeData> all;
        for (IExternalNotificationScheduler& feature : features) feature.AddPushNotificationsData(all);
        std::ranges::sort(all, {}, &NotificationTimeData::time);
        rows.Text("{0} reminders would be sent", all.size());
        for (const NotificationTimeData& reminder : all) rows.Text("{0}: {1}", reminder.time.ToLocal(), reminder.id);
    }
    All<IExternalNotificationScheduler> features = Inject();
};

}

static const DebugPageEntry page("Reminders", TypeOf<NotificationsDebugPage>());

}
