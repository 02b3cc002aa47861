/*
 * Runs the regatta's windows and the pennant in the club house. The announcement decides in Setup
 * whether a regatta runs and whether the player belongs to it, and texts, buttons and the way
 * onward follow from these two answers. The pennant opens the main window or the announcement, and
 * the main window listens for taps on unions and for the player leaving his own.
 */
#include "tournaments/regatta/RegataWindows.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "meta/ranking/Leaderboard.h"
#include "people/unions/UnionController.h"
#include "people/unions/windows/UnionFullInfoWindow.h"
#include "people/unions/windows/UnionsMainWindow.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<RegataMainWindow> mainWindow;
static const WindowClass<RegataAnnounceWindow> announce;
static const WindowClass<RegataLeagueWindow> leagues;
static const WindowClass<RegataChangeLeagueWindow> change;
static const WindowClass<RegataInfoWindow> rules;

/// Whoever is curious about another union taps it.
void RegataMainWindow::OnEnable() {
    // Both boards lead to the same handler, so a tap on either opens the union.
    for (const char* board : {"courseBoard", "firstBoard"})
        Listen<&RegataMainWindow::OnUnionTap>(node->FindNode(board)->Get<Leaderboard>()->OnTap);
    Listen<&RegataMainWindow::OnLeaveUnion>(unions.OnLeaveUnion);
    ContestWindow::OnEnable();
}

/// The yacht sails on without him.
void RegataMainWindow::OnLeaveUnion() {
    // Once the regatta is over the window stays, and its result can still be looked at.
    if (!Over()) Hide(true);
}

void RegataMainWindow::OnUnionTap(const Ranking::Row& tapped) {
    // Offline the tap does nothing.
    if (press.IsOnline()) windows.ShowWindow<UnionFullInfoWindow>("regatta", tapped.id);
}

void RegataAnnounceWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(text, timerHolder, timerText, startButton, joinUnionButton, closeButton));
}

void RegataAnnounceWindow::Setup() {
    regatta.File().Set(&ContestData::isPreviewShown, true);   // it may lead to the club house, which would tell it again
    isRunning = regatta.TournamentTimeLeft() > TimeSpan();
    isMember = !regatta.row.me().empty();
    // Exactly one of the three buttons shows: start for a member, join for others while it runs,
    // close when none runs. So a player without a union sees the text, the timer and the join
    // button.
    text->SetTerm(isRunning ? "Contests/Regatta/Announce/Text" : "Contests/Regatta/Announce/Soon");
    timerHolder->SetActive(isRunning);
    startButton->SetActive(isRunning && isMember);
    joinUnionButton->SetActive(isRunning && !isMember);
    closeButton->SetActive(!isRunning);
    // The time left is asked for anew through the function, while isRunning stays as Setup found
    // it; the buttons do not change under an open window.
    timerText->CountDown([this] { return regatta.TournamentTimeLeft(); });
}

void RegataAnnounceWindow::OnEnable() {
    for (const Ref<Button>& button : {startButton, joinUnionButton, closeButton}) Listen<&RegataAnnounceWindow::GoOn>(button->OnClick);
}

void RegataAnnounceWindow::HandleWindowShown() {
    // A preview between two regattas must not count as the announcement of the next one.
    if (isRunning) regatta.SetAnnounceShown();
}

std::function<void()> RegataAnnounceWindow::CreateCommand() {
    // Takes the way of a tap on the background, with its check of CanHide.
    return [this] { BackgroundClicked(); };
}

void RegataAnnounceWindow::GoOn() {
    Hide();
    if (isRunning && isMember) windows.ShowWindow<RegataMainWindow>("announce");
    // If the club house is already open beneath, hiding is enough to bring him there.
    if (isRunning && !isMember && !windows.TryGetOpenedWindow<UnionsMainWindow>())
        windows.ShowWindow<UnionsMainWindow>("regatta");
}

/// The pennant at the club house. It leads to the union's yacht once she sails, and tells of the regatta until then.
class RegataUnionWindowWidget : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(pennant, timerHolder, timerText, tooltip)); }

private:
    void OnEnable() override {
        Listen<&RegataUnionWindowWidget::Refresh>(regatta.OnChanged);
        timerText->CountDown([this] { return regatta.TournamentTimeLeft(); });
        Listen<&RegataUnionWindowWidget::Open>(pennant->OnClick);
        Refresh();
        // Asked before the wait: once the club house is shown, the preview step may set the flag,
        // and a later look would find it already set.
        if (regatta.IsFeatureActive() && !regatta.File().Data().isPreviewShown) Run(Explain());
    }
    Task<> Explain() {
        co_await Until([this] { return node->FindAbove<UnionsMainWindow>()->IsShown(); });
        tooltip->ShowTooltip();
    }
    void Refresh() {
        pennant->SetActive(regatta.IsFeatureActive());
        timerHolder->SetActive(regatta.TournamentTimeLeft() > TimeSpan());
    }
    void Open() {
        // Needs both the announcement seen and a place in the regatta; everyone else is told first
        // how things stand.
        if (regatta.IsAnnounceShown() && regatta.IsQualified()) windows.ShowWindow<RegataMainWindow>("union");
        else windows.ShowWindow<RegataAnnounceWindow>("union");
    }

    Ref<Button> pennant;
    Ref<Node> timerHolder;
    Ref<PrettyTimer> timerText;
    Ref<TooltipSummoner> tooltip;
    RegataTournamentController& regatta = Inject();
    WindowManager& windows = Inject();
};

template struct Components<RegataUnionWindowWidget>;
}
