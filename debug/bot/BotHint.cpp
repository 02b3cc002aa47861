#include "debug/bot/BotHint.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Pointer.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<ClickChildColliderBotHint>(), true);

void ClickChildColliderBotHint::Describe(Fields& f) {
    BotHint::Describe(f);
    f(FIELDS(objectWayPointTag, decision));
}

void ClickChildColliderBotHint::OnCreate() { target = FirstAt(objectWayPointTag); }

bool ClickChildColliderBotHint::Process() {
    return target && decision->IsTrue() && TapNode(scenes->Stage(), *target);
}

}
