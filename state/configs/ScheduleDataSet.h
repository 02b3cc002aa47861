#pragma once
#include "engine/time/DateTime.h"
#include "state/conditions/ConditionData.h"
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"

namespace velmora {

/// One occurrence of a timed event.
struct EventTimeConfig {
    std::string id;
    std::string settingId;
    std::int64_t startDateTimeUtcTicks = 0;
    std::int64_t endDateTimeUtcTicks = 0;   // the first moment after it
    LevelId unlockLevel;
    bool enabled = false;

    DateTime StartDateTimeUtc() const { return DateTime(startDateTimeUtcTicks); }
    DateTime EndDateTimeUtc() const { return DateTime(endDateTimeUtcTicks); }
    bool IsAlways() const { return startDateTimeUtcTicks == 0 || endDateTimeUtcTicks == 0; }   // it has no dates
    bool IsAt(DateTime moment) const { return IsAlways() || (StartDateTimeUtc() <= moment && moment < EndDateTimeUtc()); }
    /// For a player who has come to this level.
    bool IsOffered(LevelId fromlevel) const { return enabled && unlockLevel <= fromlevel; }
    void Describe(Fields& f);
};

struct LiveopsConfigData : EventTimeConfig {
    std::string skinId;
    ConditionContainers unlockConditions;   // it begins only where they hold
    void Describe(Fields& f);
};

/// When a live event takes place.
class EventSchedule {
public:
    std::vector<LiveopsConfigData> schedules;   // ids differ

    bool IsEmpty() const { return schedules.empty(); }
    std::vector<const LiveopsConfigData*> GetSchedules(LevelId fromlevel) const;
    /// These give nothing when there is none that is offered.
    const LiveopsConfigData* GetFirstEvent(LevelId fromlevel) const;
    const LiveopsConfigData* FindConfigForDate(DateTime dateTimeUtc, LevelId fromlevel) const;
    const LiveopsConfigData* FindConfigById(std::string_view id, LevelId fromlevel) const;

    /// By their starts. Only one may take place at a time: the log names those that don't keep to it, and the earlier one goes on.
    void SortEventsSchedule(std::string_view name);

    /// "spring-skinA-05.03.24"
    static std::string CreateEventId(std::string_view settingId, std::string_view skinId, DateTime start);

private:
    template <class Matches> const LiveopsConfigData* Find(LevelId fromlevel, Matches matches) const;
};

/// A schedule as a data set: `struct MoneyBoxesScheduleSet : ScheduleDataSet {};` is a whole one.
class ScheduleDataSet : public ConfigDataSet, public EventSchedule {
public:
    std::string_view ConfigId() const;   // the name of the class

    void Describe(Fields& f);
    void Check() const;   // refuses two of one id
};

}
