#pragma once
#include "engine/object/Inject.h"

namespace velmora {

class IStateProvider;
class InAppProducts;
class OffersController;
class TimeController;

/// How much the player mostly spends at once, in dollars.
class OffersAvgBillCalculator {
public:
    float GetAvgBill(int days);   // of so many last days; 0 when nothing was bought

    /// A tester may have spent more or less.
    void SetDebugBillOffset(float offset);   // so much more each time
    void DropDebugBillOffset();

private:
    IStateProvider& state = Inject();
    TimeController& time = Inject();
    InAppProducts& inApps = Inject();
    Lazy<OffersController> offers = Inject();
    float debugBillOffset = 0;
};

}
