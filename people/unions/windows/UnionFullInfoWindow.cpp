/*
 * Shows one union with its members, from a record handed to Setup or else fetched by its ID. Setup
 * has to come before OnEnable, which looks at info to choose between drawing and asking the
 * server. Both ways end in ShowInfo, which also runs at each change of the player's own state. The
 * buttons for joining and inviting lead on to the UnionEntrance.
 */
#include "people/unions/windows/UnionFullInfoWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/ScrollList.h"
#include "people/unions/UnionController.h"
#include "people/unions/windows/UnionItemWidget.h"
#include "people/unions/windows/UnionMemberInfoWidget.h"
#include "ui/widgets/ToastNotifications.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<UnionFullInfoWindow> infoWindow;

void UnionFullInfoWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(throbber, fullInfoPanel, list, memberItem));
}

void UnionFullInfoWindow::Setup(std::string shownId, Opt<UnionInfo> known) {
    unionId = std::move(shownId);
    info = std::move(known);
    throbber->SetActive(true);
    fullInfoPanel->SetActive(false);
}

void UnionFullInfoWindow::OnEnable() {
    Listen<&UnionFullInfoWindow::OnJoin>(fullInfoPanel->OnJoin);
    // The join button's look and the right to invite hang on the player's own state, so the page
    // is redrawn from the same record.
    Listen<&UnionFullInfoWindow::ShowInfo>(unions.OnUnionStateUpdated);
    if (info) ShowInfo();
    else Run(InitUnionAndPlayersAsync());
}

/// A union that nobody knows any more stands in an old list.
Task<> UnionFullInfoWindow::InitUnionAndPlayersAsync() {
    Opt<UnionInfo> answer = co_await unions.GetUnionInfoAsync(unionId);
    if (!answer) {
        toasts.InvokeUnknownError();
        Hide();
        unions.UpdateStateAsync();
        co_return;
    }
    info = std::move(answer);
    ShowInfo();
}

void UnionFullInfoWindow::ShowInfo() {
    // A state update can arrive while the record is still on its way.
    if (!info) return;
    throbber->SetActive(false);
    fullInfoPanel->SetActive(true);
    fullInfoPanel->Show(info->shown);
    list->Show<UnionMemberInfoWidget>(int(info->unionPlayers.players.size()), *memberItem, [this](UnionMemberInfoWidget& row, int index) {
        ShowMember(row, info->unionPlayers.players[std::size_t(index)]);
    });
}

void UnionFullInfoWindow::ShowMember(UnionMemberInfoWidget& row, const UnionPlayerInfo& member) {
    row.Show(member, ScoreOf(info->leaderboards, member.userID),
             unions.MayInviteFrom(unionId) ? UnionMemberActions::Invite : UnionMemberActions::None);
    Listen<&UnionFullInfoWindow::OnInvite>(row.InviteToUnionClick);
}

void UnionFullInfoWindow::OnInvite(const UnionPlayerInfo& member) { entrance.Invite(fullInfoPanel->node, member.userID); }

/// Whoever is in goes to his union; whoever has only asked sees it here.
Task<> UnionFullInfoWindow::JoinInUnionAsync() {
    if (!co_await entrance.Join(fullInfoPanel->node, info->shown)) {
        // The record may be out of date after a no, so it is fetched again, even if the player
        // merely chose to stay in his own union. The window may have gone while he was being
        // asked.
        if (IsRunning()) Run(InitUnionAndPlayersAsync());
        co_return;
    }
    // A request that was sent or withdrawn also ends here, and leaves the window open with its
    // button redrawn.
    if (unions.Union() && unions.Union()->ID == unionId) Hide();
}

}
