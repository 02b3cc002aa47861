#pragma once
#include "engine/object/Callbacks.h"
#include "engine/time/DateTime.h"
#include <string>
#include <vector>

namespace velmora {

/// One reminder that the device shall show while the player is away. Its words are found by its id.
struct NotificationTimeData {
    std::string id;
    DateTime time;                   // UTC
    DateTime until = DateTime::Max;   // then it is true no more
};

/// A feature that wants to remind of itself.
class IExternalNotificationScheduler {
public:
    virtual ~IExternalNotificationScheduler() = default;
    /// All that are still to come, as things are now.
    virtual void AddPushNotificationsData(std::vector<NotificationTimeData>& dataListOut) = 0;
    CallbackList<> OnNeedUpdate;
};

/// From ten in the evening to nine in the morning nobody is reminded of anything: that waits until nine.
DateTime GetNotSilentTime(DateTime utc);

}
