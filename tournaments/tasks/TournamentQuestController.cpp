/*
 * Ties the general day's tasks to a contest. The contest's phase decides whether the list runs,
 * rests or is over, and its league decides how long the list is and which themes it must have. A
 * change in the contest calls Refresh, and Report sends what becomes of a task together with the
 * contest it belongs to.
 */
#include "tournaments/tasks/TournamentQuestController.h"
#include "core/analytics/AnalyticsController.h"
#include "messages/PlayerState.h"

namespace velmora {

// The base is built before the members, so its arguments must come from the parameters and not
// from the fields of the same names. The config is kept by reference and has to outlive this
// object.
TournamentQuestController::TournamentQuestController(Contest& contest, ContestTasks names, const TournamentQuestConfigBase& config)
    : DayTasks({names.saved, names.file, names.extraTask, contest.row.source}, config), contest(contest), names(names), leagues(config) {
    Listen<&TournamentQuestController::Refresh>(contest.OnChanged);
}

/// A list stays while the player looks for another union. While nobody knows of a contest all stays as it is.
DayTasks::Time TournamentQuestController::Now() const {
    switch (contest.Phase()) {
        case ContestPhase::Running: return Time::Running;
        case ContestPhase::None: return Time::Over;
        case ContestPhase::Calculation: return names.endWithCalculation ? Time::Over : Time::Resting;
        case ContestPhase::WithoutMe:
            // A list from before the present contest began is over; one drawn since then rests,
            // and can go on once the player takes part again.
            return IsListOlderThan(DateTime::FromUnixSeconds(contest.Current()->StartTime)) ? Time::Over : Time::Resting;
        case ContestPhase::Off: break;
    }
    return Time::Resting;
}

DayTasks::Wanted TournamentQuestController::TodaysList() const {
    // Without a contest the league counts as Iron, so there is still a limit to look up.
    const League league = contest.Current() ? contest.Current()->LeagueType() : League::Iron;
    Wanted wanted{leagues.LimitOf(league)};
    for (const QuestLeagueTheme& theme : leagues.questThemeRequirement)
        if (theme.leagueType == league) wanted.themes.push_back(theme);
    return wanted;
}

// Adds up completed tasks among the ended ones not yet seen. Two completed with 10 points each and
// one failed with 20 give 20. Tasks no longer in the config add nothing.
int TournamentQuestController::UnseenPoints() const {
    int points = 0;
    for (const auto& change : Seen().Data().shownQuestDeactivations)
        if (const QuestData* quest = config.Find(change.questId); quest && change.status == QuestStatus::Completed)
            points += quest->reward.GetItemAmount(contest.row.points);
    return points;
}

void TournamentQuestController::Report(const QuestData& quest, std::string_view action) {
    const ContestState* current = contest.Current();
    // The event carries the contest's id and room, so without a contest none is sent.
    if (!current) return;
    analytics.SendEvent(names.change,
                        {{"id", current->Id},
                         {"room_id", current->RoomId},
                         {"node_id", quest.id},
                         {"action", action},
                         {"type", quest.theme + ":" + std::string(ToText(quest.poolType))},
                         {"count", Seen().Data().dailyLimitDropAmount},
                         {"public_points", std::to_string(quest.reward.GetItemAmount(ItemIds::RegataPoints))}});   // a race has none
}

}
