/*
 * Keeps the logbook of one expedition: its stamps, ticket, tasks and the presents along its road.
 * The progress lives in the island's save, while the road is built from the config and from random
 * draws that are stored under keys. Stamps come in through AddTotalTokenScore, which notes the
 * marks they reach; Mark then tells what lies at a place and SetTaken records what was collected.
 * Open has to come before the logbook counts as active. When the island ends, the remaining points
 * are taken first, and then the presents are summed or paid without the island's own items.
 */
#include "expedition/logbook/ExpeditionBattlePassModel.h"
#include "core/events/StateEvents.h"
#include "engine/AtEnd.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "expedition/Expedition.h"
#include "expedition/ExpeditionStock.h"
#include "expedition/Island.h"
#include "expedition/logbook/INextIsland.h"
#include "messages/QueueSaveDataObject.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

using state::expedition::BattlePass;

static constexpr const char* TicketFlagKey = "ExpeditionBattlePassTicket";
// Draws are stored under this name, so with another one the kept presents would not be found.
static constexpr const char* RandomRewardHolderId = "ExpeditionBattlePass";
// OnItemChanged also knows the logbook's own payments by these two sources.
static constexpr const char *taken = "expedition_battlepass", *leftOver = "expedition_battlepass_unclaimed_rewards";
static constexpr int MostTokens = 100'000;   // a damaged save has no endless road

// Its tasks

std::vector<const IslandTask*> ExpeditionBattlePassQuestModel::Tasks() const {
    std::vector<const IslandTask*> all;
    // Asks the save and not IsActive, so points can still be collected when the expedition is no
    // longer active.
    if (const BattlePass* saved = logbook.Saved(); saved && saved->isActive)
        for (const BattlePassQuestData& quest : logbook.CurrentBattlePassConfig()->Quests) all.push_back(&quest);
    return all;
}

// Needs a saved logbook. Tasks() is empty without one, so there is no task whose row could be
// asked for.
List<IslandTasks::Row>& ExpeditionBattlePassQuestModel::Saved() const { return logbook.Saved()->eventQuest.OrNew().items; }

bool ExpeditionBattlePassQuestModel::MayTake(const IslandTask& task) const { return logbook.HasTicket() || !IsAvailableByTicket(task); }

int ExpeditionBattlePassQuestModel::CountToCollect() const {
    return int(std::ranges::count_if(All(), [this](const Task& quest) { return IsQuestAvailableForRewardCollection(quest); }));
}

// Each call remembers how far every task is and compares with the call before. A task that has
// moved since then comes first just once, so an extra call in between would lose that.
std::vector<std::uint64_t> ExpeditionBattlePassQuestModel::InShowingOrder() {
    std::vector<std::pair<int, std::uint64_t>> order;
    for (const Task& quest : All()) {
        const std::pair now(quest.done, quest.step ? quest.step->now : 0);
        const auto [last, isNew] = shown.try_emplace(quest.task->Id, now);
        const bool hasChanged = std::exchange(last->second, now) != now;
        // Smaller comes first: a task that has just moved, then by waiting points, then by
        // progress, and last those without a step left. 5 waiting points give -5000, a step that
        // stands at 120 gives -120.
        const int place = hasChanged ? INT_MIN : quest.HasPoints() ? -1000 * quest.Points() : quest.step ? -now.second : INT_MAX;
        order.emplace_back(place, quest.task->Id);
    }
    std::ranges::stable_sort(order, {}, &std::pair<int, std::uint64_t>::first);
    std::vector<std::uint64_t> ids;
    for (const auto& [place, id] : order) ids.push_back(id);
    return ids;
}

void ExpeditionBattlePassQuestModel::Credit(const IslandTask& task, int points) {
    logbook.AddTotalTokenScore(points, {"quest", std::to_string(task.Id)});
    OnQuestRewarded(&task, points);
}

// From island to island

ExpeditionBattlePassModel::ExpeditionBattlePassModel(Expedition& expedition) : expedition(expedition) {
    Listen<&ExpeditionBattlePassModel::SumOwed>(expedition.OnSumOwed);
    Listen<&ExpeditionBattlePassModel::PayOwed>(expedition.OnPayOwed);
    Listen<&ExpeditionBattlePassModel::OnItemChanged>(wallet.OnInventoryItemChanged);
}

