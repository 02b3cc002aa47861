#pragma once
#include "events/race/RaceEvent.h"
#include "meta/schedule/EventNotificationScheduler.h"
#include "meta/schedule/EventReports.h"

namespace velmora {

/// Reports also each sprint of an event of races.
class RaceAnalytics : public EventReports {
public:
    RaceAnalytics(RaceEvent& event, std::string type);

private:
    Result Ended() const override;
    void OnSprintStarted();
    void OnSprintFinished(bool isWon);

    RaceEvent& event;
};

/// Says that an event of races begins and soon ends, reminds of it, and tells when somebody has overtaken the player: "PetShowStart",
/// "PetShowRemind", "PetShowEnd", "PetShowOverTake".
class RaceReminders : public EventNotificationScheduler {
public:
    RaceReminders(RaceEvent& event, double remindTimeOffsetInHours);

private:
    void AddCustomNotifications(const LiveopsConfigData& occurrence, std::vector<NotificationTimeData>& dataListOut) override;
    void OnRaceChanged() { OnNeedUpdate(); }

    RaceEvent& event;
    const std::string name;
    const TimeSpan remindAfter;
};

}
