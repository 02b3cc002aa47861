/*
 * Hears of every spent booster and, for SuperDjinn, renews the servable orders and sends
 * ForceComplete to the routines of their guests, then runs the onUse callbacks.
 */
#include "level/boosters/SuperDjinnBooster.h"
#include "core/events/WalletEvents.h"
#include "engine/record/Fields.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/ComponentTypes.h"
#include "level/people/Guest.h"

namespace velmora {

template struct Components<SuperDjinnBooster>;

void SuperDjinnBooster::Describe(Fields& f) { f(FIELDS(onUse)); }
void SuperDjinnBooster::OnEnable() { Listen<&SuperDjinnBooster::OnBoosterSpent>(); }

void SuperDjinnBooster::OnBoosterSpent(const Booster_Spent& event) {
    if (event.BoosterName == BoosterName::SuperDjinn) Use();
}

void SuperDjinnBooster::Use() {
    // Walks a copy, so that guests who leave the shared list meanwhile can't upset the loop.
    for (Guest* guest : std::vector(Guest::AllGuests())) {
        if (!guest->Order() || guest->Order()->State() != Order_State::SERVABLE || !guest->RoutineBehavior) continue;
        guest->Order()->Renew();
        guest->RoutineBehavior->Send(ForceComplete);
    }
    Invoke(onUse, *node);
}

}
