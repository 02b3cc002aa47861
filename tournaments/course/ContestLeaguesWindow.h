#pragma once
#include "meta/ranking/LeagueWindows.h"
#include "tournaments/contest/Contest.h"

namespace velmora {

class TournamentQuestController;

/// What each league offers: tasks a day, and presents on the way.
class ContestLeaguesWindow : public LeaguesWindow {
public:
    void Setup();

protected:
    explicit ContestLeaguesWindow(TournamentQuestController& tasks) : tasks(tasks) {}
    void OnEnable() override { Run(Load()); }

private:
    void Refresh();
    Task<> Load();
    std::string DetailsOf(League league) const override;

    TournamentQuestController& tasks;
    std::vector<LeagueIntermediateReward> presents;
};

}
