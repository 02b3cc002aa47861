#pragma once
#include "content/bundles/IBundledFeatureModel.h"
#include "core/ILiveFeature.h"
#include "core/StateController.h"
#include "core/settings/RemoteSwitch.h"
#include "merge/DizerUzuzaDataSet.h"
#include "meta/rewards/EventGifts.h"
#include "meta/rewards/RewardTrack.h"
#include "state/conditions/ConditionProvider.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

class DependenciesOfOptionalFeatures;
class MergeWalletController;
class IStateProvider;
class MergeBoard;
namespace state::dizer_uzuza {
struct DizerUzuzaEventModelSaveData;
}

/// Whoever wants the stairs of presents to begin anew: a new floor of the house does.
class IDizerUzuzaProgressResetTrigger {
public:
    virtual ~IDizerUzuzaProgressResetTrigger() = default;
    virtual std::string_view Id() const = 0;
    virtual bool IsReady() const = 0;
    virtual void OnReset() = 0;   // they have begun anew
};

/// The merge board as a feature: whether it runs, and the presents that banknotes lead to. First come steps, each once; then a chest that
/// comes again and again.
class MergeModel : public StateControllerBase, public RewardTrack, public IBundledFeatureModel, public ILiveFeature, public IGivesAway {
public:
    explicit MergeModel(ApplicationConfig<DizerUzuzaDataSet>& config = Inject());

    bool IsEventActive() const;
    bool IsUnlocked() const { return unlocked.IsMet(); }
    bool IsEnabled() const { return remote.State() == SwitchState::On; }
    /// Its first lesson has opened the door.
    bool CanShowLobbyWidget() const;
    void SetCanShowLobbyWidget(bool canShow);
    /// A lesson will show the presents for the first time: until then they wait.
    bool isProgressWindowLocked = false;
    const MergeConfig& EventConfig() const { return data.config; }
    CallbackList<> OnDataUpdated;
    /// He wants to win ingredients: whoever shows the place around the attic lets him go.
    CallbackList<> OnPlayWanted;

    // The steps
    int Score() const override;
    int TargetProgressScore() const { return Marks().empty() ? 0 : Marks().back().target; }
    bool IsReceived(int mark) const override;

    // The chest
    /// Within its round, which the last chest of it ends.
    int RelativeCyclicScore() const;
    const MergeMilestoneConfig* GetCurrentCyclicMilestone() const;
    const MergeMilestoneConfig* GetPreviousCyclicMilestone() const;
    bool IsCyclicMilestoneRewardAvailable() const;
    bool ReceiveCurrentCyclicMilestoneReward();

    /// Of both, in the order in which they are paid.
    std::vector<CashData> GetAllPendingRewards() const;
    void ReceiveAllPendingRewards();

    /// Steps, chest and orders begin anew; the board stays as it is.
    void ResetMilestoneProgress();
    int RewardLineIndex() const;

    int GetSpeedUpCrystalCost(TimeSpan wait) const;
    /// The first time that a cupboard is refilled at once is a present.
    bool WasFirstFreeReloadSpeedUpUsed() const;
    void SetFirstFreeReloadSpeedUpUsed();
    bool IsTutorCompleted(const std::string& id) const;
    /// True the first time.
    bool CompleteTutor(const std::string& id);
    /// How far the player has seen himself come on the stairs.
    int LastShownScore() const;
    void SetLastShownScore(int score);

    // IBundledFeatureModel
    bool IsInitialized() const override { return isAsked; }
    std::string RequiredBundleGroupKey() const override { return remote.State() == SwitchState::On ? "dizer_uzuza_common" : ""; }
    void Start() override { ContentChanged(true); }
    void Pause() override { ContentChanged(false); }

    // ILiveFeature
    std::string_view FeatureName() const override { return "DizerUzuza"; }
    bool IsFeatureActive() const override { return IsEventActive() && CanShowLobbyWidget(); }
    int FeatureScore() const override { return Score(); }

    std::vector<EventGift> Gifts() const override;   // they come again with each round

    void PostLoad() override { AskRemoteSettings(); }

    void DebugClearData() { ClearFullData(), Refresh(); }

private:
    state::dizer_uzuza::DizerUzuzaEventModelSaveData& Saved() const;
    void SetReceived(int mark) override;
    WalletFlowMessage RewardSource(int mark) const override;

    Task<> AskRemoteSettings();
    void ContentChanged(bool isHere);
    void OnStateLoaded() { Refresh(); }
    void Refresh();
    void ClearFullData();
    void OnItemChanged(const ItemCountDiff& change);

    const DizerUzuzaDataSet& data;
    IStateProvider& stateProvider = Inject();
    MergeBoard& board = Inject();
    MergeWalletController& items = Inject();   // rewards hold them also while the board rests
    DependenciesOfOptionalFeatures& dependencies = Inject();
    RemoteSwitch remote{"DizerUzuzaRemoteData"};
    ConditionWatch unlocked;
    bool isAsked = false, isContentHere = false, wasActive = false;
};
}
