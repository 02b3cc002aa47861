#pragma once
#include "meta/track/RedirectToPlayWindow.h"
#include "ui/widgets/PooledObjectsCollection.h"
#include "ui/windows/TournamentInfoWindow.h"

namespace velmora {

class AnalyticsController;
class CashData;
class INetworkInfoProvider;
class IShare;
class Image;
class PlayerInviteController;
class PlayerInviteInstallerQuestController;
class PlayerInviteInviterRewardController;
class PlayerInviteServerAdapter;
class ResourceFlyingController;
class Text;
class ToastNotificationsModel;
class TournamentPresentBubbleSummoner;

/// A window of the bus, behind which a friend sits. Some have a present for whoever fills them.
class FriendsBusSeat : public Component {
public:
    void Describe(Fields& f) override;
    void Set(const std::string& friendsFace, const CashData& present, bool isTaken);
    void GetOn();
    void TakePresent(const CashData& present);

private:
    Ref<Image> face;
    Ref<Node> gift, gained;
    Ref<Text> giftText;
    ResourceFlyingController& flying = Inject();
};

/// All friends who have come with the player's invitation, in one bus.
class FriendsBus : public Component {
public:
    void Describe(Fields& f) override;
    /// As the player has seen it last.
    void Show();
    /// Who is new gets on, one after another. Whoever fills a seat with a present pays it, in the same moment.
    Task<> LetIn();

private:
    int MarkAt(int seat) const;   // -1: it has no present

    Ref<FriendsBusSeat> seat;
    std::vector<std::string> faces;
    PooledObjectsCollection<FriendsBusSeat> seats;
    int taken = 0;
    PlayerInviteInviterRewardController& rewards = Inject();
};

/// The bus, and a button that copies an invitation for the next friend.
class PlayerInviteInviterWindow : public WindowController {
public:
    void Setup();
    void Show(std::string source) override;
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void HandleWindowShown() override;

private:
    void OnInvitesChanged();
    void OnInviteLinkClick();
    Task<> Invite();
    Task<std::string> GetFinalTextForSharing();

    std::string openedFrom;
    Task<> gettingOn, inviting;
    Ref<FriendsBus> bus;
    Ref<Text> infoText;
    Ref<Button> inviteLinkButton;
    AnalyticsController& analytics = Inject();
    INetworkInfoProvider& network = Inject();
    IShare& share = Inject();
    PlayerInviteController& invites = Inject();
    PlayerInviteInstallerQuestController& quest = Inject();
    PlayerInviteInviterRewardController& rewards = Inject();
    PlayerInviteServerAdapter& server = Inject();
    Texts& texts = Inject();
    ToastNotificationsModel& toasts = Inject();
    WindowManager& windows = Inject();
};

/// The friend's postcard. Each won level brings a stamp, and when all are there, a present.
class PlayerInviteInstallerWindow : public RedirectToPlayWindow {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void HandleWindowShown() override;

private:
    int ShownScore() const;
    Task<> TryAnimateScore();

    Ref<Node> stamp;
    std::vector<Ref<Node>> stamps;
    Ref<Text> infoText;
    Ref<TournamentPresentBubbleSummoner> rewardTooltip;
    PlayerInviteController& invites = Inject();
    PlayerInviteInstallerQuestController& quest = Inject();
};

class PlayerInviteRulesWindow : public TournamentInfoWindow {
public:
    void Setup();
};

}
