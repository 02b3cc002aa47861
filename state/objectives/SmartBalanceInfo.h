#pragma once
#include "state/stats/PlayerStatistics.h"

namespace velmora {

/// Which of a level's numbers changes with the next step. 1 comes first.
struct PriorityData {
    int priority = 0;
    std::string variableId;
    void Describe(Fields& f) { f(FIELDS(priority, variableId)); }
};

/// How much it changes with each step for who wins easily, and for who loses again and again.
struct ParameterData {
    std::string variableId;
    int difDifficultyUp = 0, difDifficultyDown = 0;
    int minStat = 0, maxStat = 0;
    void Describe(Fields& f) { f(FIELDS(variableId, difDifficultyUp, difDifficultyDown, minStat, maxStat)); }
};

/// How a hotel's levels follow the player.
struct SmartBalanceLocationInfo {
    bool enable = false;
    int maxFailRate = 0;   // after so many losses in a row all begins anew; below 1: never
    std::vector<PriorityData> priorityDates;
    std::vector<ParameterData> parameterDates;
    bool winPlayerCohortEnable = false;   // how many levels somebody wins a day says how hard a level is for him
    int activeDaysCohort = 0;
    CohortsConfigCollection winPlayerCohortsConfig;

    void Describe(Fields& f) {
        f(FIELDS(enable, maxFailRate, priorityDates, parameterDates, winPlayerCohortEnable, activeDaysCohort, winPlayerCohortsConfig));
    }
};

}
