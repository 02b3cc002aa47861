/*
 * Works out from saved counts, the map and the wallet which quests, dialogs and tasks of an island
 * are due. Found and WindowShown are the ways in for events: they add to the saved counters
 * through CountOn and then call the island's Follow. Follow here begins quests whose open triggers
 * hold, completes those whose counters are all full, lets the joined task lists move on, and
 * reports whether anything changed. Progress and quest lists are computed anew from the save at
 * each call, so a change to the save shows at the next question.
 */
#include "expedition/IslandStory.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "expedition/ExpeditionStock.h"
#include "expedition/Island.h"
#include "expedition/IslandRows.h"
#include "state/stats/PlayerStatistics.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

using enum StoryTriggerType;

template <class Rows> static const typename Rows::value_type* WithId(const Rows& rows, std::uint64_t id) {
    return FindBy(rows, id, &Rows::value_type::Id);
}

// Join comes back through island.story to CountFor, which appends to lists. That member is
// declared after tasks, so joining has to wait for the constructor body, when both exist.
IslandStory::IslandStory(Island& island) : island(island) { tasks.Join(island); }

// What triggers say

std::vector<const Thing*> IslandStory::Meant(const StoryTrigger& trigger) const {
    const StoryTriggerValues& values = trigger.Values;
    if (trigger.Type == ObjectKeyActionTrigger) return island.map.Named(values.Key);
    std::vector<const Thing*> meant;
    // Ids win over the tag: with even one id given, the tag isn't looked at.
    for (const Thing& thing : island.map.Things())
        if (values.Ids.empty() ? thing.HasTag(values.Tag) : std::ranges::count(values.Ids, thing.id) > 0) meant.push_back(&thing);
    return meant;
}

// A counted trigger has no other source than the number handed in. The others are read from the
// present state, so they also take in what happened before the quest or step began. The default
// turns a yes or no from Holds into 1 or 0.
int IslandStory::CountOf(const StoryTrigger& trigger, int counted) const {
    if (trigger.IsCounted()) return counted;
    switch (trigger.Type) {
        case ObjectIdRevealTrigger:
        case ObjectTagRevealTrigger:
            return int(std::ranges::count_if(
                Meant(trigger), [this](const Thing* thing) { return island.Status(thing->zone) == MapObjectStatusEnum::Open; }));
        case ObjectIdActionTrigger:
        case ObjectTagActionTrigger:
        case ObjectKeyActionTrigger:
            return int(std::ranges::count_if(Meant(trigger), [this](const Thing* thing) { return island.IsFinished(*thing); }));
        case ResourceReceivedTrigger: return TotalFound(trigger.Values.LocationResource.id);
        default: return Holds(trigger);
    }
}

// A counter is also full when it can't rise any more, else a quest could never end. With a target
// of 5 and only 3 things meant on the map, 3 finished ones give now 3, target 5 and isFull true.
// If no thing is meant at all, it is full at 0. Resources are full early once the island says that
// none can still come.
StoryProgress IslandStory::Progress(const StoryTrigger& trigger, int counted) const {
    const int now = CountOf(trigger, counted), target = trigger.Target();
    bool isFull = now >= target;
    if (!isFull) switch (trigger.Type) {
            case ObjectIdRevealTrigger:
            case ObjectTagRevealTrigger:
            case ObjectIdActionTrigger:
            case ObjectTagActionTrigger:
            case ObjectKeyActionTrigger: isFull = now >= int(Meant(trigger).size()); break;
            case ResourceReceivedTrigger:
            case AmountResourceInWalletTrigger: isFull = !island.CanStillCome(trigger.Values.LocationResource.id); break;
            default: break;
        }
    // What was counted beyond the target is cut off here, not in the save: 12 of 10 is reported as
    // 10 of 10.
    return {&trigger, std::min(now, target), target, isFull};
}

