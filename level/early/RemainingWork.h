#pragma once
#include "level/goals/ObjectivesRewardController.h"
#include "level/stations/SuiteType.h"

namespace velmora {

class MoveInAsset;
class OrderAsset;

/// What is left to do in a level: all that the estimate of its worth needs to know.
struct RemainingWork {
    /// Somebody who is in the house.
    struct Guest {
        bool hasMoveInReward = false, hasMoveOutReward = false;
        SuiteType suite;   // which he leaves
        BoosterName booster = BoosterName::None;
        Ref<OrderAsset> activeOrder;   // for which he waits now; neither a room nor the bill
        OrderReward activeReward;
        int foodOrders = 0;         // that he has not had yet, with the active one
        Ref<OrderAsset> foodDeck;   // of which they come
        bool isInLine = false;      // he has asked for the next one
        bool waitsForTransport = false;
        Ref<OrderAsset> ownTransport;   // which he will call by himself
        int ActiveOrders() const { return activeOrder ? 1 : 0; }
    };
    struct TransportQueue {
        std::string name;
        std::vector<Ref<OrderAsset>> orders;
    };

    RewardOrderStats done;
    int expiredFoodOrders = 0;
    int plannedGuests = 0, initialGuests = 0;   // the latter have had their rooms from the start
    int plannedOrders = 0, plannedDoubleOrders = 0, plannedTransport = 0;
    std::vector<Guest> guests;
    std::vector<int> unspawnedGuestOrders;   // of each guest who is still to come
    std::vector<Ref<OrderAsset>> queuedOrders;
    std::vector<TransportQueue> transportQueues;
    Ref<MoveInAsset> moveIn, moveOut;
    Ref<OrderAsset> doubleOrder, foodDeck;   // for those who are not told which
    bool isDoubleIncomeActive = false;

    bool HasRemainingGuestsToServe() const;
    bool HasCompletableRemainingWork() const { return HasRemainingGuestsToServe() && GetRemainingSlotCount() > 0; }
    int GetRemainingSlotCount() const;
    int RemainingFoodSlots() const;
    int RemainingMoveInSlots() const;
    int RemainingMoveOutSlots() const;
    int RemainingDoubleOrders() const { return std::max(0, plannedDoubleOrders - done.MultiOrders); }
    /// Of those that wait in transport queues so many have somebody who takes them.
    int CountQueuedTransportSlots() const;
    /// What was planned, done and seen, for the log.
    std::string ToString() const;

private:
    /// Guests who have moved in, or out, and who still will.
    int ObservedMoveIns() const;
    int ObservedMoveOuts() const;
    int PlannedFoodSlots() const { return std::max(0, plannedOrders) + plannedTransport; }
    int ResolvedFoodSlots() const { return done.FoodOrders + done.MultiOrders + expiredFoodOrders; }
    int CountOutstandingSlots() const;
};

bool IsTransportOrderAsset(const Ref<OrderAsset>& asset);

}
