/*
 * Adds up the extra waiting time on a guest's node and tells his current order when that changes
 * through a component being switched on.
 */
#include "level/orders/Patience.h"
#include "engine/ui/ComponentTypes.h"
#include "level/people/Guest.h"

namespace velmora {

template struct Components<Patience>;

OrderTimeConfig Patience::Get(const Node& guest) {
    OrderTimeConfig all;
    for (Component* component : guest.Components())
        if (auto* one = dynamic_cast<Patience*>(component)) all = all + one->patience;
    return all;
}

// Replaces the time instead of adding to it: applying 10 twice leaves 10, not 20.
void Patience::Apply(Node& guest, const OrderTimeConfig& patience) {
    Ref<Patience> own = guest.Get<Patience>();
    if (!own) own = &guest.Add<Patience>();
    own->patience = patience;
}

void Patience::Recalculate() {
    Ref<Guest> guest = node->FindAbove<Guest>();
    if (guest && guest->Order()) guest->Order()->OnPatienceChanged();
}

void Patience::OnDisable() {
    Recalculate();
    patience = {};
}

}
