/*
 * Shows the inviter's bus, the invited friend's postcard and the rules. Bus and postcard work
 * alike: Setup draws the progress the player has already seen, and once the window is shown a task
 * plays what is new and saves it as seen. For the bus that number is the reward controller's saved
 * invite count, for the postcard installerWindowPreviousShownScore. The bus also pays presents on
 * the way, while the postcard closes itself when its reward is due.
 */
#include "people/friends/PlayerInviteWindows.h"
#include "core/analytics/AnalyticsController.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/utils/IShare.h"
#include "engine/record/Fields.h"
#include "engine/task/TaskGroup.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "messages/InvitesState.h"
#include "people/friends/PlayerInviteController.h"
#include "people/friends/PlayerInviteInstallerQuestController.h"
#include "people/friends/PlayerInviteInviterRewardController.h"
#include "people/friends/PlayerInviteServerAdapter.h"
#include "ui/items/TooltipUtils.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/widgets/ToastNotifications.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class NoInternetWindow;

static const WindowClass<PlayerInviteInviterWindow> inviterWindow;
static const WindowClass<PlayerInviteInstallerWindow> installerWindow;
static const WindowClass<PlayerInviteRulesWindow> rulesWindow;
static constexpr double longestWait = 4;   // seconds until he hears that the server is away, however long the line still tries
template struct Components<FriendsBus, FriendsBusSeat>;

// The bus

void FriendsBusSeat::Describe(Fields& f) { f(FIELDS(face, gift, gained, giftText)); }

void FriendsBusSeat::Set(const std::string& friendsFace, const CashData& present, bool isTaken) {
    face->SetSprite(friendsFace);
    face->SetActive(isTaken);
    gift->SetActive(!present.IsEmpty());
    giftText->SetText(Format("{0}", present.GetCrystals()));
    gained->SetActive(isTaken);
}

// Set has already given the face its sprite; on an empty seat it was merely hidden.
void FriendsBusSeat::GetOn() {
    face->SetActive(true);
    Tween::Punch(face->node, 0.4f, 0.5f).Play();
}

// Just the show: LetIn calls this after Receive has paid.
void FriendsBusSeat::TakePresent(const CashData& present) {
    gained->SetActive(true);
    flying.Collect(present, gift);
}

void FriendsBus::Describe(Fields& f) { f(FIELDS(seat, faces)); }

int FriendsBus::MarkAt(int place) const {
    const std::vector<TrackMark>& marks = rewards.Marks();
    // Places count from 0 and targets from 1: with targets 1 and 3, place 2 has mark 1 and place 1
    // has none.
    const auto mark = std::ranges::find(marks, place + 1, &TrackMark::target);
    return mark == marks.end() ? -1 : int(mark - marks.begin());
}

void FriendsBus::Show() {
    taken = rewards.SavedInviteCount();
    // One seat for each friend up to the last target. Faces repeat when there are fewer of them
    // than seats, but there has to be at least one, or the modulo below divides by zero.
    const auto shown = seats.SetActiveObjectsCount(*seat, rewards.LastMilestoneAmount());
    for (int i = 0; i < int(shown.size()); ++i) {
        const int mark = MarkAt(i);
        shown[std::size_t(i)]->Set(faces[std::size_t(i) % faces.size()], mark < 0 ? CashData() : rewards.RewardOf(mark), i < taken);
    }
}

Task<> FriendsBus::LetIn() {
    // The limit is read anew on each pass, so friends whose count arrives during the waits get on
    // in the same run.
    for (; taken < std::min(rewards.Score(), int(seats.Active().size())); ++taken) {
        co_await RealSeconds(0.8);
        FriendsBusSeat& next = *seats.Active()[std::size_t(taken)];
        next.GetOn();
        co_await RealSeconds(0.5);
        const int mark = MarkAt(taken);
        // Receive is asked first and may refuse, for instance when the present has been paid
        // already; then nothing flies.
        if (mark >= 0 && rewards.Receive(mark)) next.TakePresent(rewards.RewardOf(mark));
    }
    // Receive saves the targets of presents. This also saves friends who got on after the last
    // paid one, so that they are seated at the next opening.
    rewards.SaveInviteCountAndApplyReward();
}

void PlayerInviteInviterWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(bus, infoText, inviteLinkButton));
}

void PlayerInviteInviterWindow::Setup() {
    invites.Saved().hasOpenUserInviteSettingsTabAtLeastOnce = true;
    invites.Save();
    infoText->SetTerm("InvitePlayers/Bus/Info", {{"amount", quest.ProgressMax()}});
    inviteLinkButton->SetSkin(invites.IsFullyActive() ? "green" : "grey");
    // The seats and the taken count have to be there before Refresh, whose answer fires Changed
    // and so may start LetIn.
    bus->Show();
    rewards.Refresh();
}

void PlayerInviteInviterWindow::Show(std::string source) {
    // Copied before the source is moved away; Invite needs it later for analytics.
    openedFrom = source;
    WindowController::Show(std::move(source));
}

