/*
 * Gives testers a page to open both invitation windows, copy the player's own link, arrive with a
 * friend's link and edit the saved values. The page takes a snapshot of the current state and,
 * when it has been edited, writes the whole of it back through the controllers. Saved fields go in
 * directly and are followed by one Save, while the mode and the server's count are overrides with
 * setters of their own.
 */
#include "core/debug/DebugPage.h"
#include "core/utils/IShare.h"
#include "messages/InvitesState.h"
#include "people/friends/PlayerInviteController.h"
#include "people/friends/PlayerInviteInstallerQuestController.h"
#include "people/friends/PlayerInviteInviterRewardController.h"
#include "people/friends/PlayerInviteLink.h"
#include "people/friends/PlayerInviteServerAdapter.h"
#include "people/friends/PlayerInviteWindows.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

/// What can be changed of invitations, on both sides.
struct InviteValues {
    PlayerInviteDisableModeEnum disableMode{};
    int friendsOnServer = -1;   // -1: the server says it
    int friendsOnBus = 0, lostLevels = 0;
    std::string invitedBy;
    bool isConfirmed = false, hasPresent = false, isReported = false;
    void Describe(Fields& f) {
        f(FIELDS(disableMode, friendsOnServer, friendsOnBus, lostLevels, invitedBy, isConfirmed, hasPresent, isReported));
    }
};
struct FriendsLink {
    std::string link;
    void Describe(Fields& f) { f(FIELDS(link)); }
};

class DebugPlayerInvitePanel : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("").Button("The bus", [this] { windows.ShowWindow<PlayerInviteInviterWindow>("debugger"), CloseScreen(); });
        rows.Text("").Button("The postcard", [this] { windows.ShowWindow<PlayerInviteInstallerWindow>("debug"), CloseScreen(); });
        rows.Text("{0}", link).Button("Copy his link", [this] { return CopyLink(); });
        rows.Ask<FriendsLink>("Come with a link", [this](const FriendsLink& asked) { Come(asked.link); });
        const auto& saved = invites.Saved();
        // Filled by position, so the order here must follow the fields of InviteValues. Two
        // swapped flags would still compile and be written back to the wrong places.
        InviteValues values{invites.DisableMode(),
                            rewards.DebugServerCount(),
                            saved.inviteCount,
                            saved.failedLevelsCount,
                            saved.referrerId,
                            saved.referredIdIsValid,
                            saved.isInvitedQuestRewarded,
                            saved.isServerNotifiedThatInstallerCompletedInvitation};
        if (rows.Record(values)) Apply(values);
    }
    // Writes every saved field, also the unedited ones, then saves once for all of them.
    void Apply(const InviteValues& values) {
        auto& saved = invites.Saved();
        saved.inviteCount = values.friendsOnBus;
        saved.failedLevelsCount = values.lostLevels;
        saved.referrerId = values.invitedBy;
        saved.referredIdIsValid = values.isConfirmed;
        saved.isInvitedQuestRewarded = values.hasPresent;
        saved.isServerNotifiedThatInstallerCompletedInvitation = values.isReported;
        invites.Save();
        // Only a real difference forces the mode. Otherwise editing the lost levels, say, would
        // also pin the current mode and cut off the remote setting.
        if (values.disableMode != invites.DisableMode()) invites.SetDebugRemoteLimitationsState(values.disableMode);
        if (values.friendsOnServer != rewards.DebugServerCount()) rewards.DebugSetServerCount(values.friendsOnServer);
    }
    void Come(const std::string& text) {
        // The text may hold more than the id; what is found in it takes the same way as a real
        // invitation, with all its refusals.
        const std::optional<std::string> id = PlayerInviteShortLinkGenerator::FindInvitation(text);
        if (!id) throw std::runtime_error("That is no invitation");
        quest.TakeInvitation(*id);
    }
    Task<bool> CopyLink() {
        // The link is kept in the field so that the page can show it. An empty one is not shared
        // and gives false.
        link = co_await server.GetInviteLink();
        co_return !link.empty() && share.ShareText(link);
    }

    std::string link;
    IShare& share = Inject();
    PlayerInviteController& invites = Inject();
    PlayerInviteInstallerQuestController& quest = Inject();
    PlayerInviteInviterRewardController& rewards = Inject();
    PlayerInviteServerAdapter& server = Inject();
    WindowManager& windows = Inject();
};

const DebugPageEntry invitationsOfFriendsPage("Invitations of friends", TypeOf<DebugPlayerInvitePanel>());
}

}
