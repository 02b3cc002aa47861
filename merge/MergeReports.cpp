/*
 * Turns what happens in the merge event into analytics events. The controller has no public
 * methods beyond its constructor, which subscribes it to the model, the orders, the board, the
 * wallet and the windows; each handler then sends at once or notes something for a later one. Two
 * such notes matter: the last milestone, by which progress is told from a mere reload, and the
 * last chip dropped by a generator, which is reported when a gift is used.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/WindowEvents.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "merge/MergeBoard.h"
#include "merge/MergeOrders.h"
#include "state/wallet/WalletController.h"
#include "state/wallet/WalletEventsHelper.h"
#include "ui/windows/WindowController.h"

namespace velmora {

// Declared only, since it serves as nothing more than a type argument in TellLocation.
class DizerUzuzaMainWindow;

static constexpr const char* mergeOrders = "merge_orders";

/// Tells the outside services what happens in the attic.
class MergeAnalyticsController : public Object {
public:
    MergeAnalyticsController() {
        Listen<&MergeAnalyticsController::OnActiveChanged>(model.OnActiveChanged);
        Listen<&MergeAnalyticsController::OnScoreChanged>(model.OnFeatureScoreChanged);
        Listen<&MergeAnalyticsController::NoteMilestone>(model.OnDataUpdated);
        Listen<&MergeAnalyticsController::OnNewOrder>(orders.NewOrderAdded);
        Listen<&MergeAnalyticsController::OnOrderCompleted>(orders.OrderCompleted);
        Listen<&MergeAnalyticsController::OnBoardChange>(board.OnChange);
        Listen<&MergeAnalyticsController::OnPayroll>(wallet.OnPayrollSuccess);
        Listen<&MergeAnalyticsController::OnItemChanged>(wallet.OnInventoryItemChanged);
        Listen<&MergeAnalyticsController::OnWindowShown>();
        Listen<&MergeAnalyticsController::OnWindowHidden>();
    }

private:
    const std::string& EventId() const { return model.EventConfig().id; }
    int MilestoneNumber() const { return model.CompletedMilestoneIndex() + 1; }

    void OnActiveChanged() {
        NoteMilestone();
        // The flag is exchanged only when the event is active, so an inactive change doesn't use
        // up the single start event. It isn't saved: each new controller tells the start once
        // more.
        if (!model.IsEventActive() || std::exchange(hasToldStart, true)) return;
        analytics.SendEvent("event_start", {{"id", EventId()}, {"type", "merge"}});
    }
    void OnScoreChanged() {
        const int now = MilestoneNumber();
        // The old value is compared and replaced in one step. Going from 2 to 3 sends 3; a jump
        // from 2 to 4 sends one event, with 4; an unchanged milestone sends nothing.
        if (std::exchange(lastMilestone, now) != now) analytics.SendEvent("event_milestone", {{"milestone_id", now}, {"type", now}});
    }
    /// New stairs and other saves are no progress.
    void NoteMilestone() { lastMilestone = MilestoneNumber(); }

    // Shares its name with the start of the whole event; the id "merge_orders" tells them apart
    // and pairs it with the event_end sent on completion.
    void OnNewOrder() { analytics.SendEvent("event_start", {{"id", mergeOrders}, {"type", ""}, {"milestone_id", MilestoneNumber()}}); }
    // The order has left the saved list by now, but its config is found by the id in the copy it
    // is given. Chips are taken and the reward is paid before this, so the balance shows the free
    // cells after both.
    void OnOrderCompleted(const OrderSaveData& order) {
        const MergeOrderConfig& config = orders.ConfigOf(order);
        std::string result;
        // Writes the chips and their tiers as one object, with a comma before each but the first:
        // two tasks give {"a":"2","b":"3"}.
        for (const MergeOrderTaskConfig& task : config.taskConfigs)
            result += Format("{0}\"{1}\":\"{2}\"", result.empty() ? "" : ",", task.chipId, board.Data().GetChipTierInChain(task.chipId));
        analytics.SendEvent("order_complete", {{"id", EventId()},
                                               {"result", "{" + result + "}"},
                                               {"amount", config.banknotsReward},
                                               {"balance", board.FreeCellsCount()},
                                               {"milestone_id", MilestoneNumber()}});
        analytics.SendEvent("event_end", {{"id", mergeOrders}, {"type", ""}, {"result", "win"}, {"milestone_id", MilestoneNumber()}});
    }

    void TellChip(const std::string& chipId, const WalletFlowMessage& message) {
        analytics.SendEvent("event_resources", {{"id", EventId()},
                                                {"amount", 1},
                                                {"type", "chip"},
                                                {"source", message.source},
                                                {"sub_source", message.subSource},
                                                {"balance", board.FreeCellsCount()},
                                                {"milestone_id", MilestoneNumber()},
                                                {"resource_id", chipId}});
    }
    void OnBoardChange(const BoardChange& change) {
        if (change.kind == BoardChange::UnBubbled) TellChip(change.chipId, {"merge", "bubble"});
        // The Used change names the gift itself, so what came out of it is taken from the
        // generator's last Added change. That one has to arrive first; otherwise an earlier drop
        // is reported.
        if (change.kind == BoardChange::Added && change.source == ChipSpawnSource::Generator) lastDropped = change.chipId;
        if (change.kind == BoardChange::Used && change.chipId.starts_with("Gift_")) TellChip(lastDropped, {"merge", "gift"});
    }
    void OnPayroll(const CashData& reward, const WalletFlowMessage& message) {
        // One event per chip: a reward of 3 sends three, each with amount 1. Ids that are no chips
        // stop the inner loop at once.
        for (const auto& [id, amount] : reward.Items())
            for (int i = 0; i < amount && board.Data().FindChip(id); ++i) TellChip(id, message);
    }
    void OnItemChanged(const ItemCountDiff& change) {
        if (change.itemName == ItemIds::HeadquartersMergeBanknote)
            flows.SendCurrencyFlowAnalyticsEvent("merge_points", change.diff, change.newCount, {"merge", "banknotes_changed"});
    }

    void TellLocation(std::string_view event, const Ref<WindowController>& window) {
        // Other windows, and an event without a window, are passed over.
        if (window && window->Is<DizerUzuzaMainWindow>())
            analytics.SendEvent(event, {{"id", EventId()}, {"event_time", 0}, {"type", "merge"}});
    }
    void OnWindowShown(const Window_Show& event) { TellLocation("location_entry", event.Window); }
    void OnWindowHidden(const Window_Hide& event) { TellLocation("location_exit", event.Window); }

    bool hasToldStart = false;
    int lastMilestone = 0;
    std::string lastDropped;
    MergeModel& model = Inject();
    MergeBoard& board = Inject();
    MergeOrders& orders = Inject();
    WalletController& wallet = Inject();
    WalletEventsHelper& flows = Inject();
    AnalyticsController& analytics = Inject();
};

// Nobody needs to ask for this controller, as it works through its listeners alone, so it is
// started explicitly.
static const Installer mergeReports("MergeReports", [](Container& c) {
    c.Single<MergeAnalyticsController>();
    AtStart<MergeAnalyticsController>(c);
});

}
