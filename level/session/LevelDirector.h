#pragma once
#include "engine/object/Component.h"
#include "level/orders/OrderModifiers.h"
#include "state/objectives/LevelInfo.h"

namespace velmora {

class BehaviorTree;
class GuestAssetBase;
class GuestDeckController;
class GuestsAssetsList;
class ObjectPool;

/// Paces a level: all its guests are made before it begins, and its tree lets them in one after the other.
class LevelDirector : public Component {
public:
    void Describe(Fields& f) override;
    /// The one who directs now; none between levels.
    static Ref<LevelDirector> Instance() { return instance; }

    Ref<BehaviorTree> Behavior();
    /// As the level wants it. What the tree does not know is left out.
    void SetBehaviorVariables(const OrderedMap<std::string, std::string>& variables, const LevelInfo& info, const std::string& tree);
    virtual void Prepare();

    /// None when all have come.
    Ref<Node> PopNextInitialGuest() { return Pop(initialPreloads); }
    Ref<Node> PopNextDirectedGuest() { return Pop(directedPreloads); }

    int PlannedGuests() const { return level.directedGuestCount + initialGuestCount; }
    int InitialGuests() const { return initialGuestCount; }   // of them, in their rooms when it begins
    int GetTotalPlannedFoodOrderSlots() const { return plannedOrders; }
    ForgottenOrderTimeData ForgetfulOrderTimes(bool isDouble) const;
    /// How many orders each guest will have who is still to come. None for those who come without end.
    virtual std::vector<int> GetRemainingOrderCounts() const;

protected:
    void OnEnable() override;
    void OnDisable() override;
    /// Those who come next, as `level` says.
    void PrepareGuests();

    LevelInfo level;
    int initialGuestCount = 0;

private:
    using Guests = std::vector<Ref<Node>>;
    static Ref<Node> Pop(Guests& guests);
    void SendAway();   // who has not come in
    void PrepareInitialGuests();
    void PrepareDirectedGuests();
    Ref<Node> Spawn(Ref<GuestAssetBase> chosen, bool hasLuggage);
    void GiveOrderCounts(BehaviorTree& guest);

    static inline Ref<LevelDirector> instance;
    std::string guests = "Guests";   // who may come: a file of assets/guests
    std::string initialGuestBehavior = "InitialGuest";
    Ref<ObjectPool> pool;
    GuestsAssetsList& guestAssets = Inject();
    GuestDeckController& guestDecks = Inject();

    int fastGuestCount = 0, normalGuestCount = 0, slowGuestCount = 0;
    int initialGuestOrderWaitMin = 0, initialGuestOrderWaitMax = 0;
    std::vector<int> orderCounts;            // of those who are not made yet
    std::vector<int> forgetfulOrderCounts;   // how many of those they forget
    int plannedOrders = 0;
    Guests initialPreloads, directedPreloads;
};

}
