/*
 * Shows the player's union, or a panel for having none, and runs the menu behind the info button.
 * UpdateData redraws everything from the UnionController, once on enabling and then at each state
 * update, so the handlers change no labels themselves. They close the tooltip and pass the work on
 * to a window, the controller or the UnionEntrance.
 */
#include "people/unions/windows/UnionInfoWidget.h"
#include "core/analytics/AnalyticsController.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "people/unions/UnionController.h"
#include "people/unions/windows/CreateUnionWindow.h"
#include "people/unions/windows/UnionAnswersWindow.h"
#include "people/unions/windows/UnionItemWidget.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<UnionInfoWidget>;

void UnionInfoWidget::Describe(Fields& f) {
    f(FIELDS(noUnionPanel, unionMemberPanel, notifIcon, sign, details, infoButton, unionManagementTooltipWidget, getInvitesToggle,
             joinInRequestsButton, myInvitesButton, editUnionInfoButton, leaveUnionButton, joinInRequestsAmountText, myInvitesAmountText));
}

void UnionInfoWidget::OnEnable() {
    Listen<&UnionInfoWidget::UpdateData>(unions.OnUnionStateUpdated);
    Listen<&UnionInfoWidget::OnInfoButton>(infoButton->OnClick);
    Listen<&UnionInfoWidget::OnInvitesToggle>(getInvitesToggle->OnClick);
    Listen<&UnionInfoWidget::OnJoinInRequests>(joinInRequestsButton->OnClick);
    Listen<&UnionInfoWidget::OnMyInvites>(myInvitesButton->OnClick);
    Listen<&UnionInfoWidget::OnEdit>(editUnionInfoButton->OnClick);
    Listen<&UnionInfoWidget::OnLeave>(leaveUnionButton->OnClick);
    unionManagementTooltipWidget->FastHide();
    // The event tells of later changes, so the first drawing has to be asked for here.
    UpdateData();
}

void UnionInfoWidget::UpdateData() {
    // Null without a union, and the panels below switch on just that. Only the two item widgets
    // need the record itself.
    const Union* home = unions.Union();
    noUnionPanel->SetActive(!home);
    unionMemberPanel->SetActive(home);
    details->SetActive(home);
    if (home) sign->Show(*home), details->Show(*home);
    notifIcon->SetActive(unions.HasNews(UnionNewsPlace::SubMenu));

    const std::size_t asking = unions.State().own.joinRequests.size(), inviting = unions.Invites().size();
    getInvitesToggle->SetOn(unions.ReceiveInvitations());
    // With 3 askers the leader's button reads "(3)" and can be pressed; with none it reads "(0)",
    // stays in sight and cannot. Other members do not see it.
    joinInRequestsButton->SetActive(unions.IsPlayerLeader());
    joinInRequestsButton->SetInteractable(asking > 0);
    joinInRequestsAmountText->SetText(Format("({0})", asking));
    myInvitesButton->SetInteractable(inviting > 0);
    myInvitesAmountText->SetText(Format("({0})", inviting));
    editUnionInfoButton->SetActive(unions.IsPlayerLeader());
    leaveUnionButton->SetActive(home);
}

// Runs at each press, whichever way the tooltip turns, so analytics counts presses and not
// openings.
void UnionInfoWidget::OnInfoButton() {
    unionManagementTooltipWidget->Toggle(0);
    unions.MarkNewsSeen(UnionNewsPlace::SubMenu);
    EventParameters parameters = unions.AboutUnion();
    parameters["action"] = "info";
    analytics.SendCustomEvent("union", parameters);
}

// The toggle leads here and the controller follows; in UpdateData it is the other way round.
void UnionInfoWidget::OnInvitesToggle() { unions.SetReceiveInvitations(getInvitesToggle->IsOn()); }

void UnionInfoWidget::OnJoinInRequests() {
    // Checked before anything else, so that without a connection the tooltip stays as it was.
    if (!press.IsOnline()) return;
    unionManagementTooltipWidget->Hide();
    // Nobody waits for the answer: the window may open with the older requests, until the update
    // arrives.
    unions.UpdateStateAsync();
    windows.ShowWindow<UnionJoinInRequestsWindow>("unions");
}

void UnionInfoWidget::OnMyInvites() {
    unionManagementTooltipWidget->Hide();
    windows.ShowWindow<UnionMyInvitesWindow>("unions");
}

void UnionInfoWidget::OnEdit() {
    unionManagementTooltipWidget->Hide();
    // True opens the window on the union he has, to change it instead of founding another.
    windows.ShowWindow<CreateUnionWindow>("unions", true);
}

void UnionInfoWidget::OnLeave() {
    // Out of the way first, for Leave may put a question of its own.
    unionManagementTooltipWidget->Hide();
    entrance.Leave(node);
}

}
