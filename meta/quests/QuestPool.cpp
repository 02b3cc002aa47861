/*
 * Draws a random set of quests for a player and picks the difficulty to draw at. Quests are first
 * narrowed to those that fit, then themes take their share, and the rest fills up to the maximum.
 */
#include "meta/quests/QuestPool.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/object/Inject.h"
#include "state/conditions/ConditionProvider.h"
#include <algorithm>

namespace velmora {

static bool Holds(const ConditionContainers& rules) {
    ConditionProvider& conditions = Inject();
    return conditions.AreAllConditionsMet(rules);
}

std::vector<const QuestData*> CalculateQuestPool(const QuestDraw& draw) {
    std::vector<const QuestData*> eligible = draw.quests, pool;
    std::erase_if(eligible, [&](const QuestData* quest) {
        return quest->difficulty != draw.difficulty || !Holds(quest->unlockConditions.conditions);
    });
    auto isFamilyIn = [&](const QuestData& quest) {
        // An empty family never clashes, so quests without one can be drawn together.
        const std::string family = draw.familyOf ? draw.familyOf(quest.id) : "";
        return !family.empty() && std::ranges::any_of(pool, [&](const QuestData* other) { return draw.familyOf(other->id) == family; });
    };
    auto add = [&](int count, auto isWanted) {
        Random::Shared().Shuffle(eligible);
        for (const QuestData* quest : eligible)
            if (count > 0 && int(pool.size()) < draw.maxQuests && !Contains(pool, quest) && !isFamilyIn(*quest) && isWanted(*quest))
                pool.push_back(quest), --count;
        // What is left of the count tells the caller how many were not found.
        return count;
    };
    auto isNew = [&](const QuestData& quest) { return !Contains(draw.used, quest.id); };
    for (const QuestThemeRequirement& theme : draw.themes) {
        const int missing = add(theme.count, [&](const QuestData& quest) { return quest.theme == theme.theme && isNew(quest); });
        // If a theme wants 3 and only 2 unused quests fit, the missing 1 is sought among all of
        // that theme, used ones included.
        if (!draw.skipUsed) add(missing, [&](const QuestData& quest) { return quest.theme == theme.theme; });
    }
    // The maximum serves as the count, but add also stops at the pool's full size.
    add(draw.maxQuests, [&](const QuestData& quest) { return !draw.skipUsed || isNew(quest); });
    return pool;
}

QuestDifficulty CalculateQuestDifficulty(const std::vector<QuestDifficultyItem>& rules, const std::optional<std::string>& winCohort,
                                         const std::optional<std::string>& expeditionCohort) {
    IConfigFilterJudge& players = Inject();
    QuestDifficulty difficulty = QuestDifficulty::Easy;
    // There is no early exit, so a later fitting rule overrides an earlier one; Easy stays if none
    // fits. A cohort that isn't given doesn't restrict the rules.
    for (const QuestDifficultyItem& rule : rules)
        if ((!winCohort || *winCohort == rule.winPlayerCohort) && (!expeditionCohort || *expeditionCohort == rule.questsExpeditionCohort) &&
            players.Check(rule.filter) && Holds(rule.conditions))
            difficulty = rule.questDifficulty;
    return difficulty;
}

}
