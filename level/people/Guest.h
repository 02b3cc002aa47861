#pragma once
#include "engine/object/Owned.h"
#include "level/Enlisted.h"
#include "level/orders/IOrder.h"
#include "level/people/BaseCharacter.h"
#include "level/stations/ItemType.h"
#include "level/stations/SuiteType.h"

namespace velmora {

class Suite;

/// Somebody who comes, waits, lives in a room, orders and goes. His trees say what he does; he keeps what they and the stations share.
/// He comes from a pool, and goes back to it as new.
class Guest : public Character {
public:
    void Describe(Fields& f) override;

    /// Those in the house, and all that were ever made.
    static const std::vector<Guest*>& EnabledGuests() { return Enlisted<Guest>::All(); }
    static const std::vector<Guest*>& AllGuests();

    CallbackList<Ref<IOrder>> OnOrderUpdate;   // its state or lock has changed
    CallbackList<Ref<IOrder>> OnOrderDecay;    // its stage has changed, or ends soon

    Ref<IOrder> Order() const { return order.get(); }
    void SetOrder(Owned<IOrder> newOrder);
    OrderTimeConfig currentOrderConfig;
    void DecayOrder(Order_Speed stage);
    void DecayOrderToRed() { DecayOrder(Order_Speed::SLOW); }
    void SetOrderState(Order_State state);

    Ref<velmora::Suite> Suite() const { return suite; }
    /// He leaves the old one, and owns the new one.
    void SetSuite(Ref<velmora::Suite> newSuite);
    void ForceMoveIn(Ref<Node> suiteNode);
    void ForceVacate();
    void ReleaseSuite(bool makeDirty);
    void LeaveOutOfSuite() { ReleaseSuite(true); }
    bool CanMoveIn(velmora::Suite& into);
    bool TryMoveIn(velmora::Suite& into);
    std::optional<SuiteType> GetDesiredSuiteType() const;
    std::optional<SuiteType> SuiteTypeBeforeReset;

    void Arrive();
    void Evict();
    bool IsEvicted() const { return isEvicted; }
    bool isSmiling = true;
    bool ignoresGuestCounter = false;
    bool IgnoreReset = false;
    bool IgnoreRocket = false;
    int WaveNumber = -1;

    ItemType luggage;
    void RequestLuggage();
    void SpawnLuggage(Ref<Node> place);
    void LuggageGhostFlashing();
    void CollectLuggage();

    Ref<Node> itemReceiver;   // where staff bring him things: it has an IItemReceiver
    Ref<Node> itemGiver;      // where they fetch his
    Ref<Node> itemSlot;       // his hand
    void SetItemReceiver(Ref<Node> place);
    void SetResetBehavior(std::string tree);

    bool IsStandingUp();
    bool IsSittingOrWillSit();

    void PrepareForImmediateDeparture();
    void RemoveWaitingTransport();
    void ReleaseFromAllQueues();
    void RemoveTransport(const std::string& variableName);
    void ReturnParentTransportToPool();
    void RevertToInitialState();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Reset() override;

private:
    Owned<IOrder> order;
    Ref<velmora::Suite> suite;
    bool isEvicted = false, hasArrived = false;
};

}
