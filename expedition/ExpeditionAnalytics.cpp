/*
 * Turns what happens on the main and the temporary expedition into analytics events, and reports a
 * won expedition to the achievements. Each expedition has its own IslandReports, which listens to
 * the expedition, the scenes and the wallet, and subscribes again whenever an island opens,
 * because quests, presents and upgrades are told by the island itself. ExpeditionAnalytics owns
 * both and adds the flow of energy and resources for the expedition in play. Wallet changes marked
 * as a buyout gather in memory until an upgrade is paid, which reports and clears them.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/time/TimeController.h"
#include "engine/object/Scenes.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "expedition/logbook/ExpeditionBattlePassController.h"
#include "level/session/PgsGameStatsReporter.h"
#include "state/wallet/WalletController.h"
#include "state/wallet/WalletEventsHelper.h"

namespace velmora {

namespace {

/// How many presents the player has reached there, in the logbook if there is one.
int ReachedOn(const Island& island) {
    const auto& logbook = island.Saved().battlePass;
    // An active logbook counts the entries in its milestones. Otherwise the index of the last
    // completed present is turned into a count, so index 2 gives 3.
    return logbook && logbook->isActive ? int(logbook->milestones.size()) : island.presents.CompletedMilestoneIndex() + 1;
}

/// Tells the outside services what happens on an island.
class IslandReports : public Object {
public:
    explicit IslandReports(Expedition& expedition) : expedition(expedition) {
        Listen<&IslandReports::OnIslandOpened>(expedition.OnIslandOpened);
        Listen<&IslandReports::OnStarted>(expedition.OnEventStarted);
        Listen<&IslandReports::OnEnd>(expedition.OnBeforeEventEnded);
        Scenes& scenes = Inject();
        Listen<&IslandReports::OnSceneLoaded>(scenes.OnLoaded);
        Listen<&IslandReports::OnSceneUnloaded>(scenes.OnUnloaded);
        Listen<&IslandReports::OnItemChanged>(wallet.OnInventoryItemChanged);
        // An island may be open already when this object is made, and its opening would not be
        // told again.
        OnIslandOpened();
    }

private:
    void OnItemChanged(const ItemCountDiff& change) {
        // Only gains count, and several buyouts of the same item before one upgrade add up.
        if (change.diff > 0 && change.flowMessage.subSource == "buyout") boughtOut[change.itemName] += change.diff;
    }
    void OnUpgradePaid(const Thing* thing, const CashData* price) {
        int buyout = 0;
        std::string units;
        for (const auto& [resource, amount] : price->Items()) {
            // No more than the price is counted: of a price of 50 with 20 bought out, 20 are
            // reported, and with 80 bought out, 50. Amounts of different resources go into one
            // sum.
            buyout += std::min(amount, boughtOut[resource]);
            // Builds one text for the whole price, such as "energy : 30, stone : 5", with energy
            // under its short name.
            units += Format("{0}{1} : {2}", units.empty() ? "" : ", ", resource == ItemIds::ExpeditionEnergy ? "energy" : resource, amount);
        }
        // What was bought beyond this price is dropped, so that it isn't counted for the next
        // upgrade too.
        boughtOut.clear();
        Send("event_upgrades", {{"buyout", buyout}, {"name", thing->key}, {"type", units}});
    }
    void OnIslandOpened() {
        const Ref<Island> island = expedition.TheIsland();
        // The list may also be called when no island is left, and then there is nothing to listen
        // to.
        if (!island) return;
        Listen<&IslandReports::OnUpgradePaid>(island->OnUpgradePaid);
        Listen<&IslandReports::OnQuestAdded>(island->story.OnQuestAdded);
        Listen<&IslandReports::OnQuestCompleted>(island->story.OnQuestCompleted);
        Listen<&IslandReports::OnPointsTaken>(island->story.OnPointsTaken);
        Listen<&IslandReports::OnPresent>(island->presents.OnRewardStatusChanged);
        Listen<&IslandReports::OnPointsAdded>(island->presents.OnPointsAdded);
    }
    void Send(std::string_view name, EventParameters parameters) {
        // The id is set here for each event that goes through Send; those sent directly through
        // analytics must bring their own.
        parameters["id"] = expedition.EventId();
        analytics.SendCustomEvent(name, std::move(parameters));
    }
    void OnQuestAdded(const IslandQuest* quest) {
        Send("event_quest_start", {{"type", "quest"}, {"name", std::to_string(quest->AnalyticsId)}});
    }
    void OnQuestCompleted(const IslandQuest* quest) {
        Send("event_quest_end", {{"type", "quest"}, {"name", std::to_string(quest->AnalyticsId)}});
    }
    void OnPointsTaken(const IslandTask* task, int) {
        // A task shares the event name with a finished quest, and only the type tells them apart.
        Send("event_quest_end", {{"type", "task"}, {"name", std::to_string(task->AnalyticsId)}});
    }
    void OnPointsAdded(int amount, const std::string& source) {
        // An island must be open here, which holds because the call comes from the presents of the
        // island itself.
        const int balance = expedition.TheIsland()->presents.Score();
        economy.SendCurrencyFlowAnalyticsEvent("expedition_points", amount, balance, {"expedition", source},
                                               {{"id", expedition.EventId()}});
    }
    void OnPresent(int mark) {
        const std::string id = expedition.EventId();
        // The status can change without the present being taken, so only a received one is
        // reported.
        if (expedition.TheIsland()->presents.IsReceived(mark))
            analytics.SendEvent("event_milestone", {{"source", id}, {"type", "expedition"}, {"milestone_id", mark}, {"id", id}});
    }
    void OnSceneLoaded(const std::string& scene) { TellOfVisit("location_entry", scene); }
    void OnSceneUnloaded(const std::string& scene) { TellOfVisit("location_exit", scene); }
    void TellOfVisit(std::string_view name, const std::string& scene) {
        // Both reports hear of each scene that loads or unloads. The comparison with the skin
        // leaves only visits to this expedition's own island, while its event runs.
        if (!expedition.IsActive() || scene != expedition.SkinId()) return;
        const DateTime begun = expedition.BegunAt(expedition.EventId());
        // An event with no recorded beginning counts as zero seconds. The clamp keeps out negative
        // times after the clock was set back, and values too large for an int; an entry two hours
        // after the beginning gives 7200.
        const double seconds = begun == DateTime::Min ? 0 : (time.DateTimeNowUtc() - begun).TotalSeconds();
        Send(name, {{"type", "expedition"}, {"event_time", int(std::clamp(seconds, 0.0, 1e9))}});
    }
    void OnStarted() { analytics.SendEvent("event_start", {{"id", expedition.EventId()}, {"type", "expedition"}}); }
    /// Whoever has come to the end of its road has won. Told once, also when the game is closed meanwhile.
    void ReportWin(const Island& island) {
        const bool isMain = &expedition == &expeditions->main;
        // The main expedition is won only through an active logbook with its line completed. The
        // temporary one needs all its marks, and an island without marks is no win, although 0
        // reached of 0 would pass the comparison.
        const bool isWon = isMain ? logbooks->main.IsActive() && logbooks->main.IsLineCompleted()
                                  : !island.presents.Marks().empty() && ReachedOn(island) >= int(island.presents.Marks().size());
        // The flag holds the event's id, so each event can be reported once, and a win in one
        // doesn't hide a win in the next.
        const std::string flag = Format("PgsExpeditionWinProgressSent_{0}_{1}", isMain ? "Default" : "Temporary", expedition.EventId());
        if (!isWon || expedition.GetFlag(flag)) return;
        achievements->ReportExpeditionWin(expedition.EventId());
        expedition.SetFlag(flag);
    }
    void OnEnd() {
        const Ref<Island> island = expedition.TheIsland();
        // Must come before the return below, or a main expedition with an active logbook would
        // never have its win reported.
        if (island) ReportWin(*island);
        if (!island || (island->Saved().battlePass && island->Saved().battlePass->isActive)) return;   // the logbook tells it
        const int reached = ReachedOn(*island);
        analytics.SendEvent("event_end", {{"id", expedition.EventId()},
                                          {"type", "expedition"},
                                          {"amount", reached},
                                          {"result", reached == int(island->presents.Marks().size()) ? "win" : "lose"}});
    }

    Expedition& expedition;
    std::map<std::string, int> boughtOut;   // since the last thing was built
    Lazy<Expeditions> expeditions = Inject();
    Lazy<ExpeditionBattlePassController> logbooks = Inject();
    Lazy<PgsGameStatsReporter> achievements = Inject();
    WalletController& wallet = Inject();
    WalletEventsHelper& economy = Inject();
    AnalyticsController& analytics = Inject();
    TimeController& time = Inject();
};

/// And what the player finds and spends there.
class ExpeditionAnalytics : public Object {
public:
    ExpeditionAnalytics() { Listen<&ExpeditionAnalytics::OnItemChanged>(wallet.OnInventoryItemChanged); }

private:
    /// Energy that comes back by itself is no news.
    void OnItemChanged(const ItemCountDiff& change) {
        const Expedition& expedition = expeditions.InPlay();
        const Ref<Island> island = expedition.TheIsland();
        if (!island) return;
        const bool isEnergy = change.itemName == ItemIds::ExpeditionEnergy;
        // What counts as a resource depends on the open island's own data, so the same item may be
        // reported on one island and ignored on another.
        const bool isResource = std::ranges::count(island->data.locationResourceDates, change.itemName, &LocationResource::id) > 0;
        if ((!isEnergy && !isResource) || change.flowMessage.source == "timer") return;
        EventParameters parameters{{"id", expedition.EventId()}};
        if (isResource) parameters["type"] = change.itemName;
        // Energy is sent without a sign and its loss is shown by the source, while resources keep
        // theirs: spending 5 energy gives 5 with "destroys", spending 5 of a resource gives -5.
        parameters["amount"] = isEnergy ? std::abs(change.diff) : change.diff;
        parameters["source"] = isEnergy && change.diff < 0 ? "destroys" : change.flowMessage.source;
        if (isEnergy) parameters["sub_source"] = change.flowMessage.subSource;
        parameters["milestone_id"] = ReachedOn(*island);
        analytics.SendCustomEvent(isEnergy ? "energy_flow" : "event_resources", std::move(parameters));
    }

    Expeditions& expeditions = Inject();
    WalletController& wallet = Inject();
    AnalyticsController& analytics = Inject();
    // These must stay below the expeditions member, since members are initialized in the order of
    // their declaration and both take a reference from it.
    IslandReports main{expeditions.main}, temporary{expeditions.temporary};
};

const Installer expeditionReports("ExpeditionAnalyticsInstaller", [](Container& c) {
    c.Single<ExpeditionAnalytics>();
    AtStart<ExpeditionAnalytics>(c);
});

}

}
