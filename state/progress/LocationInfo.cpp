#include "state/progress/LocationInfo.h"

namespace velmora {

void ChapterInfo::Describe(Fields& f) { f(FIELDS(Chapter, StartLevelId, EndLevelId, IsCycled)); }
void LocationBalanceInfo::Describe(Fields& f) { f(FIELDS(Main, Chapters)); }

void LocationInfo::Describe(Fields& f) {
    f(FIELDS(Name, LocationGeneralInfo, Main, BalanceDictionary, lastProgressLevel, CurrentBalanceId));
}

}
