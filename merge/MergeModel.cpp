/*
 * Decides whether the merge feature runs and turns incoming banknotes into rewards. Remote switch,
 * content, dependencies and unlock conditions each lead to Refresh, which readies the board and
 * tells listeners. Banknotes raise a saved score that spending does not lower. The score passes
 * the steps first; what lies beyond the last one counts towards the chests, whose place is saved
 * as an index within the round and a number of finished rounds.
 */
#include "merge/MergeModel.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "merge/MergeBoard.h"
#include "merge/MergeIngredients.h"
#include "merge/MergeMarket.h"
#include "merge/MergeOrders.h"
#include "merge/MergeWalletController.h"
#include "merge/SavedAttic.h"
#include "state/wallet/WalletController.h"
#include <algorithm>
#include <cmath>

namespace velmora {

static constexpr int MostScore = 1'000'000;   // a damaged save has no endless road

static const Installer dizerUzuzaInstaller("DizerUzuzaInstaller", [](Container& c) {
    c.Single<MergeWalletController>();
    c.Single<MergeIngredients>();
    c.Single<MergeMarket>();
    c.Single<MergeBoard>().As<IStateControllerInterface>();
    c.Single<MergeOrders>().As<IStateControllerInterface>();
    c.Single<MergeModel>().As<IStateControllerInterface>().As<IBundledFeatureModel, ILiveFeature, IGivesAway>();
});

MergeModel::MergeModel(ApplicationConfig<DizerUzuzaDataSet>& config) : data(config.DataSet()) {
    std::vector<TrackMark> marks;
    // The step's index goes along as the mark's milestone, under which the save remembers what was
    // received.
    for (const MergeMilestoneConfig& step : data.config.milestones) marks.push_back({step.targetScore, step.reward, step.index});
    SetMarks(std::move(marks));
    unlocked.Watch(data.config.unlockConditions);
    Listen<&MergeModel::Refresh>(unlocked.OnChanged);
    Listen<&MergeModel::Refresh>(dependencies.Ready);
    Listen<&MergeModel::OnItemChanged>(wallet.OnInventoryItemChanged);
    Listen<State_Loaded, &MergeModel::OnStateLoaded>();
}

DizerUzuzaEventModelSaveData& MergeModel::Saved() const { return SavedAttic(stateProvider); }

// Whether it runs

Task<> MergeModel::AskRemoteSettings() {
    // Only a clear Off wipes the save; another answer leaves it as it was. The wipe comes before
    // OnInitialized, so its listeners find the data already gone.
    if (co_await remote.Ask() == SwitchState::Off) ClearFullData();
    isAsked = true;
    OnInitialized();
    Refresh();
}

void MergeModel::ContentChanged(bool isHere) {
    isContentHere = isHere;
    Refresh();
}

bool MergeModel::IsEventActive() const {
    return remote.State() == SwitchState::On && isContentHere && dependencies.AreReady() && IsUnlocked() && !data.chipConfigs.empty();
}

void MergeModel::Refresh() {
    const bool isActive = IsEventActive();
    // The board is made ready before listeners hear that the feature is active.
    if (isActive) board.Prepare();
    if (isActive && !Saved().wasEventStartWindowShown) {
        Saved().wasEventStartWindowShown = true;   // from now on won levels bring ingredients
        StateChangedEvent::Fire();
    }
    // The exchange stores the new state and hands back the old one: OnActiveChanged runs only when
    // they differ, OnDataUpdated on every refresh.
    if (std::exchange(wasActive, isActive) != isActive) OnActiveChanged();
    OnDataUpdated();
}

/// The switch says that it ends for good.
void MergeModel::ClearFullData() {
    PlayerState& state = stateProvider.State();
    if (!state.dizerUzuza) return;
    for (std::string_view item : {ItemIds::HeadquartersMergeEnergy, ItemIds::HeadquartersMergeBanknote})
        if (int count = wallet.GetItemCount(item); count > 0) wallet.Debit({{item, count}}, {"merge", "reset_common_data"});
    state.dizerUzuza = nullptr;
    Log::Info("MergeModel. Data cleared. EventId:{0}", data.config.id);
    StateChangedEvent::Fire();
}

// The steps

int MergeModel::Score() const { return std::clamp(Saved().currentScore, 0, MostScore); }

/// Banknotes that come in lead on; who spends some keeps his place.
void MergeModel::OnItemChanged(const ItemCountDiff& change) {
    if (change.itemName != ItemIds::HeadquartersMergeBanknote) return;
    // After 30 gained and 20 spent the score is 30 higher; a loss only reaches OnDataUpdated.
    if (change.diff > 0) {
        Saved().currentScore += change.diff;
        StateChangedEvent::Fire();
        OnFeatureScoreChanged();
    }
    OnDataUpdated();
}

// A mark is a position in Marks(), while the save holds the milestone number found there.
bool MergeModel::IsReceived(int mark) const { return Saved().receivedMilestoneRewards.Contains(Marks()[mark].milestone); }
void MergeModel::SetReceived(int mark) { Saved().receivedMilestoneRewards.Add(Marks()[mark].milestone); }
WalletFlowMessage MergeModel::RewardSource(int mark) const { return {"merge_milestone", Format("milestone_{0}", Marks()[mark].milestone)}; }

// The chest

static int At(const std::vector<MergeMilestoneConfig>& round, int index) { return std::clamp(index, 0, int(round.size()) - 1); }

// Targets count from the start of the round, and the last one is the round's length. With steps
// ending at 500, a last chest at 300, one round done and a score of 1150, this gives 1150 - 500 -
// 300 = 350.
int MergeModel::RelativeCyclicScore() const {
    const auto& round = data.config.cyclicMilestones;
    const int beyondSteps = std::max(0, Score() - TargetProgressScore());
    return round.empty() ? beyondSteps
                         : beyondSteps - std::clamp(Saved().currentCyclicMilestonesCycle, 0, MostScore) * round.back().targetScore;
}

const MergeMilestoneConfig* MergeModel::GetCurrentCyclicMilestone() const {
    const auto& round = data.config.cyclicMilestones;
    // The empty check must come first: At would clamp between 0 and -1, which std::clamp does not
    // allow.
    return round.empty() ? nullptr : &round[At(round, Saved().currentCyclicMilestonesIndex)];
}
const MergeMilestoneConfig* MergeModel::GetPreviousCyclicMilestone() const {
    const auto& round = data.config.cyclicMilestones;
    const int index = round.empty() ? 0 : At(round, Saved().currentCyclicMilestonesIndex);
    return index ? &round[index - 1] : nullptr;
}

bool MergeModel::IsCyclicMilestoneRewardAvailable() const {
    const MergeMilestoneConfig* chest = GetCurrentCyclicMilestone();
    return chest && RelativeCyclicScore() >= chest->targetScore;
}

bool MergeModel::ReceiveCurrentCyclicMilestoneReward() {
    if (!IsCyclicMilestoneRewardAvailable()) return false;
    const MergeMilestoneConfig& chest = *GetCurrentCyclicMilestone();
    // Paid before the place moves on, so a failed payment leaves the same chest to be taken again.
    if (!wallet.Payroll(chest.reward, {"merge", "cyclic_milestone"})) {
        Log::Error("DizerUzuza. CyclicMilestones. Failed to payroll cyclic milestone {0} reward!", chest.index);
        return false;
    }
    DizerUzuzaEventModelSaveData& saved = Saved();
    // Of three chests, taking index 2 gives 3, which wraps to 0 and adds a round;
    // RelativeCyclicScore then drops by the last target.
    saved.currentCyclicMilestonesIndex = At(data.config.cyclicMilestones, saved.currentCyclicMilestonesIndex) + 1;
    if (saved.currentCyclicMilestonesIndex >= int(data.config.cyclicMilestones.size())) {
        saved.currentCyclicMilestonesIndex = 0;
        saved.currentCyclicMilestonesCycle = std::max(0, saved.currentCyclicMilestonesCycle) + 1;
    }
    StateChangedEvent::Fire();
    OnDataUpdated();
    return true;
}

std::vector<CashData> MergeModel::GetAllPendingRewards() const {
    std::vector<CashData> pending;
    for (int mark = 0; mark < int(Marks().size()); ++mark)
        if (IsAvailableToReceive(mark)) pending.push_back(RewardOf(mark));
    const auto& round = data.config.cyclicMilestones;
    if (round.empty()) return pending;
    int index = At(round, Saved().currentCyclicMilestonesIndex);
    // Walks through the chests without paying or saving. With targets 100, 200 and 300, a score of
    // 450 and index 0 it lists all three, goes on with 150, lists the first again and stops at
    // 200. The last target has to be above zero, or the score would not shrink.
    for (int score = RelativeCyclicScore(); score >= round[index].targetScore;) {
        pending.push_back(round[index].reward);
        if (++index < int(round.size())) continue;
        index = 0;
        score -= round.back().targetScore;
    }
    return pending;
}

void MergeModel::ReceiveAllPendingRewards() {
    // Steps come before chests, as GetAllPendingRewards lists them. The loop below stops at the
    // first chest that is out of reach or cannot be paid.
    ReceiveAllAvailableRewards();
    while (ReceiveCurrentCyclicMilestoneReward()) {}
    OnDataUpdated();
}

// Anew

int MergeModel::RewardLineIndex() const { return Saved().rewardLineIndex; }

// Rewards still waiting are not paid here, and they go with the score; ReceiveAllPendingRewards
// has to run before if they are to be kept. Completed lessons stay, and the growing line index
// tells one run of the steps from the next.
void MergeModel::ResetMilestoneProgress() {
    DizerUzuzaEventModelSaveData& saved = Saved();
    saved.currentScore = saved.lastShownBanknotesScore = 0;
    saved.currentCyclicMilestonesCycle = saved.currentCyclicMilestonesIndex = 0;
    saved.receivedMilestoneRewards.clear();
    saved.isCyclicOrder = false;
    saved.lastOrderIndex = 0;
    ++saved.rewardLineIndex;
    Log::Info("DizerUzuza. SaveDataProvider. Milestone progress reset. RewardLineIndex:{0}", saved.rewardLineIndex);
    StateChangedEvent::Fire();
    OnDataUpdated();
}

// The completed tutor is enough on its own, so setting the flag to false does not hide the widget
// after it.
bool MergeModel::CanShowLobbyWidget() const { return Saved().canShowLobbyWidget || Saved().completedTutors.Contains("HQ_MergeTutor"); }
void MergeModel::SetCanShowLobbyWidget(bool canShow) {
    if (std::exchange(Saved().canShowLobbyWidget, canShow) == canShow) return;
    StateChangedEvent::Fire();
    OnActiveChanged();
    OnDataUpdated();
}

bool MergeModel::WasFirstFreeReloadSpeedUpUsed() const { return Saved().wasFirstFreeReloadSpeedUpUsed; }
void MergeModel::SetFirstFreeReloadSpeedUpUsed() {
    Saved().wasFirstFreeReloadSpeedUpUsed = true;
    StateChangedEvent::Fire();
}
bool MergeModel::IsTutorCompleted(const std::string& id) const { return Saved().completedTutors.Contains(id); }
bool MergeModel::CompleteTutor(const std::string& id) {
    if (IsTutorCompleted(id)) return false;
    Saved().completedTutors.Add(id);
    StateChangedEvent::Fire();
    return true;
}
int MergeModel::LastShownScore() const { return Saved().lastShownBanknotesScore; }
void MergeModel::SetLastShownScore(int score) {
    Saved().lastShownBanknotesScore = score;
    StateChangedEvent::Fire();
}

int MergeModel::GetSpeedUpCrystalCost(TimeSpan wait) const {
    // Rounded up and at least 1: at 0.01 crystals a second, 250 seconds come to 2.5 and cost 3,
    // and a wait of zero still costs 1.
    return std::max(1, int(std::ceil(data.speedUpCrystalCostPerSecond * float(wait.TotalSeconds()))));
}

std::vector<EventGift> MergeModel::Gifts() const {
    // All steps are added into one gift; the chests are left out. A feature that is switched on
    // but not running still lists it, with isNow false.
    if (!IsEnabled()) return {};
    CashData steps;
    for (const MergeMilestoneConfig& step : data.config.milestones) steps.Add(step.reward);
    return {{.reward = steps, .isNow = IsEventActive()}};
}
}
