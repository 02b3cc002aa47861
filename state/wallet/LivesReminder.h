#pragma once
#include "core/notifications/ExternalNotifications.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class LivesController;

/// Tells who has waited for a life that one is back.
class LivesReminder : public Object, public IExternalNotificationScheduler {
public:
    LivesReminder();
    void AddPushNotificationsData(std::vector<NotificationTimeData>& dataListOut) override;

private:
    void OnLivesCountChanged() { OnNeedUpdate(); }
    LivesController& lives = Inject();
};

}
