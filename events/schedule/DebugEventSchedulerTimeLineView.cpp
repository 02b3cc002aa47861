/*
 * Lists live events on a debug page, with buttons that end them or shift their clocks. Show reads
 * an event's state and schedule from its scheduler, and the buttons act on that same scheduler. A
 * shifted clock is an offset kept by the scheduler, so moving one event leaves the real time
 * alone.
 */
#include "core/debug/DebugPage.h"
#include "core/time/TimeController.h"
#include "events/schedule/LiveEvent.h"

namespace velmora {
namespace {

/// All live events: what runs, what comes, and each event's own clock.
class DebugEventSchedulerTimeLineView : public DebugPage {
    void List(DebugRows& rows) override {
        for (LiveEvent& event : events) Show(rows, event);
        if (events.Count() == 0) rows.Text("There are none");
    }

    void Show(DebugRows& rows, LiveEvent& event) {
        EventScheduler& scheduler = event.Scheduler();
        // The first condition that holds names the state, so the order matters: the later
        // questions make sense only once the scheduler is initialized, enabled and unlocked.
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
            .Button("Forget", [&scheduler] { scheduler.ClearEventData(), scheduler.ForceRefresh(); });
        // The next date is searched from the shifted clock, but the button below sets the whole
        // offset from the real time. With two days of offset on the 1st and a next date on the
        // 5th, the offset becomes four days, not two more.
        const DateTime now = time.DateTimeNowUtc() + scheduler.DebugTimeOffset(), next = NextDate(scheduler, now);
        rows.Text("Its clock: {0}, next date {1}", now.ToLocal(), next.ToLocal())
            .Button("+1 day", [&scheduler] { scheduler.SetDebugTimeOffset(scheduler.DebugTimeOffset() + TimeSpan::FromDays(1)); })
            .Button("To the next date", [this, &scheduler, next] { scheduler.SetDebugTimeOffset(next - time.DateTimeNowUtc()); })
            .Button("Real time", [&scheduler] { scheduler.SetDebugTimeOffset({}); });
    }

    /// Where something begins or ends.
    static DateTime NextDate(const EventScheduler& scheduler, DateTime now) {
        DateTime next = DateTime::Max;
        // The comparison with now is strict, so a clock standing exactly on a date finds the
        // following one. Disabled entries are passed over, and with nothing ahead the result stays
        // DateTime::Max.
        for (const LiveopsConfigData& event : scheduler.Schedule().schedules)
            for (DateTime date : {event.StartDateTimeUtc(), event.EndDateTimeUtc()})
                if (event.enabled && date > now && date < next) next = date;
        return next;
    }

    All<LiveEvent> events = Inject();
    TimeController& time = Inject();
};

}

static const DebugPageEntry page("Live events", TypeOf<DebugEventSchedulerTimeLineView>());

}
