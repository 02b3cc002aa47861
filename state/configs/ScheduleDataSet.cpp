/*
 * Reads the schedules of timed events and finds those on offer to a player at a given level. Every
 * query skips events that are disabled or need a higher level. A search returns the first match in
 * list order, which is the earliest start once SortEventsSchedule has run. The pointers lead into
 * the list and are good only until it changes.
 */
#include "state/configs/ScheduleDataSet.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/object/ClassName.h"
#include "state/configs/WrittenDate.h"
#include <algorithm>
#include <set>

namespace velmora {

void WrittenDate::DescribeValue(Fields& f) {
    JsonText written;
    if (f.IsReading()) f.Value(written);
    // The quotation mark tells a date from a number of ticks. On writing the text is empty, so
    // ticks are written.
    if (!written.text.starts_with('"')) return f.Value(ticks);
    // The text still has its quotes, so the format has them too.
    const std::optional<DateTime> date = DateTime::Parse(written.text, R"("yyyy-MM-dd HH:mm")");
    if (!date) throw std::runtime_error(written.text + R"( is no date such as "2026-12-01 10:00")");
    ticks = date->Ticks();
}

void EventTimeConfig::Describe(Fields& f) {
    WrittenDate start{startDateTimeUtcTicks}, end{endDateTimeUtcTicks};
    f(FIELDS(id, settingId));
    f("startDateTimeUtcTicks", start);
    f("endDateTimeUtcTicks", end);
    f(FIELDS(unlockLevel, enabled));
}

void LiveopsConfigData::Describe(Fields& f) {
    EventTimeConfig::Describe(f);
    f(FIELDS(skinId, unlockConditions));
}

void ScheduleDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(schedules));
}

void ScheduleDataSet::Check() const {
    // The views borrow the ids from the events, which don't change here.
    std::set<std::string_view> ids;
    for (const LiveopsConfigData& event : schedules)
        if (!ids.insert(event.id).second) throw std::runtime_error("two events have the id \"" + event.id + "\"");
}

std::string_view ScheduleDataSet::ConfigId() const { return ClassName(*this); }

std::vector<const LiveopsConfigData*> EventSchedule::GetSchedules(LevelId fromlevel) const {
    std::vector<const LiveopsConfigData*> offered;
    for (const LiveopsConfigData& event : schedules)
        if (event.IsOffered(fromlevel)) offered.push_back(&event);
    return offered;
}

// The body stands in this source, so only the methods here can use it.
template <class Matches> const LiveopsConfigData* EventSchedule::Find(LevelId fromlevel, Matches matches) const {
    for (const LiveopsConfigData& event : schedules)
        if (event.IsOffered(fromlevel) && matches(event)) return &event;
    return nullptr;
}

// Dates are not looked at: the event may be over or still to come.
const LiveopsConfigData* EventSchedule::GetFirstEvent(LevelId fromlevel) const {
    return Find(fromlevel, [](const LiveopsConfigData&) { return true; });
}

// With events on days 5 to 8 and 7 to 10, day 7 gives the first and day 8 the second, as an end is
// excluded.
const LiveopsConfigData* EventSchedule::FindConfigForDate(DateTime date, LevelId fromlevel) const {
    return Find(fromlevel, [date](const LiveopsConfigData& event) { return event.IsAt(date); });
}

const LiveopsConfigData* EventSchedule::FindConfigById(std::string_view id, LevelId fromlevel) const {
    return Find(fromlevel, [id](const LiveopsConfigData& event) { return event.id == id; });
}

void EventSchedule::SortEventsSchedule(std::string_view name) {
    // Events that start together keep their order, so the same one is found each time. Those with
    // a start of 0 come first.
    std::ranges::stable_sort(schedules, {}, &LiveopsConfigData::startDateTimeUtcTicks);
    // An event may start at the very moment the one before it ends. Overlaps are only logged; no
    // event is removed.
    for (std::size_t i = 1; i < schedules.size(); ++i)
        if (schedules[i - 1].EndDateTimeUtc() > schedules[i].StartDateTimeUtc())
            Log::Error("Cross-time events aren't supported! Cross time events: Type='{0}'; configType='{1}'; cur='{2}'; next='{3}';", name,
                       ClassName(schedules[i]), schedules[i - 1].id, schedules[i].id);
}

// The time of day is not part of it, so two starts on one day with the same setting and skin get
// the same id, which Check refuses.
std::string EventSchedule::CreateEventId(std::string_view settingId, std::string_view skinId, DateTime start) {
    return Format("{0}-{1}-{2:dd.MM.yy}", settingId, skinId, start);
}

}