std::pair<int, int> IslandStory::Shown(const StoryProgress& progress) const {
    const std::vector<const Thing*> meant =
        progress.trigger->Type == ObjectKeyActionTrigger ? Meant(*progress.trigger) : std::vector<const Thing*>();
    // One building alone would only go from 0 of 1 to 1 of 1. With 3 steps, of which 1 is done,
    // this gives 1 of 3 instead. It changes only the numbers to show, not isFull.
    if (meant.size() != 1 || meant[0]->kind->is != ThingType::building) return {progress.now, progress.target};
    return {island.Step(*meant[0]), meant[0]->Steps()};
}

bool IslandStory::Holds(const StoryTrigger& trigger) const {
    const StoryTriggerValues& values = trigger.Values;
    const auto has = [&](int amount) { return wallet.GetItemCount(ExpeditionStock::ItemOf(values.LocationResource.id)) >= amount; };
    switch (trigger.Type) {
        case AlwaysFalseTrigger: return false;
        case LocationOpenTrigger: return true;
        // As a condition this asks what the wallet holds now, while CountOf takes the total ever
        // received for the same type. After finding 10 and spending 8, the total is still 10, but
        // a condition for 5 doesn't hold.
        case ResourceReceivedTrigger: return has(values.InventoryAmount);
        case AmountResourceInWalletTrigger: return has(values.Amount);
        case QuestStartTrigger: return IsQuestStarted(values.QuestId_);
        case QuestEndTrigger: return IsQuestCompleted(values.QuestId_);
        case DialogStartTrigger:
        // Only the end of a dialog is saved, so start and end hold from the same moment.
        case DialogEndTrigger: return IsDialogCompleted(values.DialogId_);
        case DialogNotShowedTrigger: return !IsDialogCompleted(values.DialogId_);
        // An empty shown equals no window, so this holds only while WindowShown is running.
        case WindowOpenTrigger: return shown == values.Window_;
        default: return CountOf(trigger, 0) >= values.Count_;
    }
}

// Each group needs one trigger that holds, and all groups are needed: {A, B} and {C} mean (A or B)
// and C. No groups at all hold at once, whereas a group without triggers never does.
bool IslandStory::Hold(const std::vector<StoryTriggerGroup>& groups) const {
    return std::ranges::all_of(groups, [this](const StoryTriggerGroup& group) {
        return std::ranges::any_of(group.Datas, [this](const StoryTrigger& trigger) { return Holds(trigger); });
    });
}

// What is counted

int IslandStory::TotalFound(const std::string& resource) const {
    const auto& totals = island.Saved().quests.OrNew().totalReceivedResources;
    const auto row = totals.Find([&](const auto& each) { return each.locationResource == resource; });
    return row ? row->amount : 0;
}

// Adds to the counters of running quests and of the joined lists. Counters are saved by their
// position in ScoreTriggers, so changing the order of the triggers in the data would give saved
// numbers to the wrong ones. Rows are added only up to the first position that needs one; readers
// take a missing row as 0.
void IslandStory::CountOn(const std::function<int(const StoryTrigger&)>& amountFor) {
    for (auto& saved : island.Saved().quests.OrNew().items) {
        const IslandQuest* quest = WithId(island.data.expeditionQuestDates, saved.id);
        for (std::size_t i = 0; quest && i < quest->ScoreTriggers.size(); ++i) {
            const int amount = quest->ScoreTriggers[i].IsCounted() ? amountFor(quest->ScoreTriggers[i]) : 0;
            if (amount <= 0) continue;
            while (saved.progress.size() <= i) saved.progress.Add();
            saved.progress[i].progress += amount;
        }
    }
    for (const Ref<IslandTasks>& list : lists)
        if (list) list->Count(amountFor);
}

void IslandStory::Found(const std::string& item, int amount) {
    // Triggers and totals know energy by this resource id, not by its item id. Without the change,
    // neither would match.
    const std::string resource = item == ItemIds::ExpeditionEnergy ? "energy" : item;
    auto& totals = island.Saved().quests.OrNew().totalReceivedResources;
    auto row = totals.Find([&](const auto& each) { return each.locationResource == resource; });
    if (!row) {
        row = totals.Add();
        row->locationResource = resource;
    }
    // The total grows even if no quest asks for the resource, and before Follow, which reads it.
    // Finding 5 and then 3 leaves 8 for a quest that begins later.
    row->amount += amount;
    CountOn([&](const StoryTrigger& trigger) {
        // A window trigger counts showings, so a resource that it names must not add to it.
        return trigger.Type != WindowOpenTrigger && trigger.Values.LocationResource.id == resource ? amount : 0;
    });
    island.Follow();
}

