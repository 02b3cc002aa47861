#pragma once
#include "state/configs/ApplicationConfig.h"
#include "state/configs/ScheduleDataSet.h"

namespace velmora {

/// Where something stands in the year. A place has one guest at a time; only those without a place run beside each other.
ENUM(YearPlace, None, GrowsWithEachLevel, WinAndWinAgain, AgainstOthers, WorldOfItsOwn, RoadOfPresents, Offer, SecondOffer);

/// Comes back on the same day of each year, or every so many days, for ever.
struct YearlyEvent : LiveopsConfigData {
    int everyDays = 0;
    bool withEaster = false;            // so many days before or after it as in the year that the row names
    std::vector<std::string> skinIds;   // its looks from December on, each for the same part of the year; none: always skinId
    void Describe(Fields& f);
};

/// When a live event takes place.
struct AutoLiveopsFeatureConfig {
    std::vector<YearlyEvent> schedules;
    std::string featureId;   // the schedule that it stands for: "FloretScheduleSet"
    YearPlace place{};
    int priority = 0;

    struct Date;
    /// Those of the year before, of this one and of the next, and of all in which a save may have been written.
    std::vector<Date> Dates(int year) const;
    void Describe(Fields& f);

private:
    static void AddYear(std::vector<Date>& all, const YearlyEvent& event, int year);
};

/// The game's year. It keeps live events going when nobody writes new dates.
struct AutoLiveopsDataSet : ConfigDataSet {
    std::vector<AutoLiveopsFeatureConfig> features;

    const AutoLiveopsFeatureConfig* GetFeatureConfigById(std::string_view featureId) const;
    /// Without those that would meet another guest of their place: who stands first in the file goes first.
    EventSchedule GetAllSchedules(std::string_view featureId, int year) const;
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
