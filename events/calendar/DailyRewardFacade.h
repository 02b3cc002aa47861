#pragma once
#include "content/bundles/IBundledFeatureModel.h"
#include "core/ILiveFeature.h"
#include "core/settings/RemoteSwitch.h"
#include "engine/time/DateTime.h"
#include "events/calendar/DailyReward.h"

namespace velmora {

class AdsController;
class DailyRewardExternalWalletController;
class DependenciesOfOptionalFeatures;
class IStateProvider;
class ProgressControllerFacade;
class PurchasesController;
class Ticker;
class TimeController;
class WalletController;
template <class T> class ApplicationConfig;
namespace state::daily_reward {
struct DailyRewardData_Global;
struct DailyRewardData_Local;
}

/// Where the player is in the calendar.
struct DailyRewardMilestoneInfo {
    int Current = 0, First = 0, Last = 0;
    TimeSpan NextMilestoneTimeSpan;   // until the next day opens
};

/// The calendar of presents. A day opens 24 hours after the present of the one before was taken, so whoever stays away misses nothing.
/// After the last one it begins anew.
///
/// Any purchase opens the golden line for the rest of the round, with all its presents up to today.
class DailyRewardFacade : public Object, public IBundledFeatureModel, public ILiveFeature {
public:
    DailyRewardFacade();

    bool IsEnable() const { return remote.State() == SwitchState::On; }
    /// This player has come so far, and its pictures are here.
    bool IsActive() const;
    bool IsPremium() const;
    DailyRewardMilestoneInfo MilestoneInfo() const;
    WindowType GoldenPathLink() const;

    const DailyReward* TryGetDailyRewardData(int milestone, DailyRewardType type) const;
    DailyRewardState GetDailyRewardState(const DailyReward& reward) const;
    /// What the day shows: the golden one, and the free one or the bonus that has taken its place.
    std::vector<const DailyReward*> GetVisibleDailyRewards(int milestone) const;
    std::vector<const DailyReward*> GetAvailableRewards(DailyRewardType type) const;
    bool IsReceived(const DailyReward& reward) const;

    /// Pays what is available. A bonus comes when its ad was seen.
    void Receive(const DailyReward& reward);

    CallbackList<> Changed;
    CallbackList<DailyReward> OnRewardReceive;   // it is paid and noted
    CallbackList<> ResetEvent;                   // a new round begins

    // What was shown: once for all, or in this round
    void SetGlobalScenario(const std::string& name, bool state);
    bool GetGlobalScenarioState(const std::string& name) const;
    void SetLocalScenario(const std::string& name, bool state);
    bool GetLocalScenarioState(const std::string& name) const;
    static constexpr const char* FirstTutorial = "daily_reward_first_tutorial";

    void EnablePremium();

    // For testers
    void Reset();
    void DebugSetMilestone(int milestone);
    void DebugSetPremium(bool isPremium) { SetPremium(isPremium); }
    void DebugSetTimer();   // the next day opens in ten seconds

    std::string_view FeatureName() const override { return "DailyReward"; }
    bool IsFeatureActive() const override { return IsActive(); }
    bool IsInitialized() const override { return isAsked; }
    std::string RequiredBundleGroupKey() const override { return IsEnable() ? "daily_reward_default" : ""; }
    void Start() override;
    void Pause() override;

private:
    state::daily_reward::DailyRewardData_Global& Global() const;
    state::daily_reward::DailyRewardData_Local& Local() const;
    Task<> AskRemoteSettings();
    bool IsUnlocked() const;
    bool IsNextDayComing() const;
    bool IsRoundOver() const;
    void OnSecond();
    void OnPurchase();
    void SetPremium(bool isPremium);
    Task<> WatchAndReceive(DailyReward bonus);
    void Pay(const DailyReward& reward);
    void BeginRound();
    void AnyChanged();

    RemoteSwitch remote{"DailyRewardRemoteData"};
    ApplicationConfig<DailyRewardConfigDataSet>& config = Inject();
    IStateProvider& state = Inject();
    ProgressControllerFacade& progress = Inject();
    PurchasesController& purchases = Inject();
    DailyRewardExternalWalletController& premiumItem = Inject();
    DependenciesOfOptionalFeatures& dependencies = Inject();
    AdsController& ads = Inject();
    WalletController& wallet = Inject();
    TimeController& time = Inject();
    Ticker& ticker = Inject();
    bool isAsked = false, isContentHere = false, wasActive = false;
};

}