void IslandStory::WindowShown(WindowType window) {
    shown = window;
    // Cleared when the method is left, so after Follow: quests and dialogs that wait for this
    // window can see it during that one call.
    AtEnd gone([this] { shown.reset(); });
    CountOn([&](const StoryTrigger& trigger) { return trigger.Type == WindowOpenTrigger && trigger.Values.Window_ == window ? 1 : 0; });
    island.Follow();
}

// Quests

std::vector<IslandStory::Running> IslandStory::Quests() const {
    std::vector<Running> all;
    for (const auto& saved : island.Saved().quests.OrNew().items) {
        const IslandQuest* quest = WithId(island.data.expeditionQuestDates, saved.id);
        // The save may hold a quest that the island's data doesn't have. It is passed over, and
        // its row stays.
        if (!quest) continue;
        Running& running = all.emplace_back(quest);
        for (std::size_t i = 0; i < quest->ScoreTriggers.size(); ++i)
            running.counters.push_back(Progress(quest->ScoreTriggers[i], i < saved.progress.size() ? saved.progress[i].progress : 0));
    }
    return all;
}

bool IslandStory::AsksFor(const CashData& resources) const {
    for (const Running& running : Quests())
        for (const StoryProgress& counter : running.counters)
            if (const std::string& id = counter.trigger->Values.LocationResource.id;
                !counter.isFull && !id.empty() && resources.GetItemAmount(ExpeditionStock::ItemOf(id)) > 0)
                return true;
    return false;
}

bool IslandStory::IsQuestCompleted(std::uint64_t id) const { return island.Saved().quests.OrNew().completed.Contains(id); }
bool IslandStory::IsQuestStarted(std::uint64_t id) const {
    // Complete removes the row, so the completed list has to be asked too. Otherwise Follow would
    // begin a finished quest again.
    return IsQuestCompleted(id) || FindRow(island.Saved().quests.OrNew().items, id);
}

// The new row is what marks the quest as started. Wallet counters begin with what the player
// already has, up to the amount asked: for 10, a wallet with 4 gives 4, one with 14 gives 10.
void IslandStory::Begin(const IslandQuest& quest) {
    auto& saved = RowOf(island.Saved().quests.OrNew().items, quest.Id);
    for (std::size_t i = 0; i < quest.ScoreTriggers.size(); ++i) {
        const StoryTriggerValues& values = quest.ScoreTriggers[i].Values;
        if (quest.ScoreTriggers[i].Type != AmountResourceInWalletTrigger) continue;
        while (saved.progress.size() <= i) saved.progress.Add();
        saved.progress[i].progress = std::min(values.Amount, wallet.GetItemCount(ExpeditionStock::ItemOf(values.LocationResource.id)));
    }
    OnQuestAdded(&quest);
}

void IslandStory::Complete(const IslandQuest& quest) {
    auto& saved = island.Saved().quests.OrNew();
    // The save is changed before the reward is paid and before OnQuestCompleted, so whoever is
    // called by these already finds the quest completed and no longer running.
    saved.completed.Add(quest.Id);
    saved.items.RemoveAll([&](const auto& row) { return row.id == quest.Id; });
    Switch(quest.stateMapObjectViewSwitchDates);
    if (quest.Reward.amount > 0)
        wallet.Payroll({{ExpeditionStock::ItemOf(quest.Reward.locationResource.id), quest.Reward.amount}},
                       {"quest", std::to_string(quest.Id)});
    statistic.OnQuestCompleted();
    OnQuestCompleted(&quest);
}

