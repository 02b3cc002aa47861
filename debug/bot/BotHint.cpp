/*
 * Taps a tagged thing in the level when its decision agrees.
 */
#include "debug/bot/BotHint.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Pointer.h"

namespace velmora {

template struct Components<ClickChildColliderBotHint>;

void ClickChildColliderBotHint::Describe(Fields& f) {
    BotHint::Describe(f);
    f(FIELDS(objectWayPointTag, decision));
}

bool ClickChildColliderBotHint::Process() {
    if (!target || !target->IsActive()) target = FirstAt(objectWayPointTag);   // some things show only at times
    // The decision is asked only with a target at hand, since asking can change it, as with a
    // delay.
    return target && decision->IsTrue() && TapNode(scenes->Stage(), *target);
}

}