// Null unless the saved logbook belongs to the present island and has a config. So whoever got a
// result here may use CurrentBattlePassConfig() without asking again.
BattlePass* ExpeditionBattlePassModel::Saved() const {
    const Shared<SaveDataObject>& island = expedition.Save().Current;
    BattlePass* saved = island && island->battlePass ? &*island->battlePass : nullptr;
    return saved && saved->expeditionId == island->EventId && configs.FindById(saved->expeditionId) ? saved : nullptr;
}

const ExpeditionBattlePassConfig* ExpeditionBattlePassModel::CurrentBattlePassConfig() const {
    const BattlePass* saved = Saved();
    return saved ? configs.FindById(saved->expeditionId) : nullptr;
}

// Three things have to hold: Open has succeeded, the saved flag is set, and the expedition itself
// is active.
bool ExpeditionBattlePassModel::IsActive() const {
    const BattlePass* saved = isOpen ? Saved() : nullptr;
    return saved && saved->isActive && expedition.IsActive();
}

bool ExpeditionBattlePassModel::WillOpen() const {
    // Goes by the expedition's id and not by the island, which need not be there yet.
    const ExpeditionBattlePassConfig* config = configs.FindById(expedition.Save().EventId);
    return !isOpen && config && config->Settings.IsActive;
}

void ExpeditionBattlePassModel::Open() {
    lineId.clear();
    const Ref<Island> island = expedition.TheIsland();
    const ExpeditionBattlePassConfig* config = island ? configs.FindById(island->data.id) : nullptr;
    isOpen = config && config->Settings.IsActive;
    if (isOpen) {
        // A saved logbook goes on where it was. A new one has to begin before the tasks join, as
        // they keep their rows in it.
        if (!Saved()) Begin(*config);
        quests.Join(*island);
        SetShown(Now());
    }
    OnPassChanged();
}

/// Else nobody could draw again what one has only once.
void ExpeditionBattlePassModel::ForgetDraws(const std::string& expeditionId) {
    // The slash belongs to the comparison: without it "isle1" would also clear the draws of
    // "isle10".
    for (const std::string& key : random.SavedKeys(RandomRewardHolderId))
        if (key.starts_with(expeditionId + "/")) random.ResetSavedReward(RandomRewardHolderId, key);
    lineId.clear();
}

/// What the island's own tasks have brought is taken first: from now on they rest.
void ExpeditionBattlePassModel::Begin(const ExpeditionBattlePassConfig& config) {
    expedition.TheIsland()->story.TakeAllPoints();
    ForgetDraws(config.ExpeditionId);
    Shared<BattlePass> begun = New<BattlePass>();
    // Saved() compares this id with the island's, and would not find the logbook without it.
    begun->expeditionId = config.ExpeditionId;
    begun->isActive = true;
    expedition.Current().battlePass = begun;
    StateChangedEvent::Fire();
}

void ExpeditionBattlePassModel::Close() {
    // Has to come first: once the saved logbook is dropped, nobody knows what was reached.
    PayOwed();
    isOpen = false;
    if (const Shared<SaveDataObject>& island = expedition.Save().Current) island->battlePass = nullptr;
    OnPassChanged();
}

void ExpeditionBattlePassModel::SetIsActive(bool isActive) {
    BattlePass* saved = Saved();
    if (!saved || saved->isActive == isActive) return;
    saved->isActive = isActive;
    StateChangedEvent::Fire();
    OnPassChanged();
}

// Its end

void ExpeditionBattlePassModel::SumOwed(CashData* sum) {
    if (!Saved()) return;
    // Points of finished tasks may reach further marks, so they are turned into stamps before
    // anything is summed. This changes the save, although only a sum is asked for.
    quests.TakeAllPoints();
    // While this is set, Mark leaves the island's own items out. It is taken back on the way out,
    // so later looks at the road show full presents.
    isLeaving = true;
    AtEnd left([this] { isLeaving = false; });
    sum->Add(Sum(PassState::Ready));
}

CashData ExpeditionBattlePassModel::CombinedUnclaimedReward() {
    CashData sum;
    SumOwed(&sum);
    return sum;
}

void ExpeditionBattlePassModel::PayOwed() {
    if (!Saved()) return;
    // The same steps as in SumOwed, so that what is paid agrees with what was announced.
    quests.TakeAllPoints();
    isLeaving = true;
    AtEnd left([this] { isLeaving = false; });
    ClaimAll();
    // Only after the claim: without the stored draws, the presents could come out differently from
    // those in the sum.
    ForgetDraws(Saved()->expeditionId);
}

