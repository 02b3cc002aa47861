#pragma once
#include "meta/quests/QuestPool.h"

namespace velmora {

struct HotelQuestMilestoneData {
    int index = 0;   // from 1, rising with the score
    CashData reward;
    int score = 0;   // points that reach it
    void Describe(Fields& f) { f(FIELDS(index, reward, score)); }
};

/// The hotel quests of one hotel. They stand in its balance. Times are in minutes.
struct HotelQuestMainData {
    QuestUnlockConditionsData launchCondition;
    int duration = 0;
    CashData secondChanceCost;
    int mainQuestCount = 0, sideQuestCount = 0;   // so many are drawn; "Free" quests are main ones, "Paid" quests side ones
    int sideResetTimer = 0;                       // then others come in their place
    std::vector<HotelQuestMilestoneData> milestones;
    std::vector<QuestData> questData;
    std::vector<QuestDifficultyItem> questDifficultyItems;
    CohortsConfigCollection winPlayerCohortsConfig;
    std::vector<QuestThemeRequirement> hotelQuestThemeRequirements;
    int cohortActiveDaysCount = 0;
    std::string skinId;   // a group of the content
    int secondChanceDuration = 0;

    void Describe(Fields& f);
    void Check() const;
};

}
