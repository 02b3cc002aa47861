/*
 * Turns the moments of the event into named records with fixed keys and hands each to
 * AnalyticsController at once; nothing is kept between calls, so their order does not matter here.
 */
#include "events/dodoz/DodozReports.h"
#include "core/analytics/AnalyticsController.h"
#include "events/dodoz/DodozController.h"

namespace velmora {

static std::string_view Verdict(bool isWon) { return isWon ? "win" : "lose"; }

void DodozAnalyticsController::DodozStartEvent(const std::string& id) { analytics.SendEvent("dodoz_start", {{"id", id}}); }

void DodozAnalyticsController::DodozEndEvent(const std::string& id, bool isWon, int onPath, int onBranches) {
    analytics.SendEvent("dodoz_end", {{"id", id}, {"result", Verdict(isWon)}, {"nodes_main", onPath}, {"nodes_branch", onBranches}});
}

void DodozAnalyticsController::DodozYummiesFlow(int amount, DodozYummiesFlowSourceEnum source) {
    analytics.SendEvent("yummies_flow", {{"amount", amount}, {"source", ToText(source)}});
}

// One change is sent twice: under the event's own name, and under the general event_multiplier,
// where type tells this event from others.
void DodozAnalyticsController::DodozMultiplierChange(bool isWon, int multiplier) {
    analytics.SendEvent("dodoz_multiplier", {{"result", Verdict(isWon)}, {"multiplier", multiplier}});
    analytics.SendEvent("event_multiplier", {{"multiplier", multiplier}, {"result", Verdict(isWon)}, {"type", "dodoz"}});
}

void DodozAnalyticsController::DodozNodePurchase(const DodozNode& node, int placeInTile) {
    // Both tables are indexed with the number of the enumerator, so their order must follow
    // NodeType and Type. A new enumerator needs its word here, since the index is not checked.
    static constexpr const char* types[] = {"main", "last", "branch"};
    static constexpr const char* tiles[] = {"none", "start", "middle", "end"};
    analytics.SendEvent("dodoz_node", {{"node_id", node.data->NodeID},
                                       {"node_type", types[int(node.data->NodeType)]},
                                       {"tile_type", tiles[int(node.data->Type)]},
                                       {"tile_step", placeInTile},
                                       {"amount_yammies", node.data->Cost}});
}

}
