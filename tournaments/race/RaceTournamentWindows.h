/*
 * Declares the windows of the race, mostly shared contest windows bound to the race's own
 * controllers. Only the announcement has a course of its own: being shown marks it as seen, and
 * agreeing leads to the main window. RaceParts gathers the types for the shared lobby steps.
 */
#pragma once
#include "core/Of.h"
#include "meta/ranking/LeagueWindows.h"
#include "tournaments/course/ContestLeaguesWindow.h"
#include "tournaments/course/ContestWindow.h"
#include "tournaments/tasks/TournamentQuestController.h"
#include "ui/windows/AgreeWindowBase.h"
#include "ui/windows/TournamentInfoWindow.h"

namespace velmora {

/// Ten cars on a road past the hotels.
struct RaceTournamentMainWindow : Of<RaceTournamentQuestController, ContestWindow> {};

/// The race has begun.
class RaceTournamentAnnounceWindow : public AgreeWindowBase {
public:
    void BackgroundClicked() override {
        // A tap beside the window counts as agreement, but not while the window may not be hidden.
        if (CanHide()) OnAgreeButtonClick();
    }

private:
    // Marked on showing, not on agreeing, so it counts as seen however the player leaves it.
    void HandleWindowShown() override { race.SetAnnounceShown(); }
    void OnAgreeButtonClick() override;
    RaceTournamentFacade& race = Inject();
    WindowManager& windows = Inject();
};

struct RaceTournamentLeagueWindow : Of<RaceTournamentQuestController, ContestLeaguesWindow> {};

struct RaceTournamentChangeLeagueWindow : ChangeLeagueWindow {};

struct RaceTournamentInfoWindow : TournamentInfoWindow {
    void Setup() { TournamentInfoWindow::Setup("RaceTournament"); }
};

/// What makes up a race, for all that it shares with regattas.
struct RaceParts {
    static constexpr std::string_view door = "race";
    using Contest = RaceTournamentFacade;
    using Tasks = RaceTournamentQuestController;
    using MainWindow = RaceTournamentMainWindow;
    using AnnounceWindow = RaceTournamentAnnounceWindow;
    using ChangeLeagueWindow = RaceTournamentChangeLeagueWindow;
};

}
