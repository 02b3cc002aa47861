/*
 * Keeps the unions' button in the lobby up to date: the icon of the player's union or a welcome
 * picture, the dot for news and the tournament's timer. A change in the union's state goes to
 * Refresh, which draws the icon and then has the dot refreshed. A press opens the main window.
 */
#include "people/unions/windows/UnionsLobbyButtonWidget.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "people/unions/UnionController.h"
#include "people/unions/windows/UnionsMainWindow.h"
#include "tournaments/contest/UnionContests.h"
#include "ui/lobby/NewPoints.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<UnionsLobbyButtonWidget>;

void UnionsLobbyButtonWidget::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(unionIcon, tournamentTimer, points, newsMark));
}

void UnionsLobbyButtonWidget::OnEnable() {
    Listen<&UnionsLobbyButtonWidget::Refresh>(unions.OnUnionStateUpdated);
    Refresh();
    LobbyButton::OnEnable();
}

void UnionsLobbyButtonWidget::Refresh() {
    unionIcon->SetSprite(unions.Union() ? unions.GetIcon(unions.Union()->avatar) : "pictures/unionhouse/welcome");
    RefreshDot();
}

Task<> UnionsLobbyButtonWidget::Answer() {
    using enum UnionsMainWindowTabType;
    // A member lands in the chat, anyone else on the first tab, where the list of unions is.
    return windows.ShowWindowCoroutine<UnionsMainWindow>("lobby", unions.IsPlayerUnionMember() ? Chat : Union);
}

bool UnionsLobbyButtonWidget::HasDot() {
    // The timer is updated whenever the dot is asked for, so this is more than a query.
    ShowTournament();
    return unions.HasNews(UnionNewsPlace::MainWindow);
}

void UnionsLobbyButtonWidget::ShowTournament() {
    const ContestPhase phase = tournament.Phase();
    const bool isRunning = phase == ContestPhase::Running;
    tournamentTimer->SetActive(isRunning || phase == ContestPhase::Calculation);
    // Outside the two phases the calculation time is set as well, but the timer is hidden then.
    tournamentTimer->Set(isRunning ? tournament.TournamentTimeLeft() : tournament.CalculationTimeLeft());
}

Task<> UnionsLobbyButtonWidget::AnimateScore(int gained, std::string picture) { return points->Fly(gained, std::move(picture)); }

}