CashData ExpeditionBattlePassModel::WithoutIslandsOwn(const CashData& reward) const {
    CashData left = reward;
    // Only the items are emptied and filled again; the rest of the reward stays. Of 5 energy, 20
    // stamps and 100 of something the stock does not keep, the energy and the 100 remain.
    left.ClearItems();
    for (const auto& [id, amount] : reward.Items())
        if (id == ItemIds::ExpeditionEnergy ||
            (!stock.Keeps(id) && id != ItemIds::ExpeditionBattlePassToken && id != ItemIds::ExpeditionBattlePassTicket))
            left.Add(id, amount);
    return left;
}

// Stamps

int ExpeditionBattlePassModel::TotalTokenScore() const {
    const BattlePass* saved = Saved();
    // Whatever the save says, the result lies between 0 and MostTokens, which also bounds the loop
    // in NoteReached.
    return saved ? std::clamp(saved->totalTokenScore, 0, MostTokens) : 0;
}

void ExpeditionBattlePassModel::AddTotalTokenScore(int amount, const WalletFlowMessage& message) {
    BattlePass* saved = Saved();
    // An inactive logbook drops the stamps, so TakerOf has to be asked beforehand.
    if (!saved || !saved->isActive) return;
    const int before = TotalTokenScore();
    // Added in 64 bits, so a huge amount cannot overflow before it is cut: 99,990 and 20 give
    // 100,000. A negative amount stops at 0.
    saved->totalTokenScore = int(std::clamp<std::int64_t>(std::int64_t(before) + amount, 0, MostTokens));
    // Comes before the events, so that listeners already find the new marks.
    NoteReached();
    StateChangedEvent::Fire();
    TotalTokensScoreUpdated(before, TotalTokenScore(), message);
    OnPassChanged();
}

void ExpeditionBattlePassModel::NoteReached() {
    // One gain may pass several marks: with targets 100 and 250, going from 90 to 260 notes both.
    // It ends because targets rise, and where no chests follow, TargetOf answers INT_MAX.
    for (int index = 0; TotalTokenScore() >= TargetOf(index); ++index) {
        const int number = MilestoneNumber(index);
        // A noted mark stays noted when stamps are taken away, so it is not announced a second
        // time.
        if (Saved()->milestones.Contains(number)) continue;
        Saved()->milestones.OrNew(number);
        if (index < LineCount()) MilestoneComplete(number);
    }
}

/// As far as he has come with all stamps that he ever had.
int ExpeditionBattlePassModel::Score() const {
    const BattlePass* saved = Saved();
    if (!saved) return 0;
    int reached = 0;
    while (saved->milestones.Contains(MilestoneNumber(reached))) ++reached;
    // With targets 100 and 250 both noted and only 40 stamps left, the score is still 250; with
    // 300 stamps it is 300.
    return std::max(TotalTokenScore(), reached > 0 ? TargetOf(reached - 1) : 0);
}

// The ticket

bool ExpeditionBattlePassModel::HasTicket() const { return Saved() && expedition.GetFlag(TicketFlagKey); }

void ExpeditionBattlePassModel::SetIsTicketPurchased(bool isPurchased, const WalletFlowMessage& message) {
    // Nothing is announced when nothing changes.
    if (!Saved() || HasTicket() == isPurchased) return;
    // Kept under the expedition's id besides the flag. HasTicket reads only the flag, so both have
    // to be set together.
    expedition.Save().Entry(Saved()->expeditionId).HasBattlePassTicket = isPurchased;
    expedition.SetFlag(TicketFlagKey, isPurchased);
    TicketPurchaseStateChanged(isPurchased, message);
    OnPassChanged();
}

// The road

int ExpeditionBattlePassModel::LineCount() const {
    const ExpeditionBattlePassConfig* config = CurrentBattlePassConfig();
    return config ? int(config->Milestones.size()) : 0;
}

bool ExpeditionBattlePassModel::IsLineCompleted() const {
    // All marks reached is enough, but an empty line is not complete.
    if (LineCount() == 0 || ReachedMarks() >= LineCount()) return LineCount() > 0;
    const std::vector<IslandTasks::Task> tasks = quests.All();
    // Otherwise the line counts as complete when every task that needs no ticket has had all its
    // steps collected. Without tasks it does not.
    return !tasks.empty() && std::ranges::none_of(tasks, [](const IslandTasks::Task& each) {
        return !ExpeditionBattlePassQuestModel::IsAvailableByTicket(*each.task) && each.taken < int(each.task->Steps.size());
    });
}

