/*
 * Decides whether the merge event runs, and keeps its score, milestones, repeating chests and
 * small saved flags. Refresh is the hub: a change in unlocking, dependencies, content or the
 * remote switch leads there, and it prepares the board before anyone hears that the event is
 * active. Banknotes entering the wallet raise the score, against which both the milestones and the
 * round of chests are measured. All progress lives in one saved message reached through Saved(),
 * and code that changes it fires StateChangedEvent.
 */
#include "merge/DizerUzuzaModel.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "merge/DizerUzuzaWalletController.h"
#include "merge/MergeBoard.h"
#include "merge/MergeIncome.h"
#include "merge/MergeOrders.h"
#include "messages/DizerUzuzaData.h"
#include "messages/PlayerState.h"
#include "state/wallet/WalletController.h"
#include <algorithm>
#include <cmath>

namespace velmora {

static const Installer dizerUzuzaInstaller("DizerUzuzaInstaller", [](Container& c) {
    c.Single<DizerUzuzaWalletController>();
    c.Single<DizerUzuzaIngredientsController>();
    c.Single<DizerUzuzaStoreController>();
    c.Single<MergeBoard>().As<IStateControllerInterface>();
    c.Single<MergeOrders>().As<IStateControllerInterface>();
    c.Single<DizerUzuzaModel>().As<IStateControllerInterface>().As<IBundledFeatureModel, ILiveFeature, IGivesAway>();
});

// The marks take score, reward and index from the configured milestones, and are set before the
// listeners are attached, so that no callback meets an empty track.
DizerUzuzaModel::DizerUzuzaModel(ApplicationConfig<DizerUzuzaDataSet>& config) : data(config.DataSet()) {
    std::vector<TrackMark> marks;
    for (const DizerUzuzaMilestoneConfig& step : data.config.milestones) marks.push_back({step.targetScore, step.reward, step.index});
    SetMarks(std::move(marks));
    unlocked.Watch(data.config.unlockConditions);
    Listen<&DizerUzuzaModel::Refresh>(unlocked.OnChanged);
    Listen<&DizerUzuzaModel::Refresh>(dependencies.Ready);
    Listen<&DizerUzuzaModel::OnItemChanged>(wallet.OnInventoryItemChanged);
    Listen<State_Loaded, &DizerUzuzaModel::OnStateLoaded>();
}

// Each level is created when it is absent, so even a read through here can bring the data into
// being. Code that must know whether any exists has to look at the state itself, as ClearFullData
// does.
DizerUzuzaEventModelSaveData& DizerUzuzaModel::Saved() const {
    return stateProvider.State().dizerUzuza.OrNew().modelData.OrNew().currentEventSaveData.OrNew();
}

// Whether it runs

Task<> DizerUzuzaModel::AskRemoteSettings() {
    // Only a clear Off wipes the data. It happens before Refresh, so that the listeners see the
    // event already without it.
    if (co_await remote.Ask() == SwitchState::Off) ClearFullData();
    isAsked = true;
    OnInitialized();
    Refresh();
}

void DizerUzuzaModel::ContentChanged(bool isHere) {
    isContentHere = isHere;
    Refresh();
}

bool DizerUzuzaModel::IsEventActive() const {
    return remote.State() == SwitchState::On && isContentHere && dependencies.AreReady() && IsUnlocked() && !data.chipConfigs.empty();
}

// May be called as often as one likes: the board prepares each saved board once, the start flag is
// set once, and OnActiveChanged comes only when the answer differs from the last one. Only
// OnDataUpdated goes out each time.
void DizerUzuzaModel::Refresh() {
    const bool isActive = IsEventActive();
    if (isActive) board.Prepare();
    if (isActive && !Saved().wasEventStartWindowShown) {
        Saved().wasEventStartWindowShown = true;   // from now on won levels bring ingredients
        StateChangedEvent::Fire();
    }
    if (std::exchange(wasActive, isActive) != isActive) OnActiveChanged();
    OnDataUpdated();
}

/// The switch says that it ends for good.
void DizerUzuzaModel::ClearFullData() {
    PlayerState& state = stateProvider.State();
    // Asked of the state directly, since Saved() would create the very data that is to go. It also
    // makes a second call do nothing.
    if (!state.dizerUzuza) return;
    for (std::string_view item : {ItemIds::HeadquartersMergeEnergy, ItemIds::HeadquartersMergeBanknote})
        if (int count = wallet.GetItemCount(item); count > 0) wallet.Debit({{item, count}}, {"merge", "reset_common_data"});
    state.dizerUzuza = nullptr;
    Log::Info("DizerUzuzaModel. Data cleared. EventId:{0}", data.config.id);
    StateChangedEvent::Fire();
}

// The steps

int DizerUzuzaModel::Score() const { return Saved().currentScore; }

/// Banknotes that come in lead on; who spends some keeps his place.
void DizerUzuzaModel::OnItemChanged(const ItemCountDiff& change) {
    // Only gains count towards the score. With a score of 40, 15 banknotes coming in make it 55,
    // and spending 30 afterwards leaves it at 55.
    if (change.itemName != ItemIds::HeadquartersMergeBanknote) return;
    if (change.diff > 0) {
        Saved().currentScore += change.diff;
        StateChangedEvent::Fire();
        OnFeatureScoreChanged();
    }
    OnDataUpdated();
}

// What is saved is the milestone number of the mark, not its place in Marks().
bool DizerUzuzaModel::IsReceived(int mark) const { return Saved().receivedMilestoneRewards.Contains(Marks()[mark].milestone); }
void DizerUzuzaModel::SetReceived(int mark) { Saved().receivedMilestoneRewards.Add(Marks()[mark].milestone); }
WalletFlowMessage DizerUzuzaModel::RewardSource(int mark) const {
    return {"merge_milestone", Format("milestone_{0}", Marks()[mark].milestone)};
}

// The chest

static int At(const std::vector<DizerUzuzaMilestoneConfig>& round, int index) { return std::clamp(index, 0, int(round.size()) - 1); }

// Points beyond the milestones, less the rounds already finished. If TargetProgressScore() is 100
// and the chests stand at 10 and 30, a score of 175 after two rounds gives 75 - 2 * 30 = 15:
// enough for the first chest, not for the second.
int DizerUzuzaModel::RelativeCyclicScore() const {
    const auto& round = data.config.cyclicMilestones;
    const int beyondSteps = std::max(0, Score() - TargetProgressScore());
    return round.empty() ? beyondSteps : beyondSteps - Saved().currentCyclicMilestonesCycle * round.back().targetScore;
}

// Null when no chests are configured. Otherwise the saved index is clamped, so a round that has
// become shorter still yields its last chest.
const DizerUzuzaMilestoneConfig* DizerUzuzaModel::GetCurrentCyclicMilestone() const {
    const auto& round = data.config.cyclicMilestones;
    return round.empty() ? nullptr : &round[At(round, Saved().currentCyclicMilestonesIndex)];
}
const DizerUzuzaMilestoneConfig* DizerUzuzaModel::GetPreviousCyclicMilestone() const {
    // Null also for the first chest of a round, which has none before it.
    const auto& round = data.config.cyclicMilestones;
    const int index = round.empty() ? 0 : At(round, Saved().currentCyclicMilestonesIndex);
    return index ? &round[index - 1] : nullptr;
}

bool DizerUzuzaModel::IsCyclicMilestoneRewardAvailable() const {
    const DizerUzuzaMilestoneConfig* chest = GetCurrentCyclicMilestone();
    return chest && RelativeCyclicScore() >= chest->targetScore;
}

bool DizerUzuzaModel::ReceiveCurrentCyclicMilestoneReward() {
    if (!IsCyclicMilestoneRewardAvailable()) return false;
    const DizerUzuzaMilestoneConfig& chest = *GetCurrentCyclicMilestone();
    // Paid before anything advances: if the payment fails, the same chest stays current and can be
    // tried again.
    if (!wallet.Payroll(chest.reward, {"merge", "cyclic_milestone"})) {
        Log::Error("DizerUzuza. CyclicMilestones. Failed to payroll cyclic milestone {0} reward!", chest.index);
        return false;
    }
    DizerUzuzaEventModelSaveData& saved = Saved();
    // After the last chest the index returns to 0 and the cycle grows. In a round of two, index 1
    // becomes 2, then 0, and RelativeCyclicScore falls by the last target.
    saved.currentCyclicMilestonesIndex = At(data.config.cyclicMilestones, saved.currentCyclicMilestonesIndex) + 1;
    if (saved.currentCyclicMilestonesIndex >= int(data.config.cyclicMilestones.size())) {
        saved.currentCyclicMilestonesIndex = 0;
        ++saved.currentCyclicMilestonesCycle;
    }
    StateChangedEvent::Fire();
    OnDataUpdated();
    return true;
}

std::vector<CashData> DizerUzuzaModel::GetAllPendingRewards() const {
    std::vector<CashData> pending;
    for (int mark = 0; mark < int(Marks().size()); ++mark)
        if (IsAvailableToReceive(mark)) pending.push_back(RewardOf(mark));
    const auto& round = data.config.cyclicMilestones;
    if (round.empty()) return pending;
    int index = At(round, Saved().currentCyclicMilestonesIndex);
    // Plays the claims through on local copies and saves nothing. With chests at 10 and 30 and a
    // relative score of 45, both are added, 45 - 30 = 15 remains, the first is added again, and 15
    // < 30 ends it.
    for (int score = RelativeCyclicScore(); score >= round[index].targetScore;) {
        pending.push_back(round[index].reward);
        if (++index < int(round.size())) continue;
        index = 0;
        score -= round.back().targetScore;
    }
    return pending;
}

void DizerUzuzaModel::ReceiveAllPendingRewards() {
    ReceiveAllAvailableRewards();
    // Each success moves on to the next chest; the loop ends when the score no longer reaches it
    // or a payment fails.
    while (ReceiveCurrentCyclicMilestoneReward()) {}
    OnDataUpdated();
}

// Anew

int DizerUzuzaModel::RewardLineIndex() const { return Saved().rewardLineIndex; }

// Starts the score, milestones, chests and order sequence over, and moves to the next reward line.
// The board, its storage and the completed tutors stay as they are.
void DizerUzuzaModel::ResetMilestoneProgress() {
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

bool DizerUzuzaModel::CanShowLobbyWidget() const { return Saved().canShowLobbyWidget || Saved().completedTutors.Contains("HQ_MergeTutor"); }
// Fires only on a real change of the flag. Once HQ_MergeTutor is completed, CanShowLobbyWidget
// stays true even if false is set here.
void DizerUzuzaModel::SetCanShowLobbyWidget(bool canShow) {
    if (std::exchange(Saved().canShowLobbyWidget, canShow) == canShow) return;
    StateChangedEvent::Fire();
    OnActiveChanged();
    OnDataUpdated();
}

bool DizerUzuzaModel::WasFirstFreeReloadSpeedUpUsed() const { return Saved().wasFirstFreeReloadSpeedUpUsed; }
void DizerUzuzaModel::SetFirstFreeReloadSpeedUpUsed() {
    Saved().wasFirstFreeReloadSpeedUpUsed = true;
    StateChangedEvent::Fire();
}
bool DizerUzuzaModel::IsTutorCompleted(const std::string& id) const { return Saved().completedTutors.Contains(id); }
// True only the first time for an id, so a caller can tie a one-time step to the result.
bool DizerUzuzaModel::CompleteTutor(const std::string& id) {
    if (IsTutorCompleted(id)) return false;
    Saved().completedTutors.Add(id);
    StateChangedEvent::Fire();
    return true;
}
int DizerUzuzaModel::LastShownScore() const { return Saved().lastShownBanknotesScore; }
void DizerUzuzaModel::SetLastShownScore(int score) {
    Saved().lastShownBanknotesScore = score;
    StateChangedEvent::Fire();
}

int DizerUzuzaModel::GetSpeedUpCrystalCost(TimeSpan wait) const {
    // Rounded up, and never below one crystal: at 0.05 a second, 90 seconds come to 4.5 and cost
    // 5, while no wait at all still costs 1.
    return std::max(1, int(std::ceil(data.speedUpCrystalCostPerSecond * float(wait.TotalSeconds()))));
}

std::vector<EventGift> DizerUzuzaModel::Gifts() const {
    if (!IsEnabled()) return {};
    // Adds up the milestone rewards whether or not they have been received; the repeating chests
    // are not part of it.
    CashData steps;
    for (const DizerUzuzaMilestoneConfig& step : data.config.milestones) steps.Add(step.reward);
    return {{.reward = steps, .isNow = IsEventActive()}};
}
}
