/*
 * Lets the player pick among the lives that his union has given him and take them. The summoner
 * watches the union state, shows a mark while lives are waiting and opens the window. The window
 * copies the waiting lives, draws a row for each and alone holds the ids that are ticked; a tapped
 * row only reports its id. Accepting sends those ids to the UnionController, and each state update
 * redraws the list.
 */
#include "people/unions/lives/UnionDonatedLifeWindow.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/AtEnd.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "people/unions/UnionController.h"
#include "state/wallet/LivesController.h"
#include "ui/people/NameText.h"
#include "ui/people/PlayerFace.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/widgets/TimeLabels.h"

namespace velmora {

template struct Components<UnionDonatedLifeItemWidget, UnionDonatedLifeWindow, UnionDonatedLifeSummonerWidget>;

// One life

void UnionDonatedLifeItemWidget::Describe(Fields& f) { f(FIELDS(avatar, username, lifetime, toggle)); }

// The tap goes to the window, which decides. Whether the toggle is on comes back through Show.
void UnionDonatedLifeItemWidget::OnCreate() { Listen<&UnionDonatedLifeItemWidget::Tap>(toggle->OnClick); }

void UnionDonatedLifeItemWidget::OnEnable() {
    Ticker& ticker = Inject();
    Listen<&UnionDonatedLifeItemWidget::Tick>(ticker.OnOneSecondTickUnscaled);
}

// Keeps a copy for the ticks to come, and ticks once itself so that the time is right before the
// next second.
void UnionDonatedLifeItemWidget::Show(const PendingAssist& given, bool isTicked) {
    shown = given;
    avatar->ShowPlayer(given.sender.avatar, given.sender.displayName, false);
    username->ShowName(given.sender.displayName);
    toggle->SetOn(isTicked);
    Tick();
}

void UnionDonatedLifeItemWidget::Tick() {
    // Never below zero: with an end at 1000 and a clock at 1005 the label shows 0 and not -5.
    const auto left = TimeSpan::FromSeconds(double(std::max<std::int64_t>(0, shown.expireUnixSec - time.UnixTimeNowSeconds())));
    lifetime->SetText(GetPrettyHighestValueTimeLabel(left, texts));
}

// All of them

void UnionDonatedLifeWindow::Describe(Fields& f) { f(FIELDS(acceptButton, acceptText, hint, list, item)); }

void UnionDonatedLifeWindow::OnCreate() { Listen<&UnionDonatedLifeWindow::AcceptButtonHandler>(acceptButton->OnClick); }

void UnionDonatedLifeWindow::OnEnable() {
    Listen<&UnionDonatedLifeWindow::Refresh>(unions.OnUnionStateUpdated);
    Listen<&UnionDonatedLifeWindow::UpdateAcceptButtonState>(livesInfo.OnDataUpdated);
    // Each opening starts without ticks. With nothing given, Refresh closes the window again.
    assistIDs.clear();
    Refresh();
}

void UnionDonatedLifeWindow::EnableView(bool isShown) {
    const Ref<ShowableTooltipWidget> place = node->Get<ShowableTooltipWidget>();
    if (isShown) place->Show(0);
    else place->Hide();
}

/// What is ticked stays so, as long as it is there.
void UnionDonatedLifeWindow::Refresh() {
    given = unions.State().unionAssists.pendingAssists;
    // Lives that end in the same second keep the order in which the state lists them.
    std::ranges::stable_sort(given, {}, &PendingAssist::expireUnixSec);
    // Must come before the rows are drawn and the button is updated: a tick for a life that is
    // gone would use up room and be sent along.
    std::erase_if(assistIDs, [this](const std::string& id) { return std::ranges::find(given, id, &PendingAssist::ID) == given.end(); });
    list->Show<UnionDonatedLifeItemWidget>(int(given.size()), *item, [this](UnionDonatedLifeItemWidget& row, int index) {
        const PendingAssist& each = given[std::size_t(index)];
        row.Show(each, std::ranges::find(assistIDs, each.ID) != assistIDs.end());
        Listen<&UnionDonatedLifeWindow::HandleItemSelect>(row.OnSelected);
    });
    UpdateAcceptButtonState();
    if (given.empty()) EnableView(false);
}

/// No more than there is room for.
void UnionDonatedLifeWindow::HandleItemSelect(const std::string& id) {
    // A tap on a ticked life removes it, and erase then returns 1, so nothing is added. Otherwise
    // it is added if there is room: with 5 lives at most and 3 left, two ticks fit and a third tap
    // changes nothing.
    if (std::erase(assistIDs, id) == 0 && int(assistIDs.size()) < lives.MaxLives() - lives.Lives()) assistIDs.push_back(id);
    list->Refresh();
    UpdateAcceptButtonState();
}

void UnionDonatedLifeWindow::UpdateAcceptButtonState() {
    acceptButton->SetInteractable(CanTake() && !assistIDs.empty() && !isTaking);
    acceptText->SetTerm("Clans/DonatedLives/Take", {{"amount", Format("{0}", assistIDs.size())}});
    // CanTake fails for two reasons only. If the lives are not full, endless lives must be
    // running, so the last case needs no test of its own.
    hint->SetTerm(CanTake()                ? "Clans/DonatedLives/Choose"
                  : livesInfo.IsMaxLives() ? "Clans/DonatedLives/Full"
                                           : "Clans/DonatedLives/Endless");
}

void UnionDonatedLifeWindow::AcceptButtonHandler() {
    if (CanTake() && !isTaking) TakeAssistAsync(assistIDs);
}

// Takes the ids by value, so later ticks do not change what was asked for. The window may be
// destroyed during the wait, so the toasts are fetched beforehand and self is tested before any
// member is touched. A failure is told even if the window is gone.
Task<> UnionDonatedLifeWindow::TakeAssistAsync(std::vector<std::string> ids) {
    const Ref<UnionDonatedLifeWindow> self = this;   // the lobby may be gone when the answer comes
    ToastNotificationsModel& told = toasts;
    isTaking = true;
    UpdateAcceptButtonState();
    const bool isTaken = co_await unions.TakeAssistAsync(std::move(ids));
    if (!isTaken) told.InvokeUnknownError();
    if (!self) co_return;
    isTaking = false;
    // After a failure the ticks stay, ready for another try.
    if (isTaken) assistIDs.clear();
    // A closed window needs no redraw, as OnEnable does it at the next opening.
    if (IsActive()) Refresh();
    if (isTaken) EnableView(false);
}

// Where they are offered

void UnionDonatedLifeSummonerWidget::Describe(Fields& f) { f(FIELDS(view, mark)); }

void UnionDonatedLifeSummonerWidget::OnEnable() {
    Listen<&UnionDonatedLifeSummonerWidget::Refresh>(unions.OnUnionStateUpdated);
    Refresh();
}

bool UnionDonatedLifeSummonerWidget::Available() {
    return unions.IsFeatureUIAvailable() && !unions.State().unionAssists.pendingAssists.empty();
}

void UnionDonatedLifeSummonerWidget::Refresh() {
    mark->SetActive(Available());
    // Only closes the window, and only when the feature goes away. An empty list is the window's
    // own affair.
    if (!unions.IsFeatureUIAvailable()) view->SetActive(false);
}

// Taking a life needs the server, so without a network none are offered.
bool UnionDonatedLifeSummonerWidget::HasSome() { return Available() && network.IsNetworkReachable(); }

bool UnionDonatedLifeSummonerWidget::TryShowOnLevelStart() {
    if (!IsActive() || !HasSome()) return false;
    view->EnableView(true);
    return true;
}

}
