/*
 * Runs the contest window: which of its three tabs may be opened, what its head shows, and the
 * score widget. Both Setup calls settle first whether an ended contest is shown, because CanOpen,
 * Shown and the head go by that. From then on the contest's changes and the tabs' openings lead to
 * Refresh, which moves the player off a page that has closed and sets buttons and head anew. The
 * pages listen to the contest for themselves and draw again when it changes.
 */
#include "tournaments/course/ContestWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "tournaments/tasks/TournamentQuestController.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/Tabs.h"
#include "ui/widgets/ToastNotifications.h"
#include <algorithm>

namespace velmora {

template struct Components<ContestScoreWidget>;

static constexpr ContestTab allTabs[] = {ContestTab::Task, ContestTab::Race, ContestTab::Rating};

ContestWindow::ContestWindow(TournamentQuestController& tasks) : contest(tasks.contest), tasks(tasks) {}

void ContestWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(startInfo, pageTabs, widgets, league, leagueName, milestonesText, timer, countingNote, closedRace));
}

/// Whose tasks are all done wants to see the race, unless one has ended that he has not seen yet.
void ContestWindow::Setup(ContestTab tab) {
    // A window that showed an end before would otherwise keep its tasks closed.
    over.reset();
    if (tab == ContestTab::Task && tasks.QuestsAreOver() && tasks.Seen().Data().shownQuestDeactivations.empty() &&
        CanOpen(ContestTab::Race))
        tab = ContestTab::Race;
    Open(tab);
}

void ContestWindow::Setup(Contest::End end) {
    over = std::move(end);
    Open(ContestTab::Race);
}

void ContestWindow::OnEnable() {
    Listen<&ContestWindow::Refresh>(contest.OnChanged);
    Listen<&ContestWindow::Refresh>(pageTabs->OnOpen);
    Listen<&ContestWindow::TellWhyClosed>(closedRace->OnClick);
    timer->CountDown([this] { return contest.TournamentTimeLeft(); });
    if (!over) contest.Refresh();
    Refresh();
}

bool ContestWindow::IsRaceOn() const { return !over && contest.TournamentTimeLeft() > TimeSpan(); }

// Tabs

bool ContestWindow::CanOpen(ContestTab tab) const {
    if (over) return tab != ContestTab::Task;
    return tab == ContestTab::Rating || (tab == ContestTab::Race ? IsCourseOpen() : IsRaceOn());
}

void ContestWindow::Open(ContestTab tab) {
    // Rating passes CanOpen in either state, so the search finds a tab. Asked for Task when the
    // contest is over, it takes Race, the next in order.
    if (!CanOpen(tab)) tab = *std::ranges::find_if(allTabs, [this](ContestTab other) { return CanOpen(other); });
    pageTabs->Open(int(tab));
}

bool ContestWindow::IsCourseOpen() const { return IsRaceOn() && contest.IsQualified(); }
bool ContestWindow::IsOpen(ContestTab tab) const { return pageTabs->Opened() == int(tab); }

/// Who looks at a page that ends goes on to another. One that has just opened may hold the window, and its head belongs to it already.
void ContestWindow::Refresh() {
    if (IsAnimating()) return ShowHeader(Shown());
    // Race is only asked for: once that is closed too, Open takes the first tab that can be
    // opened.
    if (!CanOpen(ContestTab(pageTabs->Opened()))) return Open(ContestTab::Race);
    const bool hasNoPoints = IsRaceOn() && !contest.IsQualified();
    // Without points the race's tab keeps its button, so that closedRace has something to lie
    // over.
    for (ContestTab tab : allTabs) pageTabs->ShowButton(int(tab), CanOpen(tab) || (tab == ContestTab::Race && hasNoPoints));
    closedRace->SetActive(hasNoPoints && !CanOpen(ContestTab::Race));
    ShowHeader(Shown());
}

/// His first points may wait for the network.
void ContestWindow::TellWhyClosed() { toasts.Invoke(contest.PointsOnTheirWay() > 0 ? "Contests/Union/Offline" : startInfo); }

// Its head

bool ContestWindow::CanShow(ContestWidget widget) const {
    switch (widget) {
        case ContestWidget::Score: return IsRaceOn() && !IsOpen(ContestTab::Race);
        case ContestWidget::IntermediateReward: return IsRaceOn() && IsOpen(ContestTab::Race);
        case ContestWidget::Timer: return IsRaceOn();
        case ContestWidget::League: return !over && Shown();
    }
    return false;
}

void ContestWindow::ShowHeader(const ContestState* shown) {
    // The index is the ContestWidget value, so the template must list them as Score, League,
    // IntermediateReward, Timer.
    for (int widget = 0; widget < int(widgets.size()); ++widget) widgets[std::size_t(widget)]->SetActive(CanShow(ContestWidget(widget)));
    countingNote->SetActive(!over && contest.Phase() == ContestPhase::Calculation);
    if (!shown) return;
    league->Show(shown->LeagueType());
    leagueName->SetTerm("Leagues/" + std::string(NameOf(shown->LeagueType())));
    milestonesText->SetText(Format("{0}/{1}", shown->ReachedMilestones(), shown->IntermediateRewards.size()));
}

// What stands in it

void ContestPageView::OnEnable() {
    Listen<&ContestPageView::Refresh>(Window().contest.OnChanged);
    Refresh();
}

int ContestScoreWidget::GetTargetAmount() const {
    const ContestState* current = Shown().Current();
    const std::vector<Ranking::Row> rows = current ? Shown().Rows(*current) : std::vector<Ranking::Row>();
    const int me = IndexOfMe(rows);
    const int all = me < 0 ? Shown().Score() : rows[std::size_t(me)].score;   // his first points put him on it
    const Ref<ContestWindow> window = node->FindAbove<ContestWindow>();
    // With 130 points of which 30 are unseen, the tasks' tab shows 100 and the others 130. The
    // floor keeps it at 0 when the board knows of fewer points than are unseen.
    return window->IsOpen(ContestTab::Task) ? std::max(0, all - window->tasks.UnseenPoints()) : all;
}

void ContestScoreWidget::OnEnable() {
    Listen<&ContestScoreWidget::UpdateForce>(Shown().OnChanged);
    // The target depends on the open tab, so a change of tab has to set the widget up again.
    Listen<&ContestScoreWidget::OnTabOpened>(node->FindAbove<ContestWindow>()->Pages().OnOpen);
    BanknotesBalanceWidgetBase::OnEnable();
}

}
