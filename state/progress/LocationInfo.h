#pragma once
#include "state/configs/LocationMainInfo.h"
#include "state/progress/LevelId.h"

namespace velmora {

/// A run of levels that belong together.
struct ChapterInfo {
    int Chapter = 0;
    std::string StartLevelId;
    std::string EndLevelId;
    bool IsCycled = false;   // begins anew when the story has ended

    int StartLevel() const { return LevelId::TryLoadFromString(StartLevelId).level; }
    int EndLevel() const { return LevelId::TryLoadFromString(EndLevelId).level; }
    void Describe(Fields& f);
};

/// One variant of a location's levels and economy.
struct LocationBalanceInfo {
    BalanceLocationMainInfo Main;
    std::vector<ChapterInfo> Chapters;

    void Describe(Fields& f);
};

/// A hotel as it is configured.
class LocationInfo {
public:
    std::string Name;
    velmora::LocationGeneralInfo LocationGeneralInfo;
    LocationMainInfo Main;
    OrderedMap<std::string, LocationBalanceInfo> BalanceDictionary;   // "Default" is the usual one
    LevelId lastProgressLevel;                                        // of the story
    std::string CurrentBalanceId;

    void Describe(Fields& f);
};

}
