#include "state/configs/AutoLiveopsDataSet.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>
#include <set>

namespace velmora {

static const SettingsEntry<AutoLiveopsDataSet> autoLiveops("AutoLiveopsSettings");

void AutoLiveopsFeatureConfig::Describe(Fields& f) { f(FIELDS(schedules, featureId, priority)); }

void AutoLiveopsDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(features));
}

void AutoLiveopsDataSet::Check() const {
    std::set<std::string_view> ids;
    for (const AutoLiveopsFeatureConfig& feature : features)
        if (!ids.insert(feature.featureId).second) throw std::runtime_error("two schedules for \"" + feature.featureId + "\"");
}

const AutoLiveopsFeatureConfig* AutoLiveopsDataSet::GetFeatureConfigById(std::string_view featureId) const {
    auto found = std::ranges::find(features, featureId, &AutoLiveopsFeatureConfig::featureId);
    return found == features.end() ? nullptr : &*found;
}

/// The same day in another year; the 29th of February is the 28th where there is none.
static std::int64_t InYear(DateTime date, int year) {
    const bool isLeapYear = (year % 4 == 0 && year % 100 != 0) || year % 400 == 0;
    const int day = date.Month() == 2 && date.Day() == 29 && !isLeapYear ? 28 : date.Day();
    return (DateTime(year, date.Month(), day) + date.TimeOfDay()).Ticks();
}

EventSchedule AutoLiveopsFeatureConfig::GetAllSchedules(int year) const {
    EventSchedule all;
    if (schedules.empty()) Log::Warning("AutoLiveops schedules is empty, featureId={0};", featureId);
    for (int begin : {year - 1, year, year + 1})
        for (LiveopsConfigData event : schedules) {
            const int length = event.EndDateTimeUtc().Year() - event.StartDateTimeUtc().Year();
            event.startDateTimeUtcTicks = InYear(event.StartDateTimeUtc(), begin);
            event.endDateTimeUtcTicks = InYear(event.EndDateTimeUtc(), begin + length);
            event.id = EventSchedule::CreateEventId(event.settingId, event.skinId, event.StartDateTimeUtc());
            all.schedules.push_back(event);
        }
    return all;
}

EventSchedule ChooseSchedule(const ScheduleDataSet& own, const ConfigMetaExtended* meta) {
    ApplicationConfig<AutoLiveopsDataSet>& yearly = Inject();
    TimeController& time = Inject();
    const AutoLiveopsFeatureConfig* feature = yearly.DataSet().GetFeatureConfigById(own.ConfigId());
    if (!feature) {
        Log::Error("AutoLiveopsFeatureConfig is null for {0}!", own.ConfigId());
        return own;
    }
    const bool isUsed = !meta || meta->Priority < feature->priority;
    Log::Info("AutoLiveopsFeatureConfig {0}: {1};", isUsed ? "is used" : "not used", own.ConfigId());
    return isUsed ? feature->GetAllSchedules(time.DateTimeNowUtc().Year()) : EventSchedule(own);
}

}
