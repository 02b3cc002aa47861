#pragma once
#include "core/events/HotelPlayEvents.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "messages/BuffName.h"
#include "people/wardrobe/WardrobeDataSet.h"
#include "state/objectives/CharacterConfigSettings.h"

namespace velmora {

class BuffController;

/// What the buffs of costumes are worth.
const CostumeBuffsConfig& CostumeBuffSettings();
/// How many of them help in this level.
int GetEffectiveWardrobeBuffsCount();
/// How fast one of the staff walks, who walks that fast without buffs.
float GetBuffedSpeed(ServantRole role, float speed);
/// How long he works with food.
float GetBuffedFoodTime(ServantRole role, float seconds);
/// What guests wait longer, for a room or for anything else.
OrderTimeConfig GetBuffedPatience(bool isMoveIn);

/// Who serves somebody fast gives all who wait some time.
class OrderTimeGiverBuffHandler : public Object {
public:
    OrderTimeGiverBuffHandler(BuffName buff, Order_Speed speed, ServantRole role, float seconds);

private:
    void OnOrderFinished(const Order_Finished& e);

    BuffName buffName;
    Order_Speed orderSpeed;
    ServantRole servantRole;
    float additionalTime;
    BuffController& buffController = Inject();
};

/// Before somebody leaves the reception in anger, all who wait for a room begin to wait anew, so many times in a level.
class RenewMoveInOrdersOnExpireBuffHandler : public Object {
public:
    explicit RenewMoveInOrdersOnExpireBuffHandler(BuffName buff);

private:
    void Refill() { CurrentChargesInLevel = CostumeBuffSettings().renewMoveInOrdersOnExpireMaxChargesInLevel; }
    void OnOrderWantsToExpire(const Order_WantsToExpire& e);

    BuffName buffName;
    int CurrentChargesInLevel = 0;
    BuffController& buffController = Inject();
};

}