bool ExpeditionBattlePassModel::IsOnMap() const {
    for (const INextIsland& way : next)
        if (way.LeadsOn()) return true;
    return false;
}

bool ExpeditionBattlePassModel::HasChest() const {
    const ExpeditionBattlePassConfig* config = CurrentBattlePassConfig();
    if (!config || config->CycledChestMilestones.empty()) return false;
    const Expeditions& all = Inject();
    // A temporary expedition has its chests at once, the main one only while no way leads on to a
    // next island.
    return &expedition == &all.temporary || !IsOnMap();
}

// Counts on past the last mark too: with ten marks from number 1, the first chest is number 11.
// Needs a config with at least one milestone.
int ExpeditionBattlePassModel::MilestoneNumber(int index) const { return CurrentBattlePassConfig()->Milestones[0].MilestoneNumber + index; }

int ExpeditionBattlePassModel::TargetOf(int index) const {
    const ExpeditionBattlePassConfig& config = *CurrentBattlePassConfig();
    const int chest = index - int(config.Milestones.size());
    if (chest < 0) return config.Milestones[index].TargetScore;
    // Chest targets are counted from the last mark: if that is at 1000 and ChestTarget gives 280,
    // the chest opens at 1280.
    return config.CycledChestMilestones.empty() ? INT_MAX : config.Milestones.back().TargetScore + config.ChestTarget(chest);
}

/// What chance adds was drawn once and is kept for this expedition.
PassReward ExpeditionBattlePassModel::MakeReward(CashData fixed, const RandomRewardConfig* chance, const std::string& key) const {
    // ForgetDraws finds the draws again by this prefix.
    const std::string itsKey = CurrentBattlePassConfig()->ExpeditionId + "/" + key;
    return {.reward = random.UniversalReward(std::move(fixed), RandomRewardHolderId, itsKey, chance ? *chance : RandomRewardConfig())};
}

const std::vector<PassMark>& ExpeditionBattlePassModel::Line() const {
    const ExpeditionBattlePassConfig* config = CurrentBattlePassConfig();
    // The line is built once for each expedition. Whoever resets a draw has to clear lineId, or
    // the old present stays in the line.
    if (const std::string id = config ? config->ExpeditionId : ""; std::exchange(lineId, id) == id) return line;
    line.clear();
    if (!config) return line;
    const auto make = [&](const std::string& fixed, const std::string& chance, bool isBoxed, std::string_view name, int number) {
        const CashData* reward = config->FindReward(fixed);
        // OnItemChanged builds this key again to reset the draw, so both have to keep the same
        // form.
        PassReward made =
            MakeReward(reward ? *reward : CashData(), config->FindRandomReward(chance), Format("LineMilestone{0}_{1}", name, number));
        made.hasWindow = isBoxed;
        made.type = isBoxed ? PassRewardType::Big : PassRewardType::Common;
        return made;
    };
    // Each mark begins where the one before ended: targets 100 and 250 give 0 to 100 and 100 to
    // 250.
    for (int from = 0; const BattlePassMilestonesItem& mark : config->Milestones)
        line.push_back({.from = std::exchange(from, mark.TargetScore),
                        .target = mark.TargetScore,
                        .free = make(mark.FreeReward, mark.RandomFreeReward, mark.FreeRewardBoxed, "Free", mark.MilestoneNumber),
                        .paid = make(mark.PaidReward, mark.RandomPaidReward, mark.PaidRewardBoxed, "Paid", mark.MilestoneNumber)});
    return line;
}

/// The chests come in turn, and bring more in each round.
PassMark ExpeditionBattlePassModel::Chest(int number) const {
    const ExpeditionBattlePassConfig& config = *CurrentBattlePassConfig();
    // With three chests, number 5 is the third chest in round 1. Count must not be 0, which Mark
    // makes sure of through HasChest.
    const int count = int(config.CycledChestMilestones.size()), round = number / count;
    const BattlePassCycledChestMilestone& chest = config.CycledChestMilestones[number % count];
    CashData fixed;
    if (const CashData* reward = config.FindReward(chest.Reward)) {
        fixed = *reward;
        // With grown amounts it is no longer the present that the config has under this id.
        fixed.CashId.clear();
        for (const auto& [id, amount] : reward->Items()) fixed.SetItemAmount(id, config.GrownAmount(amount, round));
    }
    // A copy, as the amounts are changed below and the config has to keep its own.
    RandomRewardConfig chance;
    if (const RandomRewardConfig* drawn = config.FindRandomReward(chest.RandomReward)) chance = *drawn;
    for (RandomRewardConfigItem& place : chance.items) {
        place.altItemCount = config.GrownAmount(place.altItemCount, round);
        for (RandomRewardGroupConfigItem& item : place.rewardGroup.items) item.itemCount = config.GrownAmount(item.itemCount, round);
    }
    const int index = LineCount() + number;
    PassMark mark{.from = TargetOf(index - 1), .target = TargetOf(index)};
    // The key has the running number and not the place in the turn, so each round draws for
    // itself. A chest has one present, on the paid side.
    mark.paid = MakeReward(std::move(fixed), &chance, Format("CyclicChestMilestone_{0}", number));
    mark.paid.type = PassRewardType::Special;
    mark.paid.hasWindow = true;
    return mark;
}

