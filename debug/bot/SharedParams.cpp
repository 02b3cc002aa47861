/*
 * Puts a session schedule into four labelled lines of text, without a line break at the end.
 */
#include "debug/bot/SharedParams.h"
#include "engine/Format.h"

namespace velmora {

std::string SessionsSchedule::ToText() const {
    return Format("Sessions per day: {0}\nWinsPerSession: {1}\nHoursBetweenSessions: {2}\nSleep hours: {3}", SessionsPerDay, WinsPerSession,
                  HoursBetweenSessions, SleepHours);
}

}
