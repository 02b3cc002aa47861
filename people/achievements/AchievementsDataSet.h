#pragma once
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// Where the player gets on with a stage.
ENUM(CompleteButtonAction, None, OpenPlayWindow, OpenJournal);

struct AchievementStageData {
    std::string Trigger;            // what is counted, by its name in TriggerFactoriesConfig
    int Amount = 0;                 // in all, since the first stage
    bool LocationLimited = false;   // only from one level of the core game to another
    LevelId LocationMin, LocationMax;
    int TimeLimitHours = 0;   // from the midnight before it began; after that it begins anew
    CashData Cash;
    velmora::CompleteButtonAction CompleteButtonAction = CompleteButtonAction::OpenPlayWindow;
    std::string DescrLocalizationKey;

    LevelId From() const { return LocationLimited ? LocationMin : LevelId::Start; }
    LevelId To() const { return LocationLimited ? LocationMax : LevelId::MaxValue; }
    void Describe(Fields& f);
};

/// What somebody who is further already begins with: "LVL*Guests", LVL being the levels that he has won.
struct AchievementCounterInitData {
    bool LocationFilter = false;   // only those of LocationMin to LocationMax
    LevelId LocationMin, LocationMax;
    std::string EvaloFormula;
    OrderedMap<std::string, double> ConstParametersData;
    void Describe(Fields& f);
};

struct AchievementMetaData {
    std::string Id, Icon;
    std::string Shape = "cup";   // of its trophy: pictures/trophies
    bool IsLooped = false;       // after the last stage comes the first
    std::vector<AchievementStageData> Stages;
    std::string NameLocalizationKey;   // found by the id where it is missing, as the stages' words are
    AchievementCounterInitData CounterInitData;
    void Describe(Fields& f);
    void Check();
};

struct AchievementsDataSet : ConfigDataSet {
    std::vector<AchievementMetaData> data;
    LevelId presentationMinLevel;   // from which on the player sees them; they count from the first
    void Describe(Fields& f);
    void MergeWithOverriding(const ConfigDataSet& other) override;
    void Check() const;
};

}
