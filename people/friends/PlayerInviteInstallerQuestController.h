#pragma once
#include "core/StateController.h"
#include "engine/file/Preferences.h"
#include "engine/task/Task.h"
#include "state/wallet/CashData.h"

namespace velmora {

class AnalyticsController;
class PlayerInviteController;
class PlayerInviteServerAdapter;
class ProgressControllerFacade;
class SocketAPI;
class ToastNotificationsModel;
class WalletController;
struct InvitesDataSet;
template <class T> class ApplicationConfig;

/// The invitation with which the game was started. It waits until the player has a save, also over several starts.
class PlayerInviteReferrerIdParser : public Object {
public:
    std::string ReferrerId() const { return preferences.GetText(key); }
    void Keep(std::string_view referrerId);
    void Forget() { preferences.Delete(key); }

private:
    static constexpr std::string_view key = "PlayerInviteReferrerId";
    Preferences& preferences = Inject();
};

/// Somebody who came with a friend's invitation has to win a few levels. Then he has a present, and the server tells his friend.
class PlayerInviteInstallerQuestController : public StateControllerBase {
public:
    PlayerInviteInstallerQuestController();
    void PostLoad() override;

    /// The whole id of the friend's invitation. The first one that the server has confirmed stays.
    void TakeInvitation(std::string referrerId);

    int ProgressCurrent() const;   // won levels of the first hotel
    int ProgressMax() const;
    const CashData& CurrentCash() const;
    bool IsInstallerFunctionalActive() const;
    bool IsHaveReward() const;
    /// Credits it if it is owed.
    void ApplyInstallerQuestReward();

private:
    Task<> TakeArrivedInvitation();
    void TellServer();
    Task<> TellServerNow();
    Task<> TryValidateReferrerIdOnServer();
    Task<> TryNotifyInvitationCompleted();
    void Refuse(std::string_view reason);
    Task<> RefuseOldHand(std::string referrerId);

    Task<> telling;
    Lazy<ApplicationConfig<InvitesDataSet>> data = Inject();
    AnalyticsController& analytics = Inject();
    ProgressControllerFacade& progress = Inject();
    PlayerInviteController& invites = Inject();
    PlayerInviteReferrerIdParser& arrived = Inject();
    PlayerInviteServerAdapter& server = Inject();
    SocketAPI& socket = Inject();
    ToastNotificationsModel& toasts = Inject();
    WalletController& wallet = Inject();
};

}
