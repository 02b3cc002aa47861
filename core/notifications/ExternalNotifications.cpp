/*
 * Judges a UTC time by its local hour, and converts back only when it moves the time.
 */
#include "core/notifications/ExternalNotifications.h"

namespace velmora {

static constexpr int Morning = 9, Evening = 22;

DateTime GetNotSilentTime(DateTime utc) {
    const DateTime local = utc.ToLocal();
    if (local.Hour() >= Morning && local.Hour() < Evening) return utc;
    // Local 23:30 waits for the next day's morning, 03:00 for the same day's.
    const DateTime day = local.Hour() < Morning ? local.Date() : local.Date() + TimeSpan::FromDays(1);
    return (day + TimeSpan::FromHours(Morning)).ToUtc();
}

}
