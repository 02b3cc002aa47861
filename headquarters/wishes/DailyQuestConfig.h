#pragma once
#include "meta/quests/QuestPool.h"
#include "state/configs/ConfigDataSet.h"

namespace velmora {

/// A wish of the house.
struct DailyQuest : QuestData {
    CashData adReward;                     // comes with the other one for who watches a film
    CashData altReward;                    // in place of the other one once the house is complete; none without a name
    bool excludeFromGeneralPool = false;   // never drawn
    void Describe(Fields& f) {
        QuestData::Describe(f);
        f(FIELDS(adReward, altReward, excludeFromGeneralPool));
    }
};

struct DailyQuestMainData {
    QuestUnlockConditionsData launchCondition;
    std::vector<QuestThemeRequirement> questPoolSettings;
    std::vector<QuestDifficultyItem> questDifficultyItems;
    CohortsConfigCollection winPlayerCohortsConfig;
    int cohortActiveDaysCount = 0;
    int questPoolCount = 0;   // so many at once
    std::vector<std::string> firstLaunchQuestIds;
    void Describe(Fields& f) {
        f(FIELDS(launchCondition, questPoolSettings, questDifficultyItems, winPlayerCohortsConfig, cohortActiveDaysCount, questPoolCount,
                 firstLaunchQuestIds));
    }
};

struct DailyQuestConfig : ConfigDataSet {
    DailyQuestMainData mainData;
    std::vector<DailyQuest> questData;
    const DailyQuest* Find(std::string_view questId) const;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(mainData, questData));
    }
};

/// "WinLevels_Easy" and "WinLevelsInRow_Medium" are of one family, and so are all that are about films. Empty: it has none.
std::string FamilyOfDailyQuest(std::string_view questId);

}
