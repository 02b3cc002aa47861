/*
 * Chooses when the lobby shows an event's announcement and its later reminder. Both activities
 * note the showing first and only then wait for their window, so the note stands even if the
 * window is never closed.
 */
#include "meta/schedule/LiveEventActivities.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"

namespace velmora {

Task<> AnnounceWindowActivity::Show() {
    Event().HandleAnnounceShown();
    co_await ShowWindow();
}

bool SoonEndWindowActivity::IsDue() const {
    const LiveEvent& event = Event();
    if (windowShowed || !event.IsOpen() || event.NeedShowAnnounceWindow() || event.WindowShowedThisSession() || event.IsTimeOver())
        return false;
    const SoonEndReminder reminder = Reminder();
    const DateTime now = time.DateTimeNowUtc();
    if (now - event.StartDateTimeUtc() < reminder.rules.firstShowDelay) return false;
    // A new occurrence needs no cooldown; the same one is shown again only once showCooldown has
    // passed since the saved time.
    return reminder.lastEventId != event.EventId() || now - DateTime(reminder.lastShowTicks) >= reminder.rules.showCooldown;
}

Task<> SoonEndWindowActivity::Show() {
    const SoonEndReminder reminder = Reminder();
    reminder.lastEventId = Event().EventId();
    reminder.lastShowTicks = time.DateTimeNowUtc().Ticks();
    windowShowed = true;
    StateChangedEvent::Fire();
    co_await ShowWindow();
}

}
