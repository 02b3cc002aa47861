/*
 * Reports a race to the statistics and plans its reminders. Both classes listen to the event and
 * read the sprint when they are called. That works for the end of a sprint too, because
 * OnSprintFinished comes when it is decided, while it is still open; after CompleteSprint there
 * would be no race to read.
 */
#include "events/race/RaceReports.h"
#include "engine/time/Clock.h"

namespace velmora {

// Statistics

static constexpr int WinningSprintsAmount = 5;   // who has won so many has won the event

RaceAnalytics::RaceAnalytics(RaceEvent& event, std::string type) : EventReports(event, std::move(type)), event(event) {
    Listen<&RaceAnalytics::OnSprintStarted>(event.OnSprintStarted);
    Listen<&RaceAnalytics::OnSprintFinished>(event.OnSprintFinished);
}

// Judges the whole event by its won sprints, not by the last one: with 4 it is reported as lost,
// with 5 as won.
EventReports::Result RaceAnalytics::Ended() const {
    const int won = event.SprintWinCount();
    return {won, won >= WinningSprintsAmount ? "win" : "lose"};
}

void RaceAnalytics::OnSprintStarted() {
    analytics.SendEvent(
        "sprint_start",
        {{"amount", event.Sprint()->Number()}, {"count", event.SerialSprintNumber()}, {"id", event.EventId()}, {"type", type}});
}

// The count still includes this sprint, even if it is lost, as the series goes back to 0 only when
// the sprint is closed.
void RaceAnalytics::OnSprintFinished(bool isWon) {
    const std::optional<Race> race = event.Sprint();
    analytics.SendEvent("sprint_end", {{"result", isWon ? "win" : "lose"},
                                       {"place", race->Place(race->Player())},
                                       {"amount", race->Number()},
                                       {"count", event.SerialSprintNumber()},
                                       {"id", event.EventId()},
                                       {"type", type}});
}

// Reminders

RaceReminders::RaceReminders(RaceEvent& event, double remindTimeOffsetInHours)
    : EventNotificationScheduler(event, {.startPushId = std::string(event.FeatureName()) + "Start",
                                         .endPushId = std::string(event.FeatureName()) + "End",
                                         .beforeEndOffsetInHours = 12}),
      event(event),
      name(event.FeatureName()),
      remindAfter(TimeSpan::FromHours(remindTimeOffsetInHours)) {
    // At both moments the time until an opponent passes the player can change, and with it the
    // reminder planned for it.
    Listen<&RaceReminders::OnRaceChanged>(event.OnSprintStarted);
    Listen<&RaceReminders::OnRaceChanged>(event.OnPlayerProgressChanged);
}

/// Opponents go on by time only while the game is closed, which may be from now on.
void RaceReminders::AddCustomNotifications(const LiveopsConfigData& occurrence, std::vector<NotificationTimeData>& out) {
    // Counts from the start of the occurrence that is handed in, so it can be planned before that
    // one begins.
    AddNotification(name + "Remind", GetNotSilentTime(occurrence.StartDateTimeUtc() + remindAfter), out);
    // The saved sprint tells nothing about other occurrences, so only the current one can warn of
    // being overtaken.
    if (occurrence.id != event.EventId() || event.SprintState() != SprintState::InProcess) return;
    const std::optional<TimeSpan> overtaken = event.Sprint()->UntilOvertaken();
    // No warning if nobody will pass him, or only after the end: with 5 hours until then and 3
    // left of the event, none is planned.
    if (overtaken && *overtaken < event.EventEndTimeSpan())
        AddNotification(name + "OverTake", GetNotSilentTime(Clock::UtcNow() + *overtaken), out);
}

}
