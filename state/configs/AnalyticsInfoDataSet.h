#pragma once
#include "state/configs/ConfigDataSet.h"

namespace velmora {

/// An event that is sent once, when the player has played for so long.
struct AnalyticsInGameTime {
    std::string Key;
    double Value = 0;   // seconds

    void Describe(Fields& f) { f(FIELDS(Key, Value)); }
};

/// What analytics want to know when a player gets that far.
struct AnalyticsInfoDataSet : ConfigDataSet {
    std::vector<AnalyticsInGameTime> analyticsInGameTime;

    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(analyticsInGameTime));
    }
};

}
