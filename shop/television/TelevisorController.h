#pragma once
#include "core/StateController.h"
#include "core/settings/RemoteSwitch.h"
#include "meta/rewards/RewardTrack.h"
#include "shop/ads/AdInfoDataSet.h"
#include "shop/ads/AdsController.h"

namespace velmora {

class AnalyticsController;

namespace state::advertisement {
struct TelevisorState;
}

/// A row of presents. Each ad opens the next one, the last of them is a chest. Once that is taken a new row begins.
class TelevisorControllerBase : public StateControllerBase, public RewardTrack {
public:
    bool IsRefused() const { return remote.IsRefused(); }
    bool IsFeatureEnabledAndReady() const { return IsFeatureEnabled() && !Marks().empty() && ads.IsAdUnlocked(type); }
    int MilestonesCount() const { return int(Marks().size()); }
    bool IsLast(int mark) const { return mark + 1 == MilestonesCount(); }

    int Score() const override;   // how many are open
    bool IsReceived(int mark) const override;
    /// With the chest comes what had been left lying.
    bool Receive(int mark) override;

    FeatureAdStatus GetAdStatus() const { return ads.GetAdStatus(type); }
    /// Between two films of a row it may be a short rest, behind the last a long one.
    AdTimerStatus GetAdTimerStatus() const { return ads.GetAdTimerStatus(type); }
    TimeSpan GetAdTimer() const { return ads.GetAdTimeLeft(type); }
    /// An ad, and the next present is open.
    Task<> ShowMilestoneAd();
    CallbackList<> StateRefreshed;

    void DebugSetMilestone(int mark);   // those before it are taken
    void DebugCompleteMilestone();

    void PostLoad() override;

protected:
    TelevisorControllerBase(AdTypes type, std::string remoteKey, const std::vector<TVMilestone>& row, const std::vector<CashData>& rewards)
        : type(type), remote(std::move(remoteKey), SwitchState::On), row(row), rewards(rewards) {}
    virtual bool IsFeatureEnabled() const { return remote.State() == SwitchState::On; }
    virtual state::advertisement::TelevisorState& Saved() const = 0;

    IStateProvider& state = Inject();

private:
    void OpenNextPresent();
    void BeginRow();
    void ShowRow();
    void SetReceived(int mark) override;
    WalletFlowMessage RewardSource(int mark) const override { return {IsLast(mark) ? "mystery_box" : "televisor", "televisor"}; }

    const AdTypes type;
    RemoteSwitch remote;
    const std::vector<TVMilestone>& row;
    const std::vector<CashData>& rewards;
    AdsController& ads = Inject();
    AnalyticsController& analytics = Inject();
};

/// That of the lobby.
class TelevisorController : public TelevisorControllerBase {
public:
    explicit TelevisorController(ApplicationConfig<AdInfoDataSet>& config = Inject());

private:
    state::advertisement::TelevisorState& Saved() const override;
};

/// That of the hotels beyond the stars, on the map. It brings the banknotes that open them.
class UniqueHotelTVController : public TelevisorControllerBase {
public:
    explicit UniqueHotelTVController(ApplicationConfig<AdInfoDataSet>& config = Inject());
    /// What stops the other television stops this one, too.
    bool IsFeatureEnabled() const override { return !televisor.IsRefused() && TelevisorControllerBase::IsFeatureEnabled(); }
    bool IsExistAdRewardForShow() const { return IsFeatureEnabledAndReady() && GetAdStatus() == FeatureAdStatus::Available; }

private:
    state::advertisement::TelevisorState& Saved() const override;
    TelevisorController& televisor = Inject();
};

}
