#pragma once
#include "messages/tournament-grpc-model/model.h"
#include "meta/quests/DayTasks.h"
#include "state/configs/ConfigDataSet.h"

namespace velmora {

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
struct TournamentQuestConfigBase : ConfigDataSet, DayTasksConfig {
    std::vector<QuestLeagueTheme> questThemeRequirement;
    std::vector<velmora::QuestLeagueTaskLimit> questLeagueTaskLimit;

    int LimitOf(League league) const;
    void Describe(Fields& f);
    void Check() const;   // each league has a limit, and enough tasks of each difficulty
};
struct RaceTournamentQuestConfig : TournamentQuestConfigBase {};
struct TournamentQuest : TournamentQuestConfigBase {};   // of the regatta

}
