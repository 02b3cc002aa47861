#include "expedition/scripts/ScriptTask.h"
#include "hotels/special/ExternalBranchHotelFacade.h"

namespace velmora {

namespace {

/// The keys that the island brings are enough for that hotel.
struct CheckCanAffordBonusHotel : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(BonusHotelName, CanAfford)); }
    bool Holds() override { return hotels->CanAffordHotel(BonusHotelName) == CanAfford; }
    std::string BonusHotelName;
    bool CanAfford = true;
    Lazy<BonusHotelFacade> hotels = Inject();
};

const bool isHotelConditionKnown = (TreeTasks::Add<CheckCanAffordBonusHotel>(), true);

}

}
