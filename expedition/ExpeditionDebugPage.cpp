/*
 * Turns the live state of both expeditions and the island in play into lists of rows, whose
 * buttons change that state directly. Each List reads the state when it runs, while a button's
 * lambda acts later, on what it captured. The main page comes first: it can begin or start an
 * expedition while none runs, and opens the quest, dialog, task and film pages only when there is
 * an island. Quests, dialogs and tasks are changed through the island's story, looks and clouds
 * through the island itself, and items through the wallet.
 */
#include "expedition/ExpeditionDebugPage.h"
#include "engine/record/Enum.h"
#include "expedition/Expedition.h"
#include "expedition/ExpeditionAds.h"
#include "expedition/Island.h"
#include "expedition/IslandRows.h"
#include "expedition/offers/ExpeditionCyclicOffers.h"
#include "expedition/scripts/ExpeditionScripts.h"
#include "expedition/windows/ExpeditionDialogsWindow.h"
#include "expedition/windows/IslandPictures.h"
#include "messages/QueueSaveDataObject.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

void IslandTasksDebugPage::List(DebugRows& rows) {
    // Without a list the page is treated like one with an empty list, so both end in the same
    // text.
    const std::vector<IslandTasks::Task> all = tasks ? tasks->All() : std::vector<IslandTasks::Task>();
    if (all.empty()) rows.Text("There are none");
    for (const IslandTasks::Task& task : all) {
        DebugRow& row = rows.Text("{0}: {1}/{2} steps, {3} taken", task.task->Id, task.done, task.task->Steps.size(), task.taken);
        // With no step left, only forgetting makes sense, and the continue keeps the two step
        // buttons off this row.
        if (task.done == int(task.task->Steps.size())) {
            row.Button("Forget", [list = tasks, task] { list->DebugForget(task); });
            continue;
        }
        row.Button("Next step", [list = tasks, task] { list->DebugFinishStep(task); }).Button("Finish", [list = tasks, task] {
            // Works on a copy of the task and raises its done count by hand, so that each call
            // names the following step. A task at 1 of 3 steps is sent twice, with done at 1 and
            // then at 2.
            for (IslandTasks::Task next = task; next.done < int(next.task->Steps.size()); ++next.done) list->DebugFinishStep(next);
        });
    }
}

