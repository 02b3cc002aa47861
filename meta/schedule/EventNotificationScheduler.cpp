/*
 * Turns the schedule of a live event into a list of push notifications. For each occurrence
 * offered at the player's level it adds the start, the daily reminders, the one before the end,
 * and whatever a subclass has to say. AddNotification is the last filter, so the steps before it
 * need not check for past times.
 */
#include "meta/schedule/EventNotificationScheduler.h"
#include "engine/time/Clock.h"
#include "meta/schedule/LiveEvent.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

static const TimeSpan farthest = TimeSpan::FromDays(365);

EventNotificationScheduler::EventNotificationScheduler(LiveEvent& event, EventReminders reminders)
    : event(event), reminders(std::move(reminders)) {
    Listen<&EventNotificationScheduler::OnEventDataUpdated>(event.OnDataUpdated);
}

void EventNotificationScheduler::AddNotification(const std::string& id, DateTime time, std::vector<NotificationTimeData>& out) const {
    // Occurrences that already run pass through here too: their start is dropped, their later
    // reminders stay.
    if (!id.empty() && time > Clock::UtcNow()) out.push_back({id, time});
}

void EventNotificationScheduler::AddPushNotificationsData(std::vector<NotificationTimeData>& out) {
    const EventScheduler& scheduler = event.Scheduler();
    if (!scheduler.IsInitialized() || scheduler.IsFeaturePaused() || scheduler.IsFeatureDisabledHard() || event.IsResting()) return;
    for (const LiveopsConfigData* occurrence : event.Scheduler().Schedule().GetSchedules(progress["Core"]->LastLocationLevelId())) {
        const DateTime start = occurrence->StartDateTimeUtc(), end = occurrence->EndDateTimeUtc();
        if (start > Clock::UtcNow() + farthest) continue;
        // The scheduler gives the next start with the tester's offset taken off, so it is added
        // back to match the schedule's own time.
        if (reminders.isOnlyNextStart && start != event.Scheduler().NextEventStartDateTimeUtc() + event.Scheduler().DebugTimeOffset())
            continue;
        AddNotification(reminders.startPushId, GetNotSilentTime(start), out);
        // Each day is counted from the start, whatever the night before has moved; the last hour is left in peace.
        const TimeSpan interval = TimeSpan::FromHours(reminders.dailyIntervalInHours);
        // With no time moved by the night, an event from Monday 10:00 to Thursday 10:00 reminds on
        // Tuesday and Wednesday; Thursday 10:00 is past the limit of 09:00.
        const DateTime last = GetNotSilentTime(end) - TimeSpan::FromHours(1);
        for (DateTime day = start + interval; !reminders.dailyPushId.empty() && GetNotSilentTime(day) <= last; day += interval)
            AddNotification(reminders.dailyPushId, GetNotSilentTime(day), out);
        AddNotification(reminders.endPushId, GetNotSilentTime(end - TimeSpan::FromHours(reminders.beforeEndOffsetInHours)), out);
        AddCustomNotifications(*occurrence, out);
    }
}

}
