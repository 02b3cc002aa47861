/*
 * Works out the dates of yearly and recurring live events, and decides whether they replace a
 * schedule of their own. ChooseSchedule compares priorities and, where the yearly plan wins, asks
 * GetAllSchedules for it. That walks the features in file order, lets Dates and AddYear spread
 * each row over the years, and drops what would overlap an earlier guest of the same place. Add
 * then writes each remaining date as an ordinary schedule entry.
 */
#include "state/configs/AutoLiveopsDataSet.h"
#include "core/time/TimeController.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>
#include <map>
#include <set>

namespace velmora {

static const SettingsEntry<AutoLiveopsDataSet> autoLiveops("AutoLiveopsSettings");

/// A clock that is wrong when the game starts must not make it forget them. Before the first nothing runs.
static constexpr int FirstKnownYear = 2025, LastKnownYear = 2036;

void YearlyEvent::Describe(Fields& f) {
    LiveopsConfigData::Describe(f);
    f(FIELDS(everyDays, withEaster, skinIds));
}

void AutoLiveopsFeatureConfig::Describe(Fields& f) { f(FIELDS(schedules, featureId, place, priority)); }

void AutoLiveopsDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(features));
}

// GetFeatureConfigById looks for a single feature by this id, so a second one with it could not be
// told apart.
void AutoLiveopsDataSet::Check() const {
    std::set<std::string_view> ids;
    for (const AutoLiveopsFeatureConfig& feature : features)
        if (!ids.insert(feature.featureId).second) throw std::runtime_error("two schedules for \"" + feature.featureId + "\"");
}

const AutoLiveopsFeatureConfig* AutoLiveopsDataSet::GetFeatureConfigById(std::string_view featureId) const {
    return FindBy(features, featureId, &AutoLiveopsFeatureConfig::featureId);
}

// One row

/// The same day in another year; the 29th of February is the 28th where there is none.
static DateTime InYear(DateTime date, int year) {
    const bool isLeapYear = (year % 4 == 0 && year % 100 != 0) || year % 400 == 0;
    const int day = date.Month() == 2 && date.Day() == 29 && !isLeapYear ? 28 : date.Day();
    return DateTime(year, date.Month(), day) + date.TimeOfDay();
}

/// Easter Sunday, by the rule of the Gregorian calendar.
static DateTime Easter(int year) {
    // For 2027 golden is 13, epact 1, toSunday 5 and late 0, so day is 120: 120 / 31 is month 3,
    // and 120 % 31 + 1 is the 28th of March.
    const int golden = year % 19, century = year / 100, ofCentury = year % 100;
    const int epact = (19 * golden + century - century / 4 - (century - (century + 8) / 25 + 1) / 3 + 15) % 30;
    const int toSunday = (32 + 2 * (century % 4) + 2 * (ofCentury / 4) - epact - ofCentury % 4) % 7;
    const int late = (golden + 11 * epact + 22 * toSunday) / 451, day = epact + toSunday - 7 * late + 114;
    return DateTime(year, day / 31, day % 31 + 1);
}

static std::string LookAt(const YearlyEvent& event, DateTime date) {
    // December counts as 0 and November as 11, so the index stays below the size. With two looks
    // December to May take the first and June to November the second.
    return event.skinIds.empty() ? event.skinId : event.skinIds[date.Month() % 12 * event.skinIds.size() / 12];
}

/// One time at which a row's event takes place.
struct AutoLiveopsFeatureConfig::Date {
    const YearlyEvent* event;
    DateTime start, end;
};

static void Add(EventSchedule& all, const YearlyEvent& event, DateTime start, DateTime end) {
    LiveopsConfigData& added = all.schedules.emplace_back(event);
    added.startDateTimeUtcTicks = start.Ticks();
    added.endDateTimeUtcTicks = end.Ticks();
    // The middle of the event decides its look. This comes before the id, which is made from the
    // skin.
    added.skinId = LookAt(event, start + TimeSpan((end - start).Ticks() / 2));
    added.id = EventSchedule::CreateEventId(added.settingId, added.skinId, start);
}

