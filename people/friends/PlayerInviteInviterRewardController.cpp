/*
 * Turns the server's count of friends who completed an invitation into milestone presents. A
 * refresh starts on load, when the socket connects and when news of a friend comes; the count it
 * fetches is clamped and announced with invites.Changed. What has been paid isn't kept per mark:
 * one saved number, inviteCount, is compared with the target of a mark. Marks therefore have to be
 * sorted by target and paid in that order.
 */
#include "people/friends/PlayerInviteInviterRewardController.h"
#include "core/analytics/AnalyticsController.h"
#include "messages/InvitesState.h"
#include "people/friends/InvitesDataSet.h"
#include "people/friends/PlayerInviteController.h"
#include "people/friends/PlayerInviteServerAdapter.h"
#include "platform/client/SocketAPI.h"
#include "state/configs/ApplicationConfig.h"
#include <algorithm>

namespace velmora {

PlayerInviteInviterRewardController::PlayerInviteInviterRewardController() {
    Listen<&PlayerInviteInviterRewardController::Refresh>(server.SomeoneCompletedYourInvitation);
    Listen<&PlayerInviteInviterRewardController::Refresh>(socket.SocketConnected);
}

/// Another player may have been loaded, whose friends are others.
void PlayerInviteInviterRewardController::PostLoad() {
    std::vector<TrackMark> marks;
    for (const InvitesData& present : data->DataSet().data) marks.push_back({present.Amount, present.Cash});
    std::ranges::stable_sort(marks, {}, &TrackMark::target);
    // Numbered after sorting, so that a milestone equals its index in Marks().
    for (int i = 0; i < int(marks.size()); ++i) marks[i].milestone = i;
    SetMarks(std::move(marks));
    completedInvitesCount = 0;
    Refresh();
}

int PlayerInviteInviterRewardController::SavedInviteCount() const { return std::max(0, invites.Saved().inviteCount); }
// The saved number is a floor: until the server has answered, or if it reports fewer, he doesn't
// fall behind what he was paid for.
int PlayerInviteInviterRewardController::Score() const { return std::max(completedInvitesCount, SavedInviteCount()); }
bool PlayerInviteInviterRewardController::IsReceived(int mark) const { return SavedInviteCount() >= Marks().at(mark).target; }

// The friends

void PlayerInviteInviterRewardController::Refresh() {
    // Stopped first, so that an older request doesn't compete with the new one.
    asking.Stop();
    asking = UpdateInviteCountFromServer();
}

Task<> PlayerInviteInviterRewardController::UpdateInviteCountFromServer() {
    // A tester's number goes past the level check as well.
    if (debugServerCount >= 0) co_return SetCount(debugServerCount);
    co_await invites.WaitForServer();
    if (!invites.IsLevelReached() || AreAllMilestonesCompleted()) co_return;
    const auto answer = co_await server.CountCompletedFriendInvites();
    if (answer.IsSuccess()) SetCount(answer.ResponseMessage.Count);
}

void PlayerInviteInviterRewardController::SetCount(int count) {
    completedInvitesCount = std::clamp(count, 0, LastMilestoneAmount());
    invites.Changed();
}

void PlayerInviteInviterRewardController::DebugSetServerCount(int count) {
    debugServerCount = count;
    Refresh();
}

// Their presents

/// In their order: one number says what he has.
bool PlayerInviteInviterRewardController::Receive(int mark) {
    // With targets 1, 3 and 5, taking mark 2 while mark 1 is open would save 5, and mark 1 would
    // count as received without having been paid.
    if (mark > 0 && IsAvailableToReceive(mark - 1)) return false;
    if (!RewardTrack::Receive(mark)) return false;
    analytics.SendEvent("event_milestone",
                        {{"source", "inviter_reward"}, {"type", "player_invite"}, {"milestone_id", mark}, {"id", "player_invite"}});
    return true;
}

void PlayerInviteInviterRewardController::SetReceived(int mark) {
    invites.Saved().inviteCount = Marks().at(mark).target;
    invites.Save();
}

void PlayerInviteInviterRewardController::SaveInviteCountAndApplyReward() {
    ReceiveAllAvailableRewards();
    // Friends between two targets are saved too: with targets 3 and 5 and a score of 4, paying
    // leaves 3, and this makes it 4. While a present is still open the number has to stay, or that
    // present would be lost.
    if (HasAvailableRewards() || SavedInviteCount() == Score()) return;
    invites.Saved().inviteCount = Score();
    invites.Save();
}

}
