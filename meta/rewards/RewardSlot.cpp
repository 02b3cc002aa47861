#include "meta/rewards/RewardSlot.h"
#include "engine/record/Fields.h"

namespace velmora {

void RewardSlot::Describe(Fields& f) {
    ItemWidgetSimple::Describe(f);
    f(FIELDS(lock));
}

}
