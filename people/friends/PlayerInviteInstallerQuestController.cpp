/*
 * Leads an invited player from the arrived id to the credited present. The id is kept in the
 * preferences until the remote setting and the progress are known, then moves into the save
 * unconfirmed. The server confirms or refuses it, the won levels make the present due, and after
 * the payment the server is told of the completion. TellServer can be called at any time, because
 * the saved flags decide which of the two reports is still open.
 */
#include "people/friends/PlayerInviteInstallerQuestController.h"
#include "core/EventManager.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/LevelEvents.h"
#include "engine/task/TaskGroup.h"
#include "messages/InvitesState.h"
#include "people/friends/InvitesDataSet.h"
#include "people/friends/PlayerInviteController.h"
#include "people/friends/PlayerInviteServerAdapter.h"
#include "platform/client/SocketAPI.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "ui/widgets/ToastNotifications.h"
#include <algorithm>

namespace velmora {

PlayerInviteInstallerQuestController::PlayerInviteInstallerQuestController() {
    // A new connection and the main menu are the occasions to repeat what the server has not yet
    // acknowledged.
    Listen<&PlayerInviteInstallerQuestController::TellServer>(socket.SocketConnected);
    Listen<Game_MainMenuControllerEnabled, &PlayerInviteInstallerQuestController::TellServer>();
}

void PlayerInviteInstallerQuestController::PostLoad() {
    TakeArrivedInvitation();
    TellServer();
}

// The invitation

void PlayerInviteReferrerIdParser::Keep(std::string_view referrerId) {
    preferences.SetText(key, referrerId);
    // Written out at once, so that the id outlasts a start that ends before the save is ready.
    preferences.Save();
}

Task<> PlayerInviteInstallerQuestController::TakeArrivedInvitation() {
    if (arrived.ReferrerId().empty()) co_return;
    co_await Until([this] { return invites.IsKnown() && progress.IsReady(); });
    // Read again after the wait, because the id may have been replaced or forgotten meanwhile. It
    // is forgotten before use, so a refused invitation does not come back at the next start.
    const std::string id = arrived.ReferrerId();
    arrived.Forget();
    if (!id.empty()) TakeInvitation(id);
}

void PlayerInviteInstallerQuestController::TakeInvitation(std::string referrerId) {
    auto& saved = invites.Saved();
    if (invites.DisableMode() != PlayerInviteDisableModeEnum::none)
        return Log::Info("[PlayerInvite] Nobody new is invited now: the invitation is not kept");
    // The same link again is no new invitation, only one more reason to ask the server.
    if (saved.referrerId == referrerId) return TellServer();
    // Only a confirmed invitation blocks another; an unconfirmed id is replaced further down.
    if (invites.IsInvitedPlayer()) return Refuse("Another");
    // With 5 levels to win, a player who has won 5 is refused, and one with 4 is accepted.
    if (ProgressCurrent() >= ProgressMax()) {
        RefuseOldHand(std::move(referrerId));
        return;
    }
    analytics.SetUserProperty("referer_id", referrerId);
    saved.referrerId = std::move(referrerId);
    saved.referredIdIsValid = false;
    invites.Save();
    TellServer();
}

void PlayerInviteInstallerQuestController::Refuse(std::string_view reason) {
    toasts.Invoke("InvitePlayers/Refused/" + std::string(reason), {}, 4);
}

/// He may have tried his own link: only the server knows whose it is.
Task<> PlayerInviteInstallerQuestController::RefuseOldHand(std::string referrerId) {
    // The wait is limited, so the refusal appears even without a server; if the link cannot be
    // fetched, the reason is "Far".
    co_await InTime(invites.WaitForServer(), 5);
    const auto own = co_await server.CreateFriendInviteLink();
    Refuse(own.IsSuccess() && own.ResponseMessage.LinkId == referrerId ? "Own" : "Far");
}

/// Each time again until it has worked: an answer may have been lost, or the game killed.
void PlayerInviteInstallerQuestController::TellServer() {
    // The earlier round is stopped first, so that two rounds do not report side by side.
    telling.Stop();
    telling = TellServerNow();
}

Task<> PlayerInviteInstallerQuestController::TellServerNow() {
    if (invites.Saved().referrerId.empty()) co_return;
    co_await invites.WaitForServer();
    // Confirmation comes first, because the completion counts as owed only for a confirmed id.
    co_await TryValidateReferrerIdOnServer();
    co_await TryNotifyInvitationCompleted();
}

/// Empty when it may be tried again.
static std::string_view RefusedBecause(const ServerResponse<>& answer) {
    switch (answer.Status()) {
        case RpcStatus::InvalidArgument: return "Own";
        case RpcStatus::AlreadyExists: return "Another";
        case RpcStatus::FailedPrecondition: return "Far";
        case RpcStatus::NotFound: return "Unknown";
        default: return "";
    }
}

Task<> PlayerInviteInstallerQuestController::TryValidateReferrerIdOnServer() {
    const std::string asked = invites.Saved().referrerId;
    // A new id is confirmed only in the fully active mode, while a completion may still be
    // reported in Soft.
    if (invites.Saved().referredIdIsValid || !invites.IsFullyActive()) co_return;
    const ServerResponse<> answer = co_await server.NotifyInstallationByInviteLink(asked);
    auto& saved = invites.Saved();
    if (saved.referrerId != asked) co_return;   // another save has been loaded
    const std::string_view refusal = RefusedBecause(answer);
    // Any other failure leaves the id saved and unconfirmed, for the next round.
    if (!answer.IsSuccess() && refusal.empty()) co_return;
    saved.referredIdIsValid = answer.IsSuccess();
    if (!refusal.empty()) {
        // Without the id, later rounds end at once and the player can take another invitation.
        saved.referrerId.clear();
        Refuse(refusal);
    }
    invites.Save();
}

// The levels

int PlayerInviteInstallerQuestController::ProgressMax() const { return invites.Constants().StartPressingLevel.level; }
int PlayerInviteInstallerQuestController::ProgressCurrent() const {
    // With 5 to win, level 12 counts as 5, so the progress never passes the maximum.
    return std::clamp(progress["Core"]->GetLocationLevel(0, 0), 0, ProgressMax());
}
const CashData& PlayerInviteInstallerQuestController::CurrentCash() const { return data->DataSet().inviteQuestCash; }

bool PlayerInviteInstallerQuestController::IsInstallerFunctionalActive() const {
    return invites.IsAtLeastSoftActive() && invites.IsInviteQuestNotCompleted();
}

bool PlayerInviteInstallerQuestController::IsHaveReward() const {
    return IsInstallerFunctionalActive() && ProgressCurrent() >= ProgressMax();
}

void PlayerInviteInstallerQuestController::ApplyInstallerQuestReward() {
    // The flag is set only after the payroll has succeeded; a failed payment leaves the present
    // owed.
    if (!IsHaveReward() || !wallet.Payroll(CurrentCash(), {"Invite_accepted"})) return;
    invites.Saved().isInvitedQuestRewarded = true;
    invites.Save();
    TellServer();
}

Task<> PlayerInviteInstallerQuestController::TryNotifyInvitationCompleted() {
    // Asked before the call and again after it, since the save may change while the answer is on
    // its way.
    const auto isOwed = [this] {
        const auto& saved = invites.Saved();
        return invites.IsInvitedPlayer() && saved.isInvitedQuestRewarded && !saved.isServerNotifiedThatInstallerCompletedInvitation;
    };
    if (!isOwed()) co_return;
    const std::string link = invites.Saved().referrerId;
    const ServerResponse<> answer = co_await server.NotifyInstallerCompletedInvitation(link);
    if (!answer.IsSuccess() || !isOwed() || invites.Saved().referrerId != link) co_return;
    invites.Saved().isServerNotifiedThatInstallerCompletedInvitation = true;
    invites.Save();
}

}
