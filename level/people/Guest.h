#pragma once
#include "core/SceneSingleton.h"
#include "engine/asset/DataFile.h"
#include "engine/object/Owned.h"
#include "engine/time/DateTime.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/tween/Tween.h"
#include "level/Enlisted.h"
#include "level/orders/IOrder.h"
#include "level/people/BaseCharacter.h"
#include "level/stations/ItemType.h"
#include "level/stations/SuiteType.h"
#include "meta/lessons/Teachable.h"

namespace velmora {

class AnalyticsController;
class ILevelSession;
class LuggageItemConsumer;
class LuggageStandKeeper;
class Suite;

/// Somebody who comes, waits, lives in a room, orders and goes. His trees say what he does; he keeps what they and the stations share.
/// He comes from a pool, and goes back to it as new.
class Guest : public Character, public Teachable {
public:
    Guest() { all.push_back(this); }
    ~Guest() override { std::erase(all, this); }
    void Describe(Fields& f) override;

    /// Those in the house, and all that were ever made.
    static const std::vector<Guest*>& EnabledGuests() { return Enlisted<Guest>::All(); }
    static const std::vector<Guest*>& AllGuests() { return all; }

    CallbackList<Ref<IOrder>> OnOrderUpdate;   // its state or lock has changed
    CallbackList<Ref<IOrder>> OnOrderDecay;    // its stage has changed, or ends soon

    Ref<IOrder> Order() const { return order.get(); }
    void SetOrder(Owned<IOrder> newOrder);
    OrderTimeConfig currentOrderConfig;
    void DecayOrder(Order_Speed stage);
    void DecayOrderToRed() { DecayOrder(Order_Speed::SLOW); }
    void SetOrderState(Order_State state);
    /// His patience with it begins anew.
    void RenewOrder();
    void UpdateOrderPatience();
    /// He waits so many seconds for it, in each of its stages.
    void SetOrderTimes(float fast, float medium, float slow);
    Ref<Node> OrderBubble() const;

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
    bool WantsSuite() const { return LogicBehavior && LogicBehavior->Has("suite"); }   // some only bring something, or fetch it

    void Arrive();
    /// His visit is over, and counts.
    void Evict();
    bool IsEvicted() const { return isEvicted; }
    bool isSmiling = true;
    bool ignoresGuestCounter = false;
    bool IgnoreRocket = false;
    int WaveNumber = -1;

    ItemType luggage;
    /// Its ghost waits in his room, where staff shall bring it. False when he has none.
    bool RequestLuggage();
    /// It stands there now, or on the luggage stand.
    void SpawnLuggage(Ref<Node> place);
    void LuggageGhostFlashing();
    void DisableLuggage();

    Ref<Node> FingerPoint() const override { return itemReceiver; }
    Ref<Node> itemReceiver;   // where staff bring him things: it has an IItemReceiver
    Ref<Node> itemGiver;      // where they fetch his
    Ref<Node> itemSlot;       // his hand
    void SetItemReceiver(Ref<Node> place) { itemReceiver = place; }

    bool IsSittingOrWillSit();
    /// The boat or the car that carries him.
    Ref<Node> Vehicle() const;

    /// He was to come, and is not needed any more.
    void StayAway();
    /// Stops all that he does, so that he can go back to his pool at once.
    void PrepareForImmediateDeparture();
    void ReleaseFromAllQueues();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnLogicStarted() { isEvicted = false; }
    void RevertToInitialState();
    void RemoveTransport(const std::string& variableName);
    void ReturnParentTransportToPool();
    void OnLuggageDone();
    void RemoveLuggageGhost();

    static inline std::vector<Guest*> all;
    Owned<IOrder> order;
    Ref<velmora::Suite> suite;
    bool isEvicted = false, hasArrived = false, countsUsually = true;
    BehaviorFile usualLogic, usualRoutine;

    Ref<Node> luggageGhost;
    Ref<LuggageItemConsumer> luggagePlace;   // in his room
    DateTime luggageLifetimeStart;
    Tween luggageSequence;
    Lazy<AnalyticsController> analytics = Inject();
    SceneSingleton<ILevelSession> level;
    SceneSingleton<LuggageStandKeeper> luggageStand;
};

}
