/*
 * Gives the shared stake windows types of their own for the letters tournament, so that each can
 * be opened by its type. Where a window needs the model, Of names it; the leaderboard also
 * supplies the leagues windows that its base asks for.
 */
#pragma once
#include "core/Of.h"
#include "tournaments/stake/StakeWindows.h"
#include "tournaments/topgrade/TopGradeActiveTournamentModel.h"
#include "ui/windows/TournamentInfoWindow.h"

namespace velmora {

struct TopGradeStartCutsceneWindow : StakeCutsceneWindow {};
struct TopGradeEndCutsceneWindow : StakeCutsceneWindow {};

struct TopGradeQualificationWindow : Of<TopGradeActiveTournamentModel, StakeQualificationWindow> {};
struct TopGradeQualificationRulesWindow : TournamentInfoWindow {
    /* The base has to be named, as this Setup hides the inherited one that takes a text. */
    void Setup() { TournamentInfoWindow::Setup("TopGradeQualification"); }
};
struct TopGradeLeaderboardRulesWindow : TournamentInfoWindow {
    void Setup() { TournamentInfoWindow::Setup("TopGradeLeaderboard"); }
};
struct TopGradeLeaguesWindow : StakeLeaguesWindow {};
struct TopGradeChangeLeagueWindow : ChangeLeagueWindow {};

class TopGradeLeaderboardWindow : public Of<TopGradeActiveTournamentModel, StakeLeaderboardWindow> {
    Task<> ShowLeagues() override { return windows.ShowWindowCoroutine<TopGradeLeaguesWindow>("top_grade", Id()); }
    Task<> ShowChangeLeague(League from, League to) override {
        return windows.ShowWindowCoroutine<TopGradeChangeLeagueWindow>("top_grade", from, to);
    }
};

}
