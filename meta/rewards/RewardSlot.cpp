#include "meta/rewards/RewardSlot.h"
#include "engine/record/Fields.h"

namespace velmora {

void RewardSlot::Describe(Fields& f) {
    ItemWidgetOverridable::Describe(f);
    f(FIELDS(lock));
}

}
