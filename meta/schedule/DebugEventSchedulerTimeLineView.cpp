/*
 * Lists the live events on a debug page, with their state and buttons that end them, forget their
 * saved data or move their clock. Each event has an offset of its own that is added to the real
 * time, so moving one leaves the others where they are. The dates to jump to are looked up in the
 * event's schedule by that shifted time, and a jump sets the offset to the date's distance from
 * the real time.
 */
#include "core/debug/DebugPage.h"
#include "core/time/TimeController.h"
#include "engine/record/Enum.h"
#include "meta/schedule/LiveEvent.h"

namespace velmora {
namespace {

// DataNotFound stays first: a CheckpointInfo made without values gets it, and Show leaves out such
// points.
ENUM(CheckpointType, DataNotFound, EventStart, EventEnd);
struct CheckpointInfo {
    CheckpointType type{};
    DateTime date;
    std::string eventId;
};

/// All live events: what runs, what comes, and each event's own clock.
class DebugEventSchedulerTimeLineView : public DebugPage {
    void List(DebugRows& rows) override {
        for (LiveEvent& event : events) Show(rows, event);
        if (events.Count() == 0) rows.Text("There are none");
    }

    void Show(DebugRows& rows, LiveEvent& event) {
        EventScheduler& scheduler = event.Scheduler();
        // The first that fits wins, so the order matters: a scheduler that is not initialized is
        // asked nothing more, and "runs" is left when nothing stands against it.
        const char* state = !scheduler.IsInitialized()          ? "loading"
                            : scheduler.IsFeatureDisabledHard() ? "off"
                            : scheduler.IsFeaturePaused()       ? "asleep or paused"
                            : !scheduler.IsFeatureUnlocked()    ? "not unlocked yet"
                            : !scheduler.IsEventActive()        ? "nothing runs"
                            : !event.IsActive()                 ? "waits for its content"
                            : scheduler.IsTimeOver()            ? "time is over"
                                                                : "runs";
        rows.Text("<b>{0}</b>: {1} {2}", event.FeatureName(), state, scheduler.IsInitialized() ? scheduler.EventId() : "")
            .Button("Time over", [&scheduler] { scheduler.DebugTimeOverEvent(); })
            .Button("End", [&scheduler] { scheduler.DebugEndEvent(); })
            .Button("Forget", [&event] { event.ClearSavedEventsData(); });
        const DateTime now = time.DateTimeNowUtc() + scheduler.DebugTimeOffset();
        // Reads the offset when pressed, not when listed, so two presses of "+1 hour" add up to
        // two hours.
        auto later = [&event](TimeSpan by) { return [&event, by] { event.SetDebugTimeOffset(event.Scheduler().DebugTimeOffset() + by); }; };
        rows.Text("Its clock: {0}", now.ToLocal())
            .Button("+1 hour", later(TimeSpan::FromHours(1)))
            .Button("+1 day", later(TimeSpan::FromDays(1)))
            .Button("Real time", [&event] { event.SetDebugTimeOffset({}); });
        const auto [past, future] = GetNearestPointsInfo(scheduler, now);
        for (const auto& [caption, point] : {std::pair("To the last date", past), {"To the next date", future}})
            if (point.type != CheckpointType::DataNotFound)
                rows.Text("{0}: '{1}' {2}", point.type, point.eventId, point.date.ToLocal())
                    .Button(caption, [this, &event, date = point.date] { event.SetDebugTimeOffset(date - time.DateTimeNowUtc()); });
    }

    /// Where something begins or ends, before and after that moment. Of two that follow each other at once only the start counts.
    static std::pair<CheckpointInfo, CheckpointInfo> GetNearestPointsInfo(const EventScheduler& scheduler, DateTime now) {
        const LiveopsConfigData *past = nullptr, *current = nullptr, *upcoming = nullptr;
        // Relies on the schedules coming in order of time: `past` ends up as the last one over,
        // and the first that has not begun sets `upcoming` and ends the loop, because the exchange
        // gives back null. An event that ends exactly now is already past.
        for (const LiveopsConfigData* event : scheduler.Schedule().GetSchedules(LevelId::MaxValue)) {
            if (event->EndDateTimeUtc() <= now) past = event;
            else if (event->StartDateTimeUtc() <= now) current = event;
            else if (!std::exchange(upcoming, event)) break;
        }
        auto start = [](const LiveopsConfigData* event) {
            return event ? CheckpointInfo{CheckpointType::EventStart, event->StartDateTimeUtc(), event->id} : CheckpointInfo();
        };
        // Takes no null, unlike `start`: it is called only for events that have been checked.
        auto end = [](const LiveopsConfigData* event) {
            return CheckpointInfo{CheckpointType::EventEnd, event->EndDateTimeUtc(), event->id};
        };
        if (!current) return {start(past), start(upcoming)};
        if (!past) return {start(current), end(current)};
        const bool isAtOnce = current->StartDateTimeUtc() - past->EndDateTimeUtc() < TimeSpan::FromSeconds(10);
        return {isAtOnce ? start(past) : end(past), end(current)};
    }

    All<LiveEvent> events = Inject();
    TimeController& time = Inject();
};

}

static const DebugPageEntry liveEventsPage("Live events", TypeOf<DebugEventSchedulerTimeLineView>());
}
