/*
 * Hands the given state to the order of a guest, and fails when there is no guest or he wants
 * nothing.
 */
#include "level/orders/SetOrderState.h"
#include "level/people/Guest.h"

namespace velmora {

static const bool isKnown = (TreeTasks::Add<SetOrderState>(), true);

TaskStatus SetOrderState::OnUpdate() {
    // Other states do not wait for the level.
    if (*state == Order_State::SERVABLE && !(level && level->IsPlaying())) return TaskStatus::Running;
    const Ref<Guest> guest = Get<Guest>(character);
    if (!guest || !guest->Order()) return TaskStatus::Failure;
    guest->Order()->SetState(*state);
    return TaskStatus::Success;
}

}
