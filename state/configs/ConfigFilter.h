#pragma once
#include "engine/time/DateTime.h"
#include "state/progress/LevelId.h"

namespace velmora {

/// For which players an offer or a feature is meant. Upper bounds are exclusive unless said otherwise; two zeros ask nothing.
struct ConfigFilter {
    int FilterAvgBillMin = 0;   // with a maximum alone, the player must have paid at all; without both, nothing
    int FilterAvgBillMax = 0;
    int FilterAvgBillDays = 0;   // 0: the average bill is not asked for
    LevelId FilterMinLevel = LevelId::Unknown;
    std::string FilterLevelBranch;   // empty: "Core"
    DateTime FilterStartTime;        // the window counts when both ends are set
    DateTime FilterEndTime;
    std::string FilterPlatform;   // empty: every one
    bool FilterPlatformDisableTarvo = false;
    bool FilterDisabled = false;
    std::string FilterCondition;   // "BattlePass", "NotBattlePass", "BankAds", "NoBankAds", …
    int FilterRetMin = 0;          // days since the installation
    int FilterRetMax = 0;
    std::string FilterActiveEvent;   // "LunaPark", "Expedition", "DizerUzuza" or that with "_" and an event's id
    int FilterBoostMin = 0;
    int FilterBoostMax = 0;
    int FilterCrystalMin = 0;
    int FilterCrystalMax = 0;                          // inclusive
    LevelId FilterUnlockLevelMin = LevelId::Unknown;   // of the core game, both inclusive
    LevelId FilterUnlockLevelMax = LevelId::Unknown;

    void Describe(Fields& f);
};

}
