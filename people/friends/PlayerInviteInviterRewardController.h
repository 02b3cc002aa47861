#pragma once
#include "core/StateController.h"
#include "engine/task/Task.h"
#include "meta/rewards/RewardTrack.h"

namespace velmora {

class AnalyticsController;
class PlayerInviteController;
class PlayerInviteServerAdapter;
class SocketAPI;
struct InvitesDataSet;
template <class T> class ApplicationConfig;

/// The presents for a player whose friends have come: after the first one, after three, and so on. The server counts them.
///
/// Saved is up to which friend he has his presents.
class PlayerInviteInviterRewardController : public StateControllerBase, public RewardTrack {
public:
    PlayerInviteInviterRewardController();
    void PostLoad() override;

    int Score() const override;   // friends, at most as many as the last present wants
    bool IsReceived(int mark) const override;
    bool Receive(int mark) override;
    int SavedInviteCount() const;
    int LastMilestoneAmount() const { return Marks().empty() ? 0 : Marks().back().target; }
    bool AreAllMilestonesCompleted() const { return SavedInviteCount() >= LastMilestoneAmount(); }

    /// Asks the server anew. What it says comes with PlayerInviteController::Changed.
    void Refresh();
    /// Pays what is open, and keeps that these friends have been seen.
    void SaveInviteCountAndApplyReward();

    // For testers. -1: the server says it.
    void DebugSetServerCount(int count);
    int DebugServerCount() const { return debugServerCount; }

private:
    void SetReceived(int mark) override;
    WalletFlowMessage RewardSource(int) const override { return {"invite_milestone"}; }
    Task<> UpdateInviteCountFromServer();
    void SetCount(int count);

    int completedInvitesCount = 0;
    int debugServerCount = -1;
    Task<> asking;
    Lazy<ApplicationConfig<InvitesDataSet>> data = Inject();
    AnalyticsController& analytics = Inject();
    PlayerInviteController& invites = Inject();
    PlayerInviteServerAdapter& server = Inject();
    SocketAPI& socket = Inject();
};

}
