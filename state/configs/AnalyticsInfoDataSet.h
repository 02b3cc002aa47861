#pragma once
#include "core/analytics/AnalyticsController.h"
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"

namespace velmora {

/// An event that is sent once, when the player gets that far.
template <class T> struct AnalyticsThreshold {
    std::string Key;
    T Value{};

    void Describe(Fields& f) { f(FIELDS(Key, Value)); }
};
using AnalyticsInGameTime = AnalyticsThreshold<double>;      // seconds
using AnalyticsRevenue = AnalyticsThreshold<std::int64_t>;   // cents that advertisements have brought in
using AnalyticsWatchedCount = AnalyticsThreshold<int>;       // advertisements for a reward

/// What analytics want to know when a player gets that far.
struct AnalyticsInfoDataSet : ConfigDataSet {
    std::vector<AnalyticsInGameTime> analyticsInGameTime;
    std::vector<AnalyticsRevenue> analyticsRevenue;
    std::vector<AnalyticsWatchedCount> analyticsWatchedCounts;
    std::vector<LevelId> analyticsWinLevels;

    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(analyticsInGameTime, analyticsRevenue, analyticsWatchedCounts, analyticsWinLevels));
    }
};

/// `SendReached(analytics, info.analyticsInGameTime, before, before + 1);`
template <class T>
void SendReached(AnalyticsController& analytics, const std::vector<AnalyticsThreshold<T>>& thresholds, double before, double now) {
    for (const AnalyticsThreshold<T>& each : thresholds)
        if (before < double(each.Value) && double(each.Value) <= now) analytics.SendCustomEvent(each.Key);
}

}
