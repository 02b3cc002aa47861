#pragma once
#include "tournaments/contest/UnionContests.h"
#include "tournaments/tasks/TournamentQuestController.h"
#include "tournaments/window/ContestLeaguesWindow.h"
#include "tournaments/window/ContestWindow.h"
#include "ui/windows/TournamentInfoWindow.h"

namespace velmora {

/// The yachts of unions on the sea.
class RegataMainWindow : public ContestWindow {
public:
    explicit RegataMainWindow(RegataTournamentController& regatta = Inject(), RegataTournamentQuestController& tasks = Inject())
        : ContestWindow(regatta, tasks) {}
};

struct RegataLeagueWindow : ContestLeaguesWindow {
    explicit RegataLeagueWindow(RegataTournamentController& regatta = Inject(), RegataTournamentQuestController& tasks = Inject())
        : ContestLeaguesWindow(regatta, tasks) {}
};

struct RegataChangeLeagueWindow : ChangeLeagueWindow {};

struct RegataInfoWindow : TournamentInfoWindow {
    void Setup() { TournamentInfoWindow::Setup(TournamentInfoWindowTypes::Regata); }
};

}
