#pragma once
#include "core/StateController.h"
#include "core/settings/RemoteSwitch.h"
#include "engine/task/Task.h"

namespace velmora {

class BundlesController;
class DependenciesOfOptionalFeatures;
class GameServerAuth;
class INetworkInfoProvider;
class IStateProvider;
class ProgressControllerFacade;
class TimeController;
class WalletController;
struct InviteDataConstants;
struct InvitesDataSet;
struct Level_End;
template <class T> class ApplicationConfig;
namespace state::invites {
struct InvitesState;
}

/// Soft: who invites friends already goes on, and nobody new begins.
ENUM(PlayerInviteDisableModeEnum, none, Immediately, Soft);

/// Whether players invite their friends, and when the game proposes it.
///
/// The friend's side is PlayerInviteInstallerQuestController, what a player gets for his friends PlayerInviteInviterRewardController.
class PlayerInviteController : public StateControllerBase {
public:
    PlayerInviteController();
    void PostLoad() override { Initialize(); }

    PlayerInviteDisableModeEnum DisableMode() const;   // as the remote setting "InviteRemoteData" says
    bool IsFullyActive() const { return IsReady() && DisableMode() == PlayerInviteDisableModeEnum::none; }
    bool IsAtLeastSoftActive() const { return IsReady() && DisableMode() != PlayerInviteDisableModeEnum::Immediately; }
    /// The setting has been read. Before that nobody knows whether invitations count.
    bool IsKnown() const { return remote.State() != SwitchState::Asleep; }
    /// Until it runs, and the server can be asked.
    Task<> WaitForServer();

    bool IsLevelReached() const;
    bool CanShowInviterFunctional() const;
    /// The same, once a friend's own levels are won.
    bool CanInvite() const { return CanShowInviterFunctional() && !IsInviteQuestNotCompleted(); }
    const InviteDataConstants& Constants() const;

    /// What is saved of invitations, on both sides. After a change comes Save.
    state::invites::InvitesState& Saved() const;
    void Save();
    /// What is saved, what the server knows or whether all this runs may be another than before.
    CallbackList<> Changed;

    /// Somebody has invited the player, and the server has confirmed it.
    bool IsInvitedPlayer() const;
    /// He still has to win his levels.
    bool IsInviteQuestNotCompleted() const;

    /// A good moment to propose it; once in a run of the game.
    bool IsNeedOpenInviterWindow() const;
    std::string OpenWindowSource() const;   // what makes it one, for the statistics
    void ConsumeShowingWindow();
    void RecordInviteSend();

    // For testers
    void SetDebugRemoteLimitationsState(PlayerInviteDisableModeEnum mode);

private:
    Task<> Initialize();
    bool IsReady() const;
    void OnLevelEnd(const Level_End& level);

    RemoteSwitch remote{"InviteRemoteData"};
    std::optional<PlayerInviteDisableModeEnum> forcedMode;
    bool isWindowOpenedInThisSession = false;
    Lazy<ApplicationConfig<InvitesDataSet>> data = Inject();
    BundlesController& bundles = Inject();
    DependenciesOfOptionalFeatures& optionalFeatures = Inject();
    GameServerAuth& auth = Inject();
    INetworkInfoProvider& network = Inject();
    ProgressControllerFacade& progress = Inject();
    IStateProvider& state = Inject();
    TimeController& time = Inject();
    WalletController& wallet = Inject();
};

}