PassMark ExpeditionBattlePassModel::Mark(int index) const {
    const int count = LineCount();
    if (index < 0 || count == 0 || (index >= count && !HasChest())) return {};
    // A copy, so taking items out below does not touch the kept line.
    PassMark mark = index < count ? Line()[index] : Chest(index - count);
    if (isLeaving)
        for (PassReward* present : {&mark.free, &mark.paid}) present->reward = WithoutIslandsOwn(present->reward);
    return mark;
}

bool ExpeditionBattlePassModel::IsTaken(int index, PassLine itsLine) const {
    const BattlePass* saved = Saved();
    if (!saved) return false;
    // Chests are only counted: a count of 2 means that numbers 0 and 1 are taken.
    if (index >= LineCount()) return index - LineCount() < saved->CycledChestCurrentNumber;
    const auto* mark = saved->milestones.Find(MilestoneNumber(index));
    return mark && (itsLine == PassLine::Free ? mark->isFreeRewardReceived : mark->isPaidRewardReceived);
}

void ExpeditionBattlePassModel::SetTaken(int index, PassLine itsLine) {
    if (index >= LineCount()) {
        // The index is not stored, so chests have to be taken in order.
        ++Saved()->CycledChestCurrentNumber;
        return;
    }
    auto& mark = Saved()->milestones.OrNew(MilestoneNumber(index));
    (itsLine == PassLine::Free ? mark.isFreeRewardReceived : mark.isPaidRewardReceived) = true;
}

WalletFlowMessage ExpeditionBattlePassModel::RewardSource(int index, PassLine itsLine) const {
    return {isLeaving ? leftOver : taken, index >= LineCount() ? "cyclic_chest" : itsLine == PassLine::Free ? "free" : "paid"};
}

/// What one has only once, and the player has got elsewhere meanwhile, is drawn anew.
void ExpeditionBattlePassModel::OnItemChanged(const ItemCountDiff& change) {
    const ExpeditionBattlePassConfig* config = change.newCount > 0 && IsActive() ? CurrentBattlePassConfig() : nullptr;
    // The logbook's own payments must not change presents that still wait.
    if (!config || change.flowMessage.source == taken || change.flowMessage.source == leftOver) return;
    const bool isDrawn = std::ranges::any_of(config->RandomRewards, [&](const RandomRewardConfig& chance) {
        return std::ranges::any_of(chance.items, [&](const RandomRewardConfigItem& place) {
            return std::ranges::any_of(place.rewardGroup.items, [&](const RandomRewardGroupConfigItem& item) {
                return item.itemName == change.itemName && !item.canBeAdded;
            });
        });
    });
    if (!isDrawn) return;
    // Covers the whole line and, beyond it, the chests up to the next one. With ten marks and 12
    // reached, it goes from 0 to 12.
    for (int index = 0; index <= std::max(ReachedMarks(), LineCount() - 1); ++index)
        for (PassLine each : {PassLine::Free, PassLine::Paid}) {
            // What is already taken, or does not hold the item, keeps its draw.
            if (IsTaken(index, each) || Mark(index)[each].reward.GetItemAmount(change.itemName) == 0) continue;
            const std::string key = index >= LineCount()
                                        ? Format("CyclicChestMilestone_{0}", index - LineCount())
                                        : Format("LineMilestone{0}_{1}", each == PassLine::Free ? "Free" : "Paid", MilestoneNumber(index));
            random.ResetSavedReward(RandomRewardHolderId, config->ExpeditionId + "/" + key);
        }
    // The line still holds the old presents, so it has to be built anew.
    lineId.clear();
    OnPassChanged();
}

}
