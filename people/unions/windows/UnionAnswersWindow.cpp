/*
 * Fills the two lists of waiting answers, requests to join the player's union and invitations to
 * him, and sends his yes or no. The shared base redraws on each state update and passes row events
 * to the derived window by index. Each window keeps its own copy of what it shows, so an index
 * from a row leads back to the right entry. Joining takes more steps than refusing: a question,
 * fresh data on the union, and consent to leave the present one.
 */
#include "people/unions/windows/UnionAnswersWindow.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/RichTextHelper.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "people/unions/UnionController.h"
#include "people/unions/windows/UnionFullInfoWindow.h"
#include "ui/people/NameText.h"
#include "ui/people/PlayerFace.h"
#include "ui/widgets/ToastNotifications.h"
#include "ui/windows/ConfirmationWindow.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<UnionJoinInRequestsWindow> requestsWindow;
static const WindowClass<UnionMyInvitesWindow> invitesWindow;
template struct Components<UnionAnswerWidget>;

static constexpr float toastSeconds = 2.5f;

// A row

void UnionAnswerWidget::Describe(Fields& f) { f(FIELDS(face, avatar, userName, unionName, scoreText, acceptButton, rejectButton)); }

void UnionAnswerWidget::OnCreate() {
    // The row itself need not be a button; without one there is no tap to report.
    if (const Ref<Button> row = node->Get<Button>()) Listen<&UnionAnswerWidget::Tap>(row->OnClick);
    Listen<&UnionAnswerWidget::Accept>(acceptButton->OnClick);
    Listen<&UnionAnswerWidget::Reject>(rejectButton->OnClick);
}

// Hides the union's picture and name, so ShowUnion must be called after Show and not before. A row
// that last showed an invitation thus starts afresh.
void UnionAnswerWidget::Show(int itsIndex, const PlayerBaseInfo& sender, std::int64_t score, bool isAcceptable) {
    index = itsIndex;
    face->ShowPlayer(sender.avatar, sender.displayName, false);
    userName->ShowName(sender.displayName);
    scoreText->SetText(Format("{0}", score));
    // Grey changes the look alone: the button still reports its click, and the window answers with
    // the reason.
    acceptButton->SetSkin(isAcceptable ? "green" : "grey");
    avatar->SetActive(false);
    unionName->SetActive(false);
}

void UnionAnswerWidget::ShowUnion(const std::string& picture, const std::string& name) {
    avatar->SetActive(true);
    avatar->SetSprite(picture);
    unionName->SetActive(true);
    unionName->ShowName(name);
}

// Both lists

void UnionAnswersWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(list, answerItem, emptyPanel));
}

void UnionAnswersWindow::OnEnable() {
    Listen<&UnionAnswersWindow::UpdateList>(unions.OnUnionStateUpdated);
    UpdateList();
}

void UnionAnswersWindow::ShowRows(int count, std::function<void(UnionAnswerWidget&, int)> fill) {
    emptyPanel->SetActive(count == 0);
    // The fill function moves into the list's callback, so it can still be used after ShowRows has
    // returned. What it captures must live as long.
    list->Show<UnionAnswerWidget>(count, *answerItem, [this, fill = std::move(fill)](UnionAnswerWidget& row, int index) {
        fill(row, index);
        Listen<&UnionAnswersWindow::OnRowTap>(row.OnTap);
        Listen<&UnionAnswersWindow::OnRowAccept>(row.OnAccept);
        Listen<&UnionAnswersWindow::OnRowReject>(row.OnReject);
    });
}

// Who wants to come in

void UnionJoinInRequestsWindow::UpdateList() {
    // A copy, so that the indexes of the rows keep their meaning until the next UpdateList.
    requests = unions.State().own.joinRequests;
    ShowRows(int(requests.size()), [this](UnionAnswerWidget& row, int index) {
        const UnionJoinRequestIn& request = requests[std::size_t(index)];
        row.Show(index, request.sender, request.score, unions.Union() && !unions.Union()->IsFull());
    });
}

