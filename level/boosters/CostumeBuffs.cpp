#include "level/boosters/CostumeBuffs.h"
#include "core/events/LevelEvents.h"
#include "level/orders/MoveInOrder.h"
#include "level/people/Guest.h"
#include "state/wallet/BuffController.h"

namespace velmora {

OrderTimeGiverBuffHandler::OrderTimeGiverBuffHandler(BuffName buff, Order_Speed speed, ServantRole role, float seconds)
    : buffName(buff), orderSpeed(speed), servantRole(role), additionalTime(seconds) {
    Listen<&OrderTimeGiverBuffHandler::OnOrderFinished>();
}

void OrderTimeGiverBuffHandler::OnOrderFinished(const Order_Finished& e) {
    if (e.Order->Speed() != orderSpeed || e.Order->ServantRole() != servantRole || !buffController.IsBuffEffective(buffName)) return;
    for (Guest* guest : std::vector(Guest::EnabledGuests()))
        if (guest->Order() && guest->Order()->State() == Order_State::SERVABLE) guest->Order()->AddTime(additionalTime);
}

RenewMoveInOrdersOnExpireBuffHandler::RenewMoveInOrdersOnExpireBuffHandler(BuffName buff) : buffName(buff) {
    Listen<Level_Started, &RenewMoveInOrdersOnExpireBuffHandler::Refill>();
    Listen<&RenewMoveInOrdersOnExpireBuffHandler::OnOrderWantsToExpire>();
}

static bool IsMoveIn(const Ref<IOrder>& order) {
    const auto* moveIn = order ? dynamic_cast<const MoveInOrder*>(&*order) : nullptr;
    return moveIn && !moveIn->IsMoveOut();
}

void RenewMoveInOrdersOnExpireBuffHandler::OnOrderWantsToExpire(const Order_WantsToExpire& e) {
    if (CurrentChargesInLevel < 1 || !IsMoveIn(e.Order) || !buffController.IsBuffEffective(buffName)) return;
    --CurrentChargesInLevel;
    for (Guest* guest : std::vector(Guest::EnabledGuests()))
        if (IsMoveIn(guest->Order()) && guest->Order()->State() == Order_State::SERVABLE) guest->Order()->Renew();
}

}
