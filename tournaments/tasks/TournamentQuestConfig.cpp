/*
 * Reads the task settings of race and regatta, which share one layout under two names, and checks
 * that the pool is large enough for a day's list. LimitOf then answers how many tasks a league
 * gets.
 */
#include "tournaments/tasks/TournamentQuestConfig.h"
#include "core/utils/EnumerableExtensions.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>
#include <stdexcept>

namespace velmora {

static const SettingsEntry<RaceTournamentQuestConfig> race("RaceTournamentQuestSettings");
static const SettingsEntry<TournamentQuest> regatta("TournamentQuestSettings");

void TournamentQuestConfigBase::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    // The rules are stored under a key that differs from the field's name, so they can't go
    // through FIELDS like the rest.
    f("tournamentQuestMainData", rules);
    f(FIELDS(questData, questDifficultyItem, questThemeRequirement, questLeagueTaskLimit, winPlayerCohortsConfig,
             questsExpeditionCohortsConfig));
}

// Measures each difficulty against the longest list of any league. With limits of 3, 5 and 4 it
// takes five free tasks of each, and four medium ones throw. Medium and Hard are skipped if no
// rule draws them; Easy is counted regardless. Tasks outside the free pool don't count.
void TournamentQuestConfigBase::Check() const {
    int longest = 0;
    for (const velmora::QuestLeagueTaskLimit& league : questLeagueTaskLimit) longest = std::max(longest, league.limit);
    for (QuestDifficulty difficulty : {QuestDifficulty::Easy, QuestDifficulty::Medium, QuestDifficulty::Hard}) {
        const auto isDrawn = [&](const QuestDifficultyItem& rule) { return rule.questDifficulty == difficulty; };
        if (difficulty != QuestDifficulty::Easy && std::ranges::none_of(questDifficultyItem, isDrawn)) continue;
        const auto tasks = std::ranges::count_if(
            questData, [&](const QuestData& quest) { return quest.difficulty == difficulty && quest.poolType == QuestPoolType::Free; });
        if (tasks < longest) throw std::runtime_error("a day wants more tasks than there are: " + std::string(ToText(difficulty)));
    }
}

int TournamentQuestConfigBase::LimitOf(League league) const {
    const auto* found = FindBy(questLeagueTaskLimit, league, &velmora::QuestLeagueTaskLimit::leagueType);
    // A league without an entry gets no tasks.
    return found ? found->limit : 0;
}

}
