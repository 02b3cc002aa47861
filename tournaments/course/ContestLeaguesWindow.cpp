/*
 * Lists the leagues with their tasks a day and presents, marking the league of the current
 * contest. Setup shows what is known at once; Load, run on enabling, adds the presents when the
 * answer comes.
 */
#include "tournaments/course/ContestLeaguesWindow.h"
#include "engine/ui/Text.h"
#include "tournaments/tasks/TournamentQuestController.h"

namespace velmora {

void ContestLeaguesWindow::Setup() {
    hintText->SetTerm("Contests/Leagues/Hint");
    Refresh();
}

void ContestLeaguesWindow::Refresh() {
    const ContestState* current = tasks.contest.Current();
    // Without a contest the player counts as being in Iron.
    ShowLeagues(allLeagues, current ? current->LeagueType() : League::Iron);
}

Task<> ContestLeaguesWindow::Load() {
    std::vector<LeagueIntermediateReward> fresh = co_await tasks.contest.lists.GetAllLeagueIntermediateRewards();
    // An empty answer keeps the presents known before.
    if (fresh.empty()) co_return;
    presents = std::move(fresh);
    Refresh();
}

std::string ContestLeaguesWindow::DetailsOf(League league) const {
    std::string details = Format("<sprite=pictures/icons/list> {0}", tasks.GetQuestCountByLeague(league));
    for (const LeagueIntermediateReward& one : presents)
        if (FindLeague(one.League) == league) details += Format("  <sprite=pictures/icons/present> {0}", one.Rewards.size());
    return details;
}

}
