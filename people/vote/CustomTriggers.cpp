/*
 * Makes triggers from configuration, each of which waits for one kind of event: an app update, a
 * won level, a paid reward, an expedition quest or a purchase. The factory chooses the class by
 * the list that holds the id, then sets the id and the reset flag. Triggers listen from their
 * constructor on, but Execute lets nothing through before SetActive(true). After firing, a trigger
 * rests until ResetTriggerState, which Execute calls itself if IsResetOnExecute is set. A debug
 * page keeps a set of its own to watch them.
 */
#include "people/vote/CustomTriggers.h"
#include "core/BuildConfigsSettings.h"
#include "core/Installer.h"
#include "core/debug/DebugPage.h"
#include "core/events/LevelEvents.h"
#include "core/events/PurchaseEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/object/Container.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "platform/update/UpdateAppChecker.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/SettingsEntry.h"
#include "state/wallet/WalletController.h"

namespace velmora {

static const SettingsEntry<CustomTriggersDataSet> settings("CustomTriggersSettings");
static const Installer customTriggerInstaller("CustomTriggerInstaller", [](Container& c) { c.Single<CustomTriggerFactory>(); });

void ITrigger::SetActive(bool active) {
    // OnActivate runs only on the change from inactive to active, so a second SetActive(true) does
    // nothing. The exchange has stored the new value by then, which UpdateAppCustomTrigger needs,
    // as its Check asks IsActive().
    if (std::exchange(isActive, active) != active && active) OnActivate();
}

void ITrigger::Execute() {
    // An event that comes while inactive doesn't use the trigger up, because the exchange isn't
    // reached. Once it is, isCompleted is set before the listeners run, so an Execute from within
    // them does nothing unless they reset the trigger first.
    if (!isActive || std::exchange(isCompleted, true)) return;
    TriggerExecuteEvent();
    // Follows the event, so listeners still find IsCompleted() true. The call is virtual and
    // reaches the override that clears the update key.
    if (IsResetOnExecute) ResetTriggerState();
}

void ITrigger::ResetTriggerState() {
    // A trigger that hasn't fired sends no reset event.
    if (std::exchange(isCompleted, false)) TriggerResetEvent();
}

namespace {

/// Once after each update, also when that was some starts ago.
class UpdateAppCustomTrigger : public ITrigger {
public:
    explicit UpdateAppCustomTrigger(const UpdateAppTriggersConfig& config) : config(config) {
        Listen<&UpdateAppCustomTrigger::Check>(checker.InitCompletedEvent);
    }
    void ResetTriggerState() override {
        // Done even if the trigger hasn't fired, since Check also comes here to drop an excluded
        // version.
        checker.ResetUpdateVersionKey(TriggerId);
        ITrigger::ResetTriggerState();
    }

private:
    void OnActivate() override {
        // The checker may be ready before the activation or after it; this covers the first case,
        // and InitCompletedEvent the second.
        if (checker.IsInited()) Check();
    }
    void Check() {
        if (!IsActive() || IsCompleted() || !checker.GetUpdateVersionKeyValue(TriggerId)) return;
        // An excluded version clears the key without firing: if "1.2.0" is listed and running,
        // neither event is sent, as isCompleted is still false.
        if (Contains(config.ExcludeAppVersion, build.applicationVersion)) ResetTriggerState();
        else Execute();
    }

    // Refers to the entry in the data set and not to a copy, so the configuration has to outlive
    // the trigger. The same holds for the other triggers with a config.
    const UpdateAppTriggersConfig& config;
    UpdateAppChecker& checker = Inject();
    BuildConfigsSettings& build = Inject();
};

class WinLevelCustomTrigger : public ITrigger {
public:
    explicit WinLevelCustomTrigger(const WinLevelTriggersConfig& config) : config(config) {
        Listen<&WinLevelCustomTrigger::OnStarted>();
        Listen<&WinLevelCustomTrigger::OnEnd>();
    }

private:
    // OnStarted also notes levels while the trigger is inactive. Forgetting them here means that
    // only a level started after the activation can count.
    void OnActivate() override { isWaitWin = false; }
    // Set anew at each start, so an unlisted level begun after a listed one cancels the wait.
    void OnStarted(const Level_Started& event) { isWaitWin = Contains(config.Levels, *event.LevelId); }
    void OnEnd(const Level_End& event) {
        if (event.Win && isWaitWin) Execute();
    }

    const WinLevelTriggersConfig& config;
    bool isWaitWin = false;
};

class GiveOutRewardByIdCustomTrigger : public ITrigger {
public:
    explicit GiveOutRewardByIdCustomTrigger(const GiveOutRewardByIdTriggerConfig& config) : config(config) {
        Listen<&GiveOutRewardByIdCustomTrigger::OnPaid>(wallet.OnPayrollSuccess);
    }

private:
    void OnActivate() override {}
    void OnPaid(const CashData& reward, const WalletFlowMessage&) {
        // Returns at the first match, so one payment with two wanted items fires once, even if
        // IsResetOnExecute makes the trigger ready again at once.
        for (const std::string& wanted : config.RewardIds)
            for (const auto& [id, amount] : reward.Items())
                if (ToLower(id) == ToLower(wanted)) return Execute();
    }

