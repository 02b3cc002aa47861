#include "state/configs/ConfigFilter.h"

namespace velmora {

void ConfigFilter::Describe(Fields& f) {
    f(FIELDS(FilterAvgBillMin, FilterAvgBillMax, FilterAvgBillDays, FilterMinLevel, FilterLevelBranch, FilterStartTime, FilterEndTime,
             FilterPlatform, FilterPlatformDisableTarvo, FilterDisabled, FilterCondition, FilterRetMin, FilterRetMax, FilterActiveEvent,
             FilterBoostMin, FilterBoostMax, FilterCrystalMin, FilterCrystalMax, FilterUnlockLevelMin, FilterUnlockLevelMax));
}

}