void IslandStory::Switch(const std::vector<LookSwitch>& looks) {
    // All things with the tag change their look. A tag that nothing has is logged, and the other
    // switches still go on.
    for (const LookSwitch& look : looks) {
        bool isThere = false;
        for (const Thing& thing : island.map.Things())
            if (thing.HasTag(look.ObjectTag)) {
                island.SetLook(thing, look.StateIndex);
                isThere = true;
            }
        if (!isThere) Log::Error("Not found mapObject by ObjectTag: {0}", look.ObjectTag);
    }
}

bool IslandStory::Follow() {
    bool hasHappened = false;
    // Quests are tried in the order of the data, and beginning one can open a later one in the
    // same pass. One that waits for the end of another gets its turn at the next call.
    for (const IslandQuest& quest : island.data.expeditionQuestDates)
        if (!IsQuestStarted(quest.Id) && Hold(quest.OpenTriggers)) {
            Begin(quest);
            hasHappened = true;
        }
    // Quests() returns a copy, so Complete can remove saved rows during the loop. It includes
    // those begun just above: a quest whose counters are full already, or that has none, ends in
    // the same call.
    for (const Running& running : Quests())
        if (std::ranges::all_of(running.counters, &StoryProgress::isFull)) {
            Complete(*running.quest);
            hasHappened = true;
        }
    // The |= evaluates its right side even if hasHappened is true, so no list is left out. A plain
    // || would skip the rest.
    for (const Ref<IslandTasks>& list : lists) hasHappened |= list && list->Follow();
    return hasHappened;
}

void IslandStory::DebugBegin(const IslandQuest& quest) {
    if (!IsQuestStarted(quest.Id)) Begin(quest);
    island.Follow();
}

void IslandStory::DebugComplete(const IslandQuest& quest) {
    if (IsQuestStarted(quest.Id) && !IsQuestCompleted(quest.Id)) Complete(quest);
    island.Follow();
}

void IslandStory::DebugForget(const IslandQuest& quest) {
    // Forgets only that it was completed; its counters went with the row in Complete. Follow can
    // then begin it afresh if its open triggers hold.
    island.Saved().quests.OrNew().completed.RemoveAll([&](std::uint64_t id) { return id == quest.Id; });
    island.Follow();
}

void IslandStory::DebugForget(const IslandDialog& dialog) {
    island.Saved().dialogs.OrNew().completed.RemoveAll([&](std::uint64_t id) { return id == dialog.Id; });
    island.Follow();
}

// Dialogs

const IslandDialog* IslandStory::NextDialog() const {
    // If several are due, the order of the data decides. The same dialog is returned until
    // EndDialog has recorded it.
    for (const IslandDialog& dialog : island.data.dialogDates)
        if (!IsDialogCompleted(dialog.Id) && Hold(dialog.Triggers)) return &dialog;
    return nullptr;
}

bool IslandStory::IsDialogCompleted(std::uint64_t id) const { return island.Saved().dialogs.OrNew().completed.Contains(id); }

void IslandStory::EndDialog(std::uint64_t id) {
    // Telling it again must neither add the id twice nor switch the looks back to this dialog's
    // state. An id that the data doesn't know is still recorded, just without a switch.
    if (IsDialogCompleted(id)) return;
    island.Saved().dialogs.OrNew().completed.Add(id);
    if (const IslandDialog* dialog = WithId(island.data.dialogDates, id)) Switch(dialog->stateMapObjectViewSwitchDates);
    island.Follow();
}

// Tasks

/// None where a logbook has tasks for the island.
std::vector<const IslandTask*> OwnIslandTasks::Tasks() const {
    std::vector<const IslandTask*> all;
    // With an empty list nothing is counted, finished or taken here, while the saved rows stay as
    // they are.
    if (const auto& logbook = island.Saved().battlePass; logbook && logbook->isActive) return all;
    for (const IslandTask& task : island.data.eventQuestDates) all.push_back(&task);
    return all;
}

List<IslandTasks::Row>& OwnIslandTasks::Saved() const { return island.Saved().eventQuest.OrNew().items; }

void OwnIslandTasks::Credit(const IslandTask& task, int points) {
    island.presents.AddEventPoints(points, "quest");
    island.story.OnPointsTaken(&task, points);
}
}
