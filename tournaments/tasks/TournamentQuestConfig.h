#pragma once
#include "events/quests/QuestPool.h"
#include "messages/tournament-grpc-model/model.h"
#include "state/configs/ConfigDataSet.h"

namespace velmora {

struct TournamentQuestMainData {
    int additionalQuestCostCrystals = 0;
    bool useAllPaidQuestInPool = false;   // no limit, and any of them may come
    int additionalQuestLimit = 0;         // a day
    int cohortActiveDaysCount = 0;
    void Describe(Fields& f) { f(FIELDS(additionalQuestCostCrystals, useAllPaidQuestInPool, additionalQuestLimit, cohortActiveDaysCount)); }
};

/// So many tasks a day in a league.
struct QuestLeagueTaskLimit {
    League leagueType{};
    int limit = 0;
    void Describe(Fields& f) { f(FIELDS(leagueType, limit)); }
};
struct QuestLeagueTheme : QuestThemeRequirement {
    League leagueType{};
    void Describe(Fields& f) {
        f(FIELDS(leagueType));
        QuestThemeRequirement::Describe(f);
    }
};

/// The tasks of a contest, and how a day's list is drawn from them.
struct TournamentQuestConfigBase : ConfigDataSet {
    velmora::TournamentQuestMainData tournamentQuestMainData;
    std::vector<QuestData> questData;
    std::vector<QuestDifficultyItem> questDifficultyItem;
    std::vector<QuestLeagueTheme> questThemeRequirement;
    std::vector<velmora::QuestLeagueTaskLimit> questLeagueTaskLimit;
    CohortsConfigCollection winPlayerCohortsConfig;

    int LimitOf(League league) const;
    const QuestData* Find(std::string_view questId) const;
    void Describe(Fields& f);
    void Check() const;   // each league has a limit, and enough tasks of each difficulty
};
struct RaceTournamentQuestConfig : TournamentQuestConfigBase {};
struct TournamentQuest : TournamentQuestConfigBase {};   // of the regatta

}