void PlayerInviteInviterWindow::OnEnable() {
    Listen<&PlayerInviteInviterWindow::OnInviteLinkClick>(inviteLinkButton->OnClick);
    Listen<&PlayerInviteInviterWindow::OnInvitesChanged>(invites.Changed);
}

/// Who leaves early has what the friends on the pavement bring.
void PlayerInviteInviterWindow::OnDisable() { rewards.SaveInviteCountAndApplyReward(); }

// Friends who are known already get on without waiting for the server's answer.
void PlayerInviteInviterWindow::HandleWindowShown() { OnInvitesChanged(); }

void PlayerInviteInviterWindow::OnInvitesChanged() {
    // One run at a time, because two would both advance the bus's taken count. A change during a
    // run needs no second one, as LetIn reads the score on each pass.
    if (gettingOn.IsDone()) Run(gettingOn = bus->LetIn());
}

// The invitation

void PlayerInviteInviterWindow::OnInviteLinkClick() {
    if (!invites.IsFullyActive()) return toasts.Invoke("InvitePlayers/Rests", {}, 3);
    if (!network.IsNetworkReachable()) return windows.ShowWindow(windowType<NoInternetWindow>);
    // A click during a running invitation does nothing.
    if (inviting.IsDone()) inviting = Invite();
}

Task<> PlayerInviteInviterWindow::Invite() {
    inviteLinkButton->SetInteractable(false);
    const Task<std::string> asked = GetFinalTextForSharing();
    // The request is kept in a variable so that it can be waited for with a limit and then read.
    // Running out of time and getting no link both end as an empty text, hence in the same
    // message.
    const std::string text = co_await InTime(asked, longestWait) ? co_await asked : "";
    inviteLinkButton->SetInteractable(true);
    if (text.empty()) co_return toasts.Invoke("InvitePlayers/NoAnswer", {}, 3);
    // Recorded before sharing, so it counts even if ShareText returns false.
    invites.RecordInviteSend();
    const bool isShared = share.ShareText(text);
    analytics.SendEvent("invite_player_screen_action",
                        {{"source", openedFrom}, {"type", "invite"}, {"action", isShared ? "invite" : "skip"}});
    if (!isShared) co_return;
    analytics.SendEvent("friend_invite");
    toasts.Invoke("InvitePlayers/Copied", {}, 4);
}

Task<std::string> PlayerInviteInviterWindow::GetFinalTextForSharing() {
    const std::string link = co_await server.GetInviteLink();
    // Stays empty instead of becoming a text without a link, because Invite recognises failure by
    // emptiness.
    co_return link.empty() ? "" : texts.Get("InvitePlayers/InvitePlayers/InvitePlayers/ReferalLink", {{"link", link}});
}

// The friend's postcard

void PlayerInviteInstallerWindow::Describe(Fields& f) {
    RedirectToPlayWindow::Describe(f);
    f(FIELDS(stamp, infoText, rewardTooltip));
}

void PlayerInviteInstallerWindow::Setup() {
    infoText->SetTerm("InvitePlayers/Postcard/Info", {{"amount", quest.ProgressMax()}});
    rewardTooltip->Set(quest.CurrentCash());
    // The original is just a pattern and stays hidden. Its copies are kept, so another Setup adds
    // only those that are missing.
    stamp->SetActive(false);
    while (int(stamps.size()) < quest.ProgressMax()) stamps.push_back(&Templates::Copy(*stamp, *stamp->Parent()));
    for (std::size_t i = 0; i < stamps.size(); ++i) {
        stamps[i]->SetActive(true);
        stamps[i]->FindNode("stuck")->SetActive(int(i) < ShownScore());
    }
}

/// An older save may have come back.
int PlayerInviteInstallerWindow::ShownScore() const {
    // With 4 saved and a progress of 2 this gives 2; a negative saved number gives 0.
    return std::min(std::max(0, invites.Saved().installerWindowPreviousShownScore), quest.ProgressCurrent());
}

void PlayerInviteInstallerWindow::HandleWindowShown() { Run(TryAnimateScore()); }

/// The present comes after the postcard, in the lobby.
Task<> PlayerInviteInstallerWindow::TryAnimateScore() {
    // Read once, so that the number saved below is the one that was shown, even if the progress
    // changes during the waits.
    const int now = quest.ProgressCurrent();
    for (int i = ShownScore(); i < now; ++i) {
        co_await RealSeconds(0.4);
        const Ref<Node> stuck = stamps[std::size_t(i)]->FindNode("stuck");
        stuck->SetActive(true);
        Tween::Punch(stuck, 0.6f, 0.5f).Play();
    }
    // Saved after the last stamp: an animation that was cut short plays again next time.
    invites.Saved().installerWindowPreviousShownScore = now;
    invites.Save();
    if (!quest.IsHaveReward()) co_return;
    co_await RealSeconds(1.2);
    Hide();
}

void PlayerInviteRulesWindow::Setup() {
    PlayerInviteInstallerQuestController& quest = Inject();
    TournamentInfoWindow::Setup("PlayerInvite", {{"amount", quest.ProgressMax()}});
}

}
