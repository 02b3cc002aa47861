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

/// The lesson about the first hotel that opened there.
struct CheckFirstBonusHotelActivityShown : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(IsShown)); }
    bool Holds() override { return hotels->shown.Data().wasFirstOpeningShown == IsShown; }
    bool IsShown = true;
    Lazy<BonusHotelFacade> hotels = Inject();
};

/// To this one that lesson leads.
class SetTargetUnlockedBonusHotelName : public ScriptTask {
    void Describe(Fields& f) override { f(FIELDS(BonusHotelName)); }
    void OnStart() override { hotels->shown.Set(&BonusHotelPersistentData::expeditionUnlockedHotelName, BonusHotelName); }
    std::string BonusHotelName;
    Lazy<BonusHotelFacade> hotels = Inject();
};

const bool areHotelTasksKnown =
    (TreeTasks::Add<CheckCanAffordBonusHotel, CheckFirstBonusHotelActivityShown, SetTargetUnlockedBonusHotelName>(), true);

}

}
