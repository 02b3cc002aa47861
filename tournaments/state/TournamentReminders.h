#pragma once
#include "core/notifications/ExternalNotifications.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class TimeController;
class TournamentController;

/// Tells who is away that a round begins, and that one soon ends.
class TournamentReminders : public Object, public IExternalNotificationScheduler {
public:
    TournamentReminders();
    void AddPushNotificationsData(std::vector<NotificationTimeData>& out) override;

private:
    void OnTournamentsRefreshed() { OnNeedUpdate(); }

    TournamentController& tournaments = Inject();
    TimeController& time = Inject();
};

}
