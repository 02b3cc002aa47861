#pragma once
#include "state/configs/ApplicationConfig.h"
#include "state/configs/ScheduleDataSet.h"

namespace velmora {

/// A live event's dates of one year, which come back each year.
struct AutoLiveopsFeatureConfig : EventSchedule {
    std::string featureId;   // the schedule that it stands for: "FloretScheduleSet"
    int priority = 0;

    /// Those of the year before, of this one and of the next.
    EventSchedule GetAllSchedules(int year) const;
    void Describe(Fields& f);
};

/// Keeps live events going when nobody writes new dates.
struct AutoLiveopsDataSet : ConfigDataSet {
    std::vector<AutoLiveopsFeatureConfig> features;

    const AutoLiveopsFeatureConfig* GetFeatureConfigById(std::string_view featureId) const;
    void Describe(Fields& f);
    void Check() const;   // refuses two for one schedule
};

EventSchedule ChooseSchedule(const ScheduleDataSet& own, const ConfigMetaExtended* meta);

/// The schedule that a live event follows: its own, or the yearly one where that has priority.
template <class T> struct LiveopsConfig : EventSchedule {
    LiveopsConfig() : EventSchedule(Choose()) {}

private:
    static EventSchedule Choose() {
        ApplicationConfig<T>& own = Inject();
        return ChooseSchedule(own.DataSet(), own.ConfigMeta());
    }
};

}