namespace {

/// Interface and lessons come out with these, one after another.
constexpr const char* unlockedByStory[] = {"BackButtonUnlock",        "CompendiumButtonActive",     "ExpeditionBattlePassButtonActive",
                                           "EnergyBarActive",         "TeleportationToZuvCutscene", "ExpeditionCraft",
                                           "HintCutDownBushCutscene", "ExpeditionSavingZuv",        "TutorialQuestStart"};

// What the pages of an island share: the way to the island in play and the listing of story
// triggers.
class ExpeditionPageBase : public DebugPage {
protected:
    // Asked for anew at each call and null while no expedition is in play, so a List has to test
    // it before it reads anything of the island.
    Ref<Island> TheIsland() const { return expeditions.InPlay().TheIsland(); }
    /// What opens a quest or a dialog, and whether it holds.
    void Triggers(DebugRows& rows, const std::vector<StoryTriggerGroup>& groups) {
        // Uses the island without a test: call it only after the page has made sure that there is
        // one.
        for (const StoryTriggerGroup& group : groups)
            for (const StoryTrigger& trigger : group.Datas)
                rows.Text("    {0} {1}: {2}", trigger.Type, trigger.Values.QuestId_ + trigger.Values.DialogId_,
                          TheIsland()->story.Holds(trigger) ? "holds" : "not yet");
    }
    Expeditions& expeditions = Inject();
};

// Each quest of the island with its state and the one button that moves it on: a waiting one can
// start, a running one be completed, a completed one be reset.
class ExpeditionQuestModelPage : public ExpeditionPageBase {
    void List(DebugRows& rows) override {
        const Ref<Island> island = TheIsland();
        if (!island) return void(rows.Text("No expedition runs"));
        for (const IslandQuest& quest : island->data.expeditionQuestDates) {
            // Completed wins over started, so a quest is in exactly one of three states and gets
            // exactly one button.
            const bool isOver = island->story.IsQuestCompleted(quest.Id), runs = !isOver && island->story.IsQuestStarted(quest.Id);
            DebugRow& row = rows.Text("{0} {1}: {2}", quest.Id, isOver ? "completed" : runs ? "runs" : "waits", quest.Note);
            row.Picture(IslandPictures::OfKey(*island, quest.IconKey));
            // The buttons keep a Ref to the island but only a reference to the quest within its
            // data, so that list must not be rebuilt while the rows can still be pressed.
            if (isOver) row.Button("Reset", [island, &quest] { island->story.DebugForget(quest); });
            else if (runs) row.Button("Complete", [island, &quest] { island->story.DebugComplete(quest); });
            else row.Button("Start", [island, &quest] { island->story.DebugBegin(quest); });
            // Triggers matter only to a quest that still waits. They show which condition holds it
            // back.
            if (!isOver && !runs) Triggers(rows, quest.OpenTriggers);
        }
    }
};

// Dialogs know just two states here, completed or waiting. A waiting one can be ended unseen or
// really shown.
class ExpeditionDialogPage : public ExpeditionPageBase {
    void List(DebugRows& rows) override {
        const Ref<Island> island = TheIsland();
        if (!island) return void(rows.Text("No expedition runs"));
        for (const IslandDialog& dialog : island->data.dialogDates) {
            const bool isOver = island->story.IsDialogCompleted(dialog.Id);
            DebugRow& row = rows.Text("{0}: {1}", dialog.Id, isOver ? "completed" : "waits");
            if (isOver) row.Button("Reset", [island, &dialog] { island->story.DebugForget(dialog); });
            else
                row.Button("End", [island, &dialog] { island->story.EndDialog(dialog.Id); }).Button("Begin", [this, &dialog] {
                    // Begin only opens the window and then leaves the debug screen. It doesn't
                    // mark the dialog as completed here, unlike End, which goes straight to the
                    // story.
                    windows.ShowWindow<ExpeditionDialogsWindow>("debug", dialog);
                    CloseScreen();
                });
            if (!isOver) Triggers(rows, dialog.Triggers);
        }
    }
    WindowManager& windows = Inject();
};

class ExpeditionAdsPage : public ExpeditionPageBase {
    void List(DebugRows& rows) override {
        // The island itself isn't used below. The test only keeps the page empty while no
        // expedition is in play.
        if (!TheIsland()) return void(rows.Text("No expedition runs"));
        for (const AdTypes type : ExpeditionExternalAdController::ExpeditionAdTypes) {
            rows.Text("<b>{0}</b>: +{1} energy", type, ads.GetAdReward(type).GetItemAmount(ItemIds::ExpeditionEnergy));
            // Availability and cooldown are asked separately, so a row can tell a film that rests
            // from one that is missing for another reason.
            rows.Text(
                "    {0}, {1}", ads.IsAdAvailable(type) ? "can be watched" : "not available",
                ads.IsCooldownActive(type) ? Format("rests for {0} s", int(ads.CooldownTimeLeft(type).TotalSeconds())) : "doesn't rest");
        }
    }
    ExpeditionExternalAdController& ads = Inject();
};

/// Takes a tester over an island without a step.
class ExpeditionDebugPage : public ExpeditionPageBase {
    void List(DebugRows& rows) override {
        // The casts give both expeditions one pointer type, which the braced list needs.
        for (Expedition* each : {static_cast<Expedition*>(&expeditions.main), static_cast<Expedition*>(&expeditions.temporary)}) {
            rows.Text("{0}: {1}", each->FeatureName(), each->IsActive() ? each->EventId() : "rests")
                .Button("Begin anew",
                        [each] {
                            // Both offer controllers are cleared, whichever of the two expeditions
                            // begins anew.
                            each->ClearSavedEventsData();
                            ExpeditionCyclicOffersController& mainOffers = Inject();
                            TemporaryExpeditionCyclicOffersController& temporaryOffers = Inject();
                            mainOffers.DebugClear();   // else they would still rest
                            temporaryOffers.DebugClear();
                        })
                .Button("Can finish", [each] { each->NotifyCanFinishEvent(); })
                .Button("Bring out all buttons", [each] {
                    for (const char* flag : unlockedByStory) each->SetFlag(flag);
                    ExpeditionScripts::SetAllPlayed(*each);
                });
            DebugRow& islands = rows.Text("    Its islands");
            // The running event gets no start button. The id is copied into the lambda, so the
            // button doesn't depend on the schedule entry, which a refresh may replace.
            for (const LiveopsConfigData& island : each->Scheduler().Schedule().schedules)
                if (island.id != each->EventId())
                    islands.Button(Format("Start {0}", island.id), [each, id = island.id] { Start(*each, id); });
        }
        const Ref<Island> island = TheIsland();
        // All rows from here on need an island. Those above don't, so an expedition can be started
        // from a page that has none.
        if (!island) return;
        rows.Open<ExpeditionQuestModelPage>("Quests");
        rows.Open<ExpeditionDialogPage>("Dialogs");
        rows.Open<IslandTasksDebugPage>("Tasks", Ref<IslandTasks>(&island->story.Own()));
        rows.Open<ExpeditionAdsPage>("Films");
        rows.Button("Lift all clouds", [island] { LiftClouds(*island); });
        rows.Ask<LookSwitch>("Set a look", [island](const LookSwitch& look) {
            // The text typed as a tag is also compared with the key, so one entry can change a
            // whole group of things or those of a single key. Every match gets the same look.
            for (const Thing& thing : island->map.Things())
                if (thing.HasTag(look.ObjectTag) || thing.key == look.ObjectTag) island->SetLook(thing, look.StateIndex);
        });
        Item(rows, std::string(ItemIds::ExpeditionEnergy));
        // Resources that the wallet doesn't keep get no row, as their count couldn't be changed
        // there.
        for (const LocationResource& resource : island->data.locationResourceDates)
            if (wallet.IsKept(resource.id)) Item(rows, resource.id);
        for (const Thing& thing : island->map.Things()) {
            // Only buildings in zones that are already open are listed, so after lifting the
            // clouds more of them appear when the page is listed again.
            if (thing.kind->is != ThingType::building || island->Status(thing.zone) != MapObjectStatusEnum::Open) continue;
            rows.Text("{0}: {1}", thing.key, island->Look(thing)).Button("Finish", [island, id = thing.id] {
                // The thing is looked up again by its id when the button is pressed, and must
                // still be on the map then. Its number of steps serves as the index of its last
                // look.
                const Thing& found = *island->map.Find(id);
                island->SetLook(found, found.Steps());
            });
        }
    }
    /// Anew, where he has been before.
    static void Start(Expedition& expedition, const std::string& id) {
        ExpeditionSave saved = expedition.Save();
        saved.Queue.RemoveAll([&](const QueueSaveDataObject& entry) { return entry.EventId == id; });
        if (saved.Current && saved.Current->EventId == id) saved.Current = nullptr;
        // The refresh comes before the start, so that the event is started on the refreshed
        // schedule.
        expedition.Scheduler().ForceRefresh();   // its dates are new
        expedition.Scheduler().DebugStartEvent(id);
    }
    /// Each zone's first thing remembers that it is open.
    static void LiftClouds(Island& island) {
        std::set<char> seen;
        // The insert succeeds only for a zone not met before. With things in zones a, a, b, the
        // first and the third get the status and the second is passed over.
        for (const Thing& thing : island.map.Things())
            if (seen.insert(thing.zone).second)
                RowOf(MapRows(island.Saved()).defaultObjects, thing.id).status = int(MapObjectStatusEnum::Open);
        // Comes after the loop, so the island follows the saved rows once, with all zones already
        // open.
        island.Follow();
    }
    // A row for one item: its count when listed, and buttons that add or take fixed amounts.
    void Item(DebugRows& rows, const std::string& id) {
        DebugRow& row = rows.Text("{0}: {1}", id, wallet.GetItemCount(id));
        row.Picture(IslandPictures::OfResource(id));
        for (const int amount : {1, 10, 100})
            row.Button(Format("+{0}", amount), [this, id, amount] { wallet.Payroll({{id, amount}}, {"debug"}); });
        // INT_MAX stands for everything there is, and its button is labelled with the count it
        // leaves, 0.
        for (const int amount : {1, 10, INT_MAX})
            row.Button(amount == INT_MAX ? "0" : Format("-{0}", amount), [this, id, amount] {
                // Counts at the moment of the press and never takes more than there is: with 7
                // left, both -10 and 0 take 7. With nothing left no debit is made.
                if (const int has = wallet.GetItemCount(id); has > 0) wallet.Debit({{id, std::min(has, amount)}}, {"debug"});
            });
    }
    WalletController& wallet = Inject();
};

// Gives the type of the page and not a page, so none has to exist at startup. The pages below it
// are reached through its Open rows.
const DebugPageEntry expeditionPage("The expedition", TypeOf<ExpeditionDebugPage>());

}

}
