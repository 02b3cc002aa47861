/*
 * Feeds expedition events into the conditions that offers and tasks count by. IslandNews listens
 * to whichever island an expedition has open and passes its events on, so that conditions needn't
 * follow islands coming and going. Each accumulating condition records an amount under a composed
 * name such as "kiln:Open", and its Counts later decides whether a setting's filter accepts that
 * name. The two sides must build and split names the same way. One filter stands apart: it
 * accumulates nothing and answers from the present state.
 */
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "expedition/ExpeditionCoreEnergy.h"
#include "expedition/ExpeditionStock.h"
#include "expedition/Island.h"
#include "expedition/logbook/ExpeditionBattlePassController.h"
#include "messages/CompositeOfferState.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "shop/Audience.h"
#include "shop/sets/CompositeOffersDataSet.h"
#include "state/conditions/Counting.h"
#include "state/configs/ApplicationConfig.h"
#include "state/wallet/WalletController.h"

namespace velmora {

namespace {

/// For an offer that helps who has hardly any energy left, unless another one of the island has been there.
const FilterCondition needsEnergy("IsExpeditionContextOfferReady", [] {
    Expeditions& expeditions = Inject();
    WalletController& wallet = Inject();
    IStateProvider& state = Inject();
    ApplicationConfig<ExpeditionListDataSet>& list = Inject();
    ApplicationConfig<CompositeOffersDataSet>& sets = Inject();
    if (!expeditions.main.IsActive()) return false;
    // Energy equal to the threshold still qualifies; one more than it doesn't.
    if (wallet.GetItemCount(ItemIds::ExpeditionEnergy) > list.DataSet().modelConfig.contextualOfferEnergyThreshold) return false;
    // One composite offer already showed with the "Expedition" filter is enough to refuse. Ids
    // that have no settings in the data set are passed over.
    return std::ranges::none_of(state.State().offers.OrNew().compositeOffer.OrNew().showed, [&](const std::string& id) {
        const CompositeOfferSettings* set = sets.DataSet().CompositeSettings.Find(id);
        return set && set->Filter.FilterActiveEvent == "Expedition";
    });
});

/// What happens on an island, whichever it is.
class IslandNews : public Object {
public:
    explicit IslandNews(Expedition& expedition) : expedition(expedition) {
        Listen<&IslandNews::OnIslandOpened>(expedition.OnIslandOpened);
        // An island may be open already when this is made, and its opening wouldn't be heard
        // again, so it is looked for at once.
        OnIslandOpened();
    }
    CallbackList<std::string, MapObjectStatusEnum> OnObjectActionCompleted;
    CallbackList<> OnQuestCompleted;

private:
    void OnIslandOpened() {
        const Ref<Island> island = expedition.TheIsland();
        if (!island) return;
        Listen<&IslandNews::OnWorked>(island->OnWorked);
        Listen<&IslandNews::OnQuest>(island->story.OnQuestCompleted);
    }
    // The status is that of the thing's zone at the moment of the call, and not of the thing
    // itself.
    void OnWorked(const Thing* thing) { OnObjectActionCompleted(thing->key, expedition.TheIsland()->Status(thing->zone)); }
    void OnQuest(const IslandQuest*) { OnQuestCompleted(); }
    Expedition& expedition;
};

struct ExpeditionConditionAdapter : Object {
    Expeditions& expeditions = Inject();
    // These two are built from expeditions, so they must stay declared after it.
    IslandNews main{expeditions.main}, temporary{expeditions.temporary};
};
const Installer adapter("ExpeditionConditionsInstaller", [](Container& c) { c.Single<ExpeditionConditionAdapter>(); });

/// Its filters are settings, not the names of what is counted.
class ExpeditionConditionBase : public AccumulatingConditionBase {
protected:
    // The amount is recorded first, so whoever hears the notification finds it already counted.
    void Record(int amount, const std::string& name) {
        RecordAmount(amount, name);
        NotifyConditionStatusChanged();
    }
};

/// Things that were worked on: "Ids:kiln|campfire;Status:Open".
class ExpeditionObjectActionCondition : public ExpeditionConditionBase {
public:
    ExpeditionObjectActionCondition() {
        for (IslandNews* each : {&news.main, &news.temporary})
            Listen<&ExpeditionObjectActionCondition::OnAction>(each->OnObjectActionCompleted);
    }

private:
    void OnAction(std::string key, MapObjectStatusEnum status) { Record(1, Format("{0}:{1}", key, ToText(status))); }
    bool Counts(const ConditionData& condition, std::string_view name) const override {
        // For "Ids:kiln|campfire;Status:Open" the name "kiln:Open" matches and "stone:Open"
        // doesn't. Without a status Open is taken, and of several only the first is used. An empty
        // list of ids matches nothing.
        const CountingFilter filter(condition.argValue);
        const auto status = filter.Values<MapObjectStatusEnum>("Status");
        return std::ranges::any_of(filter.Names("Ids"), [&](const std::string& id) {
            return name == Format("{0}:{1}", id, ToText(status.empty() ? MapObjectStatusEnum::Open : status[0]));
        });
    }
    ExpeditionConditionAdapter& news = Inject();
};

/// Quests of the story, or with "Journal" tasks of the logbook that are done to their end.
class ExpeditionQuestCompletedCondition : public ExpeditionConditionBase {
public:
    ExpeditionQuestCompletedCondition() {
        for (IslandNews* each : {&news.main, &news.temporary}) Listen<&ExpeditionQuestCompletedCondition::OnQuest>(each->OnQuestCompleted);
        for (ExpeditionBattlePassModel* each : {&logbooks.main, &logbooks.temporary})
            Listen<&ExpeditionQuestCompletedCondition::OnJournalQuest>(each->quests.OnQuestRewarded);
    }

private:
    void OnQuest() { Record(1, "Regular"); }
    void OnJournalQuest(const IslandTask* task, int) {
        // The signal comes for each rewarded step, so the task is looked up in both logbooks and
        // counted when all its steps are taken. A task of three steps is recorded at the third and
        // not at the first two.
        for (ExpeditionBattlePassModel* each : {&logbooks.main, &logbooks.temporary})
            for (const IslandTasks::Task& one : each->quests.All())
                if (one.task == task && one.taken == int(task->Steps.size())) Record(1, "Journal");
    }
    bool Counts(const ConditionData& condition, std::string_view name) const override {
        // Any argument other than "Journal", an empty one too, means quests of the story.
        return name == (condition.argValue == "Journal" ? "Journal" : "Regular");
    }
    ExpeditionConditionAdapter& news = Inject();
    ExpeditionBattlePassController& logbooks = Inject();
};

/// What was found or made, and the energy of levels and films: "Resources:energy|stick;Sources:level;SkipResources:stone". Who names no
/// source counts what has two of them twice.
class ExpeditionResourceReceivedCondition : public ExpeditionConditionBase {
public:
    ExpeditionResourceReceivedCondition() { Listen<&ExpeditionResourceReceivedCondition::OnItemChanged>(wallet.OnInventoryItemChanged); }

private:
    void OnItemChanged(const ItemCountDiff& change) {
        const auto& [source, subSource, parameters] = change.flowMessage;
        const Ref<Island> island = expeditions.InPlay().TheIsland();
        // Counts gains while an island is there. What the stock hands back was counted when it was
        // first received, so it is left out.
        if (!island || change.diff <= 0 || subSource == ExpeditionStock::GivenBack) return;
        const bool isEnergy = change.itemName == ItemIds::ExpeditionEnergy || change.itemName == ItemIds::AdditionalExpeditionMaxEnergy;
        const bool isFound = std::ranges::count(island->data.locationResourceDates, change.itemName, &LocationResource::id) > 0;
        // Energy counts only from ads and completed levels; anything else must be among the
        // island's own resources.
        if (isEnergy ? source != "ads" && source != "lvl_complete" : !isFound) return;
        // Both energy items go by the name "energy". For ads the sub-source is the telling part,
        // so it takes the place of the source.
        const std::string resource = isEnergy ? "energy" : change.itemName, from = source == "ads" ? subSource : source;
        Record(change.diff, resource + ":" + (from.empty() ? "any" : from));
        // A second name lets a filter ask for the level or the craft. Five sticks with the
        // sub-source "craft" are recorded as 5 under their source and as 5 under "stick:craft".
        if (subSource == "level" || subSource == "craft") Record(change.diff, resource + ":" + subSource);
    }
    bool Counts(const ConditionData& condition, std::string_view name) const override {
        const CountingFilter filter(condition.argValue);
        // Splits at the first colon, so "stick:craft" gives the resource "stick" and the source
        // "craft".
        const std::string resource(name.substr(0, name.find(':'))), source(name.substr(name.find(':') + 1));
        const auto accepts = [](const std::vector<std::string>& wanted, const std::string& one) {
            return IsWanted(wanted, one) || std::ranges::count(wanted, "any") > 0;
        };
        // A skipped resource is refused even if "Resources" names it or says "any".
        return std::ranges::count(filter.Names("SkipResources"), resource) == 0 && accepts(filter.Names("Resources"), resource) &&
               accepts(filter.Names("Sources"), source);
    }
    Expeditions& expeditions = Inject();
    WalletController& wallet = Inject();
};

/// Energy that won levels have brought.
class EarnExpeditionEnergyCondition : public AccumulatingConditionBase {
public:
    EarnExpeditionEnergyCondition() { Listen<&EarnExpeditionEnergyCondition::OnEnergy>(energy.OnPutEnergy); }

private:
    void OnEnergy(int amount) { RecordAmount(amount); }
    ExpeditionCoreEnergy& energy = Inject();
};

const ConditionKind action("Expedition_ExpeditionObjectAction", &ConditionKind::Make<ExpeditionObjectActionCondition>),
    quest("Expedition_ExpeditionQuestCompleted", &ConditionKind::Make<ExpeditionQuestCompletedCondition>),
    resource("Expedition_ExpeditionResourceReceived", &ConditionKind::Make<ExpeditionResourceReceivedCondition>),
    earned("Hotel_EarnExpeditionEnergy", &ConditionKind::Make<EarnExpeditionEnergyCondition>);

}

}
