#pragma once
#include "meta/quests/QuestData.h"
#include "state/configs/ConfigFilter.h"
#include "state/stats/PlayerStatistics.h"

namespace velmora {

/// How many quests of a theme a draw wants.
struct QuestThemeRequirement {
    int difficulty = 0;   // read by nobody
    std::string theme;
    int count = 0;
    QuestPoolType poolType{};
    void Describe(Fields& f) { f(FIELDS(difficulty, theme, count, poolType)); }
};

/// Gives its difficulty to players of these cohorts for whom the filter and the conditions hold, and to those of none. The last one that
/// fits counts.
struct QuestDifficultyItem {
    QuestDifficulty questDifficulty{};
    std::string winPlayerCohort, questsExpeditionCohort;
    ConfigFilter filter;
    ConditionContainers conditions;
    void Describe(Fields& f) { f(FIELDS(questDifficulty, winPlayerCohort, questsExpeditionCohort, filter, conditions)); }
};

/// From what, and how, the quests are drawn that a player gets.
struct QuestDraw {
    std::vector<const QuestData*> quests;
    std::vector<QuestThemeRequirement> themes;
    QuestDifficulty difficulty{};
    std::vector<std::string> used;   // others are taken first
    bool skipUsed = false;           // and these never
    int maxQuests = 0;
    std::string (*familyOf)(std::string_view questId) = nullptr;   // never two of a family; those without one don't count
};
/// What the themes want comes first; others fill up to the most.
std::vector<const QuestData*> CalculateQuestPool(const QuestDraw& draw);
QuestDifficulty CalculateQuestDifficulty(const std::vector<QuestDifficultyItem>& rules, const std::optional<std::string>& winCohort,
                                         const std::optional<std::string>& expeditionCohort = {});

}
