/*
 * Runs the unions' window: membership decides which page lies behind the first tab, and the
 * tournament's tab comes and goes with its state. Setup prepares either a plain opening or the
 * result of an ended tournament, which is kept in over. Drawing is a chain: OnTabOpened calls
 * Refresh, and Refresh calls OnTick. Updates of the union enter it at Refresh and the seconds at
 * OnTick, so each redraws no more than it has to.
 */
#include "people/unions/windows/UnionsMainWindow.h"
#include "core/analytics/AnalyticsController.h"
#include "core/time/Ticker.h"
#include "engine/record/Fields.h"
#include "people/unions/UnionController.h"
#include "tournaments/contest/UnionContests.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/Tabs.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<UnionsMainWindow> mainWindow;

void UnionsMainWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(pageTabs, noUnionPage, myUnionPage, chatNews, tournamentTimer));
}

void UnionsMainWindow::Setup(UnionsMainWindowTabType tab) {
    // A result from an earlier opening has to go, or it would keep the tournament's tab visible
    // and its timer hidden.
    over.reset();
    // With no page remembered, OnTabOpened reports the page again, even if it was the last one
    // seen before.
    shownPage.clear();
    ActivateWindowMode(tab);
}

void UnionsMainWindow::Setup(ContestState ended) {
    over = std::move(ended);
    shownPage.clear();
    pageTabs->Restart(int(UnionsMainWindowTabType::Tournament));
}

void UnionsMainWindow::OnEnable() {
    Listen<&UnionsMainWindow::Refresh>(unions.OnUnionStateUpdated);
    // Leaving leads to the first tab, since Refresh takes the chat's button from a player without
    // a union.
    Listen<&UnionsMainWindow::OnLeaveUnion>(unions.OnLeaveUnion);
    Listen<&UnionsMainWindow::OnTabOpened>(pageTabs->OnOpen);
    Listen<&UnionsMainWindow::OnTick>(ticker.OnOneSecondTickUnscaled);
    if (!unions.IsAnnounceShowed()) unions.SetAnnounceShowed();   // who has come in has heard of unions
    unions.MarkNewsSeen(UnionNewsPlace::MainWindow);
    OnTabOpened();
}

void UnionsMainWindow::ActivateWindowMode(UnionsMainWindowTabType tab) { pageTabs->Open(int(tab)); }

/// Who joins comes from the list into his union, and back when he leaves.
void UnionsMainWindow::Refresh() {
    if (IsAnimating()) return;
    const bool isMember = unions.IsPlayerUnionMember();
    noUnionPage->SetActive(!isMember);
    myUnionPage->SetActive(isMember);
    pageTabs->ShowButton(int(UnionsMainWindowTabType::Chat), isMember);
    chatNews->SetActive(unions.HasNews(UnionNewsPlace::Chat));
    if (isMember) unions.SetWelcomed();   // he sees where he is
    OnTick();
}

/// The tournament has a tab as long as there is something to see, and its time runs there.
void UnionsMainWindow::OnTick() {
    if (IsAnimating()) return;
    // A result on show outranks a running tournament: the tab stays visible, but the timer is
    // hidden.
    const bool isRunning = tournament.Current() && !over;
    const TimeSpan left = tournament.TournamentTimeLeft();
    pageTabs->ShowButton(int(UnionsMainWindowTabType::Tournament),
                         over || (tournament.IsFeatureActive() && (isRunning || tournament.Ending() || tournament.LastCompleted())));
    tournamentTimer->SetActive(isRunning);
    // With 90 seconds left the timer gets 90; at zero or below it gets the time of the calculation
    // instead.
    tournamentTimer->Set(left > TimeSpan() ? left : tournament.CalculationTimeLeft());
}

void UnionsMainWindow::OnTabOpened() {
    Refresh();
    // Indexed by the open tab, so the order must match UnionsMainWindowTabType: Union is 0,
    // Tournament is 3. A new tab needs a name here, too.
    static constexpr const char* pages[] = {"union", "chat", "rating", "tournament"};
    std::string page = pages[pageTabs->Opened()];
    if (pageTabs->Opened() == 0 && unions.IsPlayerUnionMember()) page = "myunion";
    // The exchange yields the page before: "chat" after "chat" sends nothing, while "myunion"
    // after "union" counts as a new page though the tab is the same.
    if (std::exchange(shownPage, page) == page) return;
    analytics.SendCustomEvent("window_open", {{"name", page}, {"type", "internal_window_activation"}, {"source", "unions_main"}});
}

}