Task<> UnionJoinInRequestsWindow::AnswerJoinRequestAsync(std::string userId, bool isAccepted) {
    if (!press.IsOnline() || !unions.Union()) co_return;
    // A full union stops a yes but not a no, so the list can still be cleared.
    if (isAccepted && unions.Union()->IsFull()) co_return toasts.Invoke("Clans/Request/NoSpace", {}, toastSeconds);
    co_await press.Ask(list->node, [&] { return Tell(userId, isAccepted); });
}

/// He may have taken it back, or found another union.
Task<bool> UnionJoinInRequestsWindow::Tell(std::string userId, bool isAccepted) {
    using enum UnionController::JoinAnswer;
    // A failed call returns false to press.Ask and shows no toast here. An answer that came too
    // late counts as done: it returns true with a toast of its own, whether the player said yes or
    // no.
    const auto answer = co_await unions.AnswerJoinRequestAsync(userId, isAccepted);
    if (answer == Failed) co_return false;
    toasts.Invoke(answer == JoinRequestNotFound ? "Clans/Request/NoPlayer"
                  : isAccepted                  ? "Clans/Request/AddNewMember"
                                                : "Clans/Request/Decline",
                  {}, toastSeconds);
    co_return true;
}

// Who invites the player

void UnionMyInvitesWindow::UpdateList() {
    invites = unions.Invites();
    ShowRows(int(invites.size()), [this](UnionAnswerWidget& row, int index) {
        const UnionInvite& invite = invites[std::size_t(index)];
        // The face is that of the sender, but the points are those of his union. The accept button
        // is green even if the union is full; AnswerInviteAsync checks that later.
        row.Show(index, invite.sender, invite.inviting.totalScore, true);
        row.ShowUnion(unions.GetIcon(invite.inviting.avatar), invite.inviting.name);
    });
}

void UnionMyInvitesWindow::OnRowTap(int index) {
    if (press.IsOnline()) windows.ShowWindow<UnionFullInfoWindow>("invites", invites.at(std::size_t(index)).inviting.ID);
}

Task<> UnionMyInvitesWindow::ShowConfirmationWindowAsync(Union inviting) {
    if (!press.IsOnline()) co_return;
    using enum ConfirmationWindow::Answer;
    const auto answer = co_await ConfirmationWindow::Ask(windows, {.Sprite = unions.GetIcon(inviting.avatar),
                                                                   .Header = inviting.name,
                                                                   .Info = "Clans/ClanInvitation/Descriprion",
                                                                   .InfoParameters = {{"alliance_name", RemoveRichText(inviting.name)}},
                                                                   .FirstButton = "Clans/Clans/ButtonJoin",
                                                                   .SecondButton = "Clans/ClanInvitation/NoButton"});
    // Closing the window leaves the invitation waiting, while the second button turns it down.
    if (answer != None) co_await AnswerInviteAsync(inviting, answer == First);
}

/// Since the invitation came, its union may have filled up or found room.
Task<> UnionMyInvitesWindow::AnswerInviteAsync(Union inviting, bool isAccepted) {
    // A refusal needs no fresh data. If the union can't be fetched, the copy that came with the
    // invitation is used.
    if (isAccepted)
        if (const Opt<UnionInfo> info = co_await unions.GetUnionInfoAsync(inviting.ID, true)) inviting = info->shown;
    // MayEnter goes first, so nobody is asked to leave his union for one he can't enter. If either
    // says no, nothing is sent and the invitation stays.
    if (isAccepted && (!entrance.MayEnter(inviting) || !co_await entrance.AgreesToLeave())) co_return;
    // The window closes after a yes that went through; after a refusal it stays open for the other
    // invitations.
    if (co_await press.Ask(list->node, [&] { return unions.AnswerInviteAsync(inviting, isAccepted); }) && isAccepted) Hide();
}

}
