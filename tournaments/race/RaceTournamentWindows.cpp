#include "tournaments/race/RaceTournamentWindows.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<RaceTournamentMainWindow> mainWindow(WindowType::RaceTournamentMainWindow);
static const WindowClass<RaceTournamentAnnounceWindow> announce(WindowType::RaceTournamentAnnounceWindow);
static const WindowClass<RaceTournamentLeagueWindow> leagues(WindowType::RaceTournamentLeagueWindow);
static const WindowClass<RaceTournamentChangeLeagueWindow> change(WindowType::RaceTournamentChangeLeagueWindow);
static const WindowClass<RaceTournamentInfoWindow> rules(WindowType::RaceTournamentInfoWindow);

void RaceTournamentAnnounceWindow::OnAgreeButtonClick() {
    Hide();
    windows.ShowWindow<RaceTournamentMainWindow>("announce");
}

}
