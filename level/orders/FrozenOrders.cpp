/*
 * Sets or lifts one owner's hold on the enabled guests' current orders.
 */
#include "level/orders/FrozenOrders.h"
#include "level/people/Guest.h"

namespace velmora {

void FrozenOrders::Freeze(bool freeze) {
    for (Guest* guest : Guest::EnabledGuests())
        if (guest->Order()) guest->Order()->Freeze(owner, freeze);
}

}
