#pragma once
#include "meta/quests/DayTasks.h"
#include "meta/quests/QuestContentProvider.h"
#include "tournaments/contest/Contest.h"
#include "tournaments/tasks/TournamentQuestConfig.h"

namespace velmora {

/// What belongs to the tasks of one contest.
struct ContestTasks {
    Shared<TournamentQuestData> PlayerState::*saved;
    std::string_view file;
    std::string_view extraTask;   // the name of its price
    std::string_view change;      // the event that tells of a task
    bool endWithCalculation;      // or with the contest
};

/// What another member of the union does.
struct TaskOfMember {
    std::string questId, avatar, name;
    int progress = 0;
};

/// The pictures of the tasks. Race and regatta share them.
struct TournamentQuestContentProvider : QuestContentProvider {
    TournamentQuestContentProvider() : QuestContentProvider("tournament_quest_common", "TournamentQuestContentConfig") {}
};

/// The day's tasks of a contest. They bring points to it, and how many there are depends on its league.
class TournamentQuestController : public DayTasks {
public:
    TournamentQuestController(Contest& contest, ContestTasks names, const TournamentQuestConfigBase& config);

    /// Where several gather points together: what the others do, as it was said last.
    virtual std::vector<TaskOfMember> GetTasksOfMembers() const { return {}; }
    virtual void AskForTasksOfMembers() {}
    int GetQuestCountByLeague(League league) const { return leagues.LimitOf(league); }
    int UnseenPoints() const;   // of tasks that are done

    Contest& contest;

private:
    Time Now() const override;
    TimeSpan TimeLeft() const override { return contest.TournamentTimeLeft(); }
    Wanted TodaysList() const override;
    bool IsListKnown() const override { return contest.IsLeagueKnown(); }
    void Report(const QuestData& quest, std::string_view action) override;

    const ContestTasks names;
    const TournamentQuestConfigBase& leagues;
    AnalyticsController& analytics = Inject();
};

struct RaceTournamentQuestController : TournamentQuestController {
    RaceTournamentQuestController();
};

/// The union is told which task its member does.
class RegataTournamentQuestController : public TournamentQuestController {
public:
    RegataTournamentQuestController();
    std::vector<TaskOfMember> GetTasksOfMembers() const override;
    void AskForTasksOfMembers() override;

private:
    void TellUnion();
    std::optional<std::string> told;   // not yet: the union may still see one that is over
};

}