    const GiveOutRewardByIdTriggerConfig& config;
    WalletController& wallet = Inject();
};

class ExpeditionQuestCustomTrigger : public ITrigger {
public:
    explicit ExpeditionQuestCustomTrigger(const ExpeditionQuestTriggerConfig& config) : config(config) {
        Listen<&ExpeditionQuestCustomTrigger::OnIslandOpened>(expedition.OnIslandOpened);
        // An island may be open already when the trigger is made, and its opening would then go
        // unheard.
        OnIslandOpened();
    }

private:
    void OnActivate() override {}
    void OnIslandOpened() {
        // The quest event belongs to the island and not to the expedition, so each newly opened
        // island has to be listened to afresh.
        if (const Ref<Island> island = expedition.TheIsland())
            Listen<&ExpeditionQuestCustomTrigger::OnCompleted>(island->story.OnQuestCompleted);
    }
    void OnCompleted(const IslandQuest* quest) {
        // Expedition and quest must both match: quest 7 listed under one expedition doesn't fire
        // in another.
        for (const auto& island : config.ExpeditionQuestIdConfigs)
            if (island.ExpeditionId == expedition.EventId() && Contains(island.QuestIds, quest->Id)) return Execute();
    }

    const ExpeditionQuestTriggerConfig& config;
    MainExpedition& expedition = Inject();
};

class PurchaseCompleteCustomTrigger : public ITrigger {
public:
    // Bound straight to Execute, so the event's contents play no part; Execute itself sifts out
    // inactive and repeated calls.
    PurchaseCompleteCustomTrigger() { Listen<PurchaseFinished, &PurchaseCompleteCustomTrigger::Execute>(); }

private:
    void OnActivate() override {}
};

/// Shows which have fired since the page was first opened.
class CustomTriggersPage : public DebugPage {
    void List(DebugRows& rows) override {
        // While no trigger could be made, the list stays empty and each call tries again.
        if (triggers.empty()) Begin();
        for (const Owned<ITrigger>& trigger : triggers) {
            DebugRow& row = rows.Text("{0}: {1}", trigger->TriggerId, trigger->IsCompleted() ? "has fired" : "waits");
            // The reference stays good because Begin fills the vector only when it is empty. The
            // button resets this page's own trigger, not those made elsewhere, though an update
            // trigger also clears its key in the shared checker.
            if (trigger->IsCompleted()) row.Button("Reset", [&trigger] { trigger->ResetTriggerState(); });
        }
        if (triggers.empty()) rows.Text("None is configured");
    }
    void Begin() {
        const CustomTriggersDataSet& all = config.DataSet();
        std::vector<std::string> ids = all.WithoutParamsTriggerIds;
        for (const auto& each : all.UpdateAppTriggersConfigs) ids.push_back(each.TriggerId);
        for (const auto& each : all.WinLevelTriggersConfigs) ids.push_back(each.TriggerId);
        for (const auto& each : all.GiveOutRewardByIdTriggerConfigs) ids.push_back(each.TriggerId);
        for (const auto& each : all.ExpeditionQuestTriggerConfigs) ids.push_back(each.TriggerId);
        // An id that stands in two lists is tried twice, and the factory makes the same class both
        // times. Ids it can't match are left out.
        for (const std::string& id : ids)
            if (Owned<ITrigger> trigger = factory.TryCreateTrigger(id)) triggers.push_back(std::move(trigger));
        // An update trigger may fire within this call, if the checker is ready.
        for (const Owned<ITrigger>& trigger : triggers) trigger->SetActive(true);
    }

    std::vector<Owned<ITrigger>> triggers;
    CustomTriggerFactory& factory = Inject();
    ApplicationConfig<CustomTriggersDataSet>& config = Inject();
};
const DebugPageEntry triggersPage("Triggers", TypeOf<CustomTriggersPage>());

// Of several entries with the same id the first one counts. The trigger gets a reference to the
// entry itself, as find runs over the data set's own list.
template <class Trigger, class List> Owned<ITrigger> MakeFrom(const List& configs, std::string_view id) {
    const auto config = std::ranges::find(configs, id, [](const auto& each) { return std::string_view(each.TriggerId); });
    return config == configs.end() ? Owned<ITrigger>() : Owned<ITrigger>(Make<Trigger>(*config));
}

}

Owned<ITrigger> CustomTriggerFactory::TryCreateTrigger(std::string_view id, bool isResetOnExecute) const {
    const CustomTriggersDataSet& all = config.DataSet();
    Owned<ITrigger> trigger;
    // The name alone isn't enough: the configuration must list it, too, so the trigger can be
    // switched off there.
    if (id == "PurchaseComplete" && Contains(all.WithoutParamsTriggerIds, id)) trigger = Make<PurchaseCompleteCustomTrigger>();
    // The order matters only for an id in several lists, where the first list tried wins.
    if (!trigger) trigger = MakeFrom<GiveOutRewardByIdCustomTrigger>(all.GiveOutRewardByIdTriggerConfigs, id);
    if (!trigger) trigger = MakeFrom<ExpeditionQuestCustomTrigger>(all.ExpeditionQuestTriggerConfigs, id);
    if (!trigger) trigger = MakeFrom<WinLevelCustomTrigger>(all.WinLevelTriggersConfigs, id);
    if (!trigger) trigger = MakeFrom<UpdateAppCustomTrigger>(all.UpdateAppTriggersConfigs, id);
    if (!trigger) return trigger;
    // Constructors run before this and must not rely on TriggerId. Nothing can fire in between, as
    // the trigger is inactive until the caller activates it.
    trigger->TriggerId = id;
    trigger->IsResetOnExecute = isResetOnExecute;
    return trigger;
}

}
