#pragma once
#include "engine/time/DateTime.h"
#include "state/progress/LevelId.h"

namespace velmora {

/// What a filter asks of a player besides levels and dates. Upper bounds are exclusive unless said otherwise; two zeros ask nothing.
struct ConfigFilterConditions {
    int FilterAvgBillMin = 0;   // with a maximum alone, the player must have paid at all; without both, nothing
    int FilterAvgBillMax = 0;
    int FilterAvgBillDays = 0;       // 0: the average bill is not asked for
    std::string FilterLevelBranch;   // of FilterMinLevel; empty: "Core"
    std::string FilterPlatform;      // empty: every one
    bool FilterDisabled = false;
    std::string FilterCondition;   // "BattlePass", "NotBattlePass", "BankAds", "NoBankAds", …
    int FilterRetMin = 0;          // days since the installation
    int FilterRetMax = 0;
    std::string FilterActiveEvent;   // "LunaPark", "Expedition", "DizerUzuza" or that with "_" and an event's id
    int FilterBoostMin = 0;
    int FilterBoostMax = 0;
    int FilterCrystalMin = 0;
    int FilterCrystalMax = 0;   // inclusive

    void Describe(Fields& f);
};

/// The same as people write it: levels as "0-2-005", dates as "31.12.2024 18:00". What is empty asks nothing.
struct ConfigFilterSheetItem : ConfigFilterConditions {
    std::string FilterMinLevel;
    std::string FilterStartTime;
    std::string FilterEndTime;
    std::string FilterUnlockLevelMin;
    std::string FilterUnlockLevelMax;

    void Describe(Fields& f);
};

/// For which players an offer or a feature is meant.
struct ConfigFilter : ConfigFilterConditions {
    ConfigFilter() = default;
    /// Throws for a date that is none.
    explicit ConfigFilter(const ConfigFilterSheetItem& item);

    LevelId FilterMinLevel = LevelId::Unknown;
    DateTime FilterStartTime;   // the window counts when both ends are set
    DateTime FilterEndTime;
    LevelId FilterUnlockLevelMin = LevelId::Unknown;   // of the core game, both inclusive
    LevelId FilterUnlockLevelMax = LevelId::Unknown;

    void Describe(Fields& f);
};

/// Knows whether the player is meant.
class IConfigFilterJudge {
public:
    virtual ~IConfigFilterJudge() = default;
    virtual bool Check(const ConfigFilter& filter, std::string_view source = {}, bool logReason = false) = 0;
};
}
