/*
 * Declares the one object through which the event reports starts, ends, currency flow, multipliers
 * and bowl purchases to the injected AnalyticsController.
 */
#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/record/Enum.h"

namespace velmora {

class AnalyticsController;
struct DodozNode;

// ToText turns the enumerator into the source value of yummies_flow, so these words reach the
// statistics.
ENUM(DodozYummiesFlowSourceEnum, level, currency_exchange, dodoz_node);

/// What the statistics hear of Otto.
class DodozAnalyticsController : public Object {
public:
    void DodozStartEvent(const std::string& id);
    void DodozEndEvent(const std::string& id, bool isWon, int onPath, int onBranches);
    void DodozYummiesFlow(int amount, DodozYummiesFlowSourceEnum source);
    void DodozMultiplierChange(bool isWon, int multiplier);
    void DodozNodePurchase(const DodozNode& node, int placeInTile);

private:
    AnalyticsController& analytics = Inject();
};

}