/// All that begin in that year.
void AutoLiveopsFeatureConfig::AddYear(std::vector<Date>& all, const YearlyEvent& event, int year) {
    const DateTime start = event.StartDateTimeUtc(), end = event.EndDateTimeUtc();
    if (event.withEaster) {
        // Start and end move by the same span, so the length stays and everyDays plays no part.
        const TimeSpan moved = Easter(year) - Easter(start.Year());
        all.push_back({&event, start + moved, end + moved});
        return;
    }
    if (event.everyDays <= 0) {
        // The end keeps its distance in years: an event from 28 December to 4 January still ends
        // in the year after it starts.
        all.push_back({&event, InYear(start, year), InYear(end, year + end.Year() - start.Year())});
        return;
    }
    const DateTime newYear(year, 1, 1), nextYear(year + 1, 1, 1);
    const std::int64_t round = event.everyDays * TimeSpan::PerDay;
    // Jumps by whole rounds to the neighbourhood of New Year. From 1 January 2026 with 61 days,
    // 365 / 61 gives 5 rounds, which is 2 November 2026; the next line adds one and reaches 2
    // January 2027. A start after that New Year goes back by whole rounds without passing it.
    DateTime next = start + TimeSpan((newYear - start).Ticks() / round * round);
    if (next < newYear) next += TimeSpan(round);
    for (; next < nextYear; next += TimeSpan(round)) all.push_back({&event, next, next + (end - start)});
}

// The year

std::vector<AutoLiveopsFeatureConfig::Date> AutoLiveopsFeatureConfig::Dates(int year) const {
    if (schedules.empty()) Log::Warning("AutoLiveops schedules is empty, featureId={0};", featureId);
    std::set<int> years;
    for (int known = FirstKnownYear; known <= LastKnownYear; ++known) years.insert(known);
    // Only years after the last known one are added: 2036 brings in 2037, while 1970 adds none.
    for (int near : {year - 1, year, year + 1})
        if (near > LastKnownYear) years.insert(near);
    std::vector<Date> all;
    for (int each : years)
        for (const YearlyEvent& event : schedules) AddYear(all, event, each);
    return all;
}

/// The guests of one place: none of them meets another.
class TakenTimes {
public:
    bool IsFree(DateTime start, DateTime end) const {
        // Finds the last taken time that starts before this end; it must be over by this start.
        // One look is enough because taken times do not overlap, which holds as long as IsFree is
        // asked before Take. Times that merely touch are free.
        const auto next = ends.lower_bound(end);
        return next == ends.begin() || std::prev(next)->second <= start;
    }
    void Take(DateTime start, DateTime end) { ends[start] = end; }

private:
    std::map<DateTime, DateTime> ends;   // by start
};

EventSchedule AutoLiveopsDataSet::GetAllSchedules(std::string_view featureId, int year) const {
    EventSchedule all;
    const AutoLiveopsFeatureConfig* wanted = GetFeatureConfigById(featureId);
    if (!wanted) return all;
    const bool hasPlace = wanted->place != YearPlace::None;
    TakenTimes taken;
    for (const AutoLiveopsFeatureConfig& feature : features) {
        if (&feature != wanted && (!hasPlace || feature.place != wanted->place)) continue;
        for (const auto& [event, start, end] : feature.Dates(year)) {
            if (hasPlace && !taken.IsFree(start, end)) continue;
            // A disabled event is still listed for the wanted feature, but it keeps no time from
            // others.
            if (event->enabled) taken.Take(start, end);
            if (&feature == wanted) Add(all, *event, start, end);
        }
        // Features further down cannot displace this one, so their dates are not needed.
        if (&feature == wanted) break;
    }
    return all;
}

EventSchedule ChooseSchedule(const ScheduleDataSet& own, const ConfigMetaExtended* meta) {
    ApplicationConfig<AutoLiveopsDataSet>& yearly = Inject();
    TimeController& time = Inject();
    const AutoLiveopsFeatureConfig* feature = yearly.DataSet().GetFeatureConfigById(own.ConfigId());
    if (!feature) {
        if (own.IsEmpty()) Log::Error("AutoLiveopsFeatureConfig is null for {0}!", own.ConfigId());
        return own;
    }
    // A default has no meta and gives way to the yearly plan. With equal priorities the own
    // schedule stays.
    const bool isUsed = !meta || meta->Priority < feature->priority;
    Log::Info("AutoLiveopsFeatureConfig {0}: {1};", isUsed ? "is used" : "not used", own.ConfigId());
    return isUsed ? yearly.DataSet().GetAllSchedules(feature->featureId, time.DateTimeNowUtc().Year()) : EventSchedule(own);
}

}
