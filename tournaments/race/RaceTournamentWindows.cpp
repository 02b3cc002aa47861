/*
 * Makes the race's five windows known through static objects, and leads from the announcement to
 * the race itself.
 */
#include "tournaments/race/RaceTournamentWindows.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<RaceTournamentMainWindow> mainWindow;
static const WindowClass<RaceTournamentAnnounceWindow> announce;
static const WindowClass<RaceTournamentLeagueWindow> leagues;
static const WindowClass<RaceTournamentChangeLeagueWindow> change;
static const WindowClass<RaceTournamentInfoWindow> rules;

void RaceTournamentAnnounceWindow::OnAgreeButtonClick() {
    // The announcement goes first, so that the main window does not open behind it.
    Hide();
    windows.ShowWindow<RaceTournamentMainWindow>("announce");
}

}
