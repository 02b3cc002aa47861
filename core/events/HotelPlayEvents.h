/*
 * Describes the play inside a hotel as messages: orders that change state, servants at work, the
 * queue of tasks, and guests, luggage and ghosts that come and go.
 */
#pragma once
#include "core/Lent.h"
#include "engine/object/Object.h"
#include "engine/record/Enum.h"
#include <vector>

namespace velmora {

class Guest;
class Interactable;
class IOrder;
class Item;
class ItemType;
class Node;
class RoomGhost;
class RoomGhostSuite;
class Servant;

ENUM(Order_State, NON_SERVABLE, SERVABLE, IN_SERVICE, EXPIRED, COMPLETE, CANCELED);
ENUM(Order_Speed, FAST, MEDIUM, SLOW);

// Both ends of the step are given, so a listener can tell an order that expired while SERVABLE
// (prevState SERVABLE, state EXPIRED) from one that expired while IN_SERVICE.
struct Order_StateChange {
    Ref<IOrder> order;
    Order_State prevState{}, state{};
};
struct Order_LockChange { Ref<IOrder> order; };
struct Order_Finished { Ref<IOrder> Order; };
struct Order_WantsToExpire { Ref<IOrder> Order; };
struct PerformOrder_OrderAssigned { Ref<IOrder> Order; };
struct PerformOrderAdditional_OrderAssigned { Ref<IOrder> Order; };

// One type serves both moments of a servant's work. Test end before success: with end false the
// work has only begun, and success is false without meaning a failure.
struct Interact_StateChange {
    Ref<Servant> servant;
    Ref<Interactable> interactable;
    bool end = false;
    bool success = false;   // counts at the end only
};
struct Servant_PickedItemUp {
    Ref<velmora::Servant> Servant;
    Lent<ItemType> Item;
};
// The queue itself is lent, not a number; the count is its size.
struct Game_TaskQueueCounter { Lent<std::vector<Ref<Interactable>>> Queue; };
struct Game_TaskQueueShake {};
struct Game_ItemDropped { Lent<ItemType> Item; };
struct Game_DropItem { Ref<velmora::Item> Item; };   // the sample of its type

struct Game_SpawnGuest {
    Ref<velmora::Guest> Guest;
    bool IsPreSpawned = false;   // made while the level was prepared
};
struct Game_GuestReachedReceptionSeat { Ref<velmora::Guest> Guest; };
struct Game_GuestCheckIn { Ref<velmora::Guest> Guest; };
struct Game_GuestLeaveFromReception { bool MoveOut = false; };
struct Game_GuestBanished {};
struct Game_GuestWarmed {};
struct Game_LuggageSpawned { int Count = 0; };
struct Game_LuggageDone { Ref<velmora::Guest> Guest; };
struct SuiteClean { Ref<Node> CleanStationTransform; };
struct Game_FireplaceDisabled { float FireTime = 0; };   // seconds
struct Game_RoomGhostSpawned { Ref<RoomGhost> roomGhost; };
struct Game_RoomGhostOccupySuite {
    Ref<RoomGhost> roomGhost;
    Ref<RoomGhostSuite> roomGhostSuite;
};

}
