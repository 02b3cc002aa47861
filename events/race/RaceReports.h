#pragma once
#include "events/race/RaceEvent.h"
#include "events/schedule/EventNotificationScheduler.h"

namespace velmora {

class AnalyticsController;

/// Reports when an event of races begins and ends, and each of its sprints.
class RaceAnalytics : public Object {
public:
    /// `type`: what the reports call the event.
    RaceAnalytics(RaceEvent& event, std::string type);

private:
    void OnEventStarted();
    void OnEventEnded();
    void OnSprintStarted();
    void OnSprintFinished(bool isWon);

    RaceEvent& event;
    const std::string type;
    AnalyticsController& analytics = Inject();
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
