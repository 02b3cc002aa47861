#pragma once
#include "core/notifications/ExternalNotifications.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "tournaments/state/TournamentMode.h"

namespace velmora {

class HotelLocationInfosFacade;
class ProgressControllerFacade;
class TimeController;
class TournamentController;

/// Tells who is away that a round begins, and that one soon ends.
class TournamentReminders : public Object, public IExternalNotificationScheduler {
public:
    TournamentReminders();
    void AddPushNotificationsData(std::vector<NotificationTimeData>& out) override;

private:
    void OnTournamentsRefreshed() { OnNeedUpdate(); }
    void AddRegular(std::vector<NotificationTimeData>& out) const;
    void AddOfLastHotel(std::vector<NotificationTimeData>& out) const;
    /// With this name, so long before the running round takes no more points.
    void AddBeforeTheEnd(const TournamentMode& mode, std::string id, TimeSpan before, std::vector<NotificationTimeData>& out) const;
    DateTime NextStart(const TournamentMode& mode) const;   // Min: none is known
    /// Where letters and balloons take the place of some regular rounds.
    bool IsInLastHotel() const;
    bool IsNextOutranked() const;

    TournamentController& tournaments = Inject();
    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& hotels = Inject();
    TimeController& time = Inject();
};

}
