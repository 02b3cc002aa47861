/*
 * Answers yes-or-no questions about the running level for rules that are written as data. Each
 * class takes its settings through Describe, as a rule under the names of its members, and answers
 * in Decide; IsTrue then applies invertResult. Stations are looked up by waypoint tag and servants
 * by role, afresh at each question. If one is absent Decide gives false, which an inverted
 * decision turns into true. DecisionAnd and DecisionOr nest other decisions, and the last
 * statement registers all the classes.
 */
#include "debug/bot/Decisions.h"
#include "engine/Log.h"
#include "engine/time/Clock.h"
#include "level/goals/ObjectivesController.h"
#include "level/orders/OrderAsset.h"
#include "level/people/Freezing.h"
#include "level/people/Guest.h"
#include "level/people/Servant.h"
#include "level/stations/AutoProducer.h"
#include "level/stations/DeliveryStation.h"
#include "level/stations/Fireplace.h"
#include "level/stations/FuelTank.h"
#include "level/stations/ItemConsumer.h"
#include "level/stations/ItemHeap.h"
#include "level/upgrades/UpgradeShop.h"
#include "ui/scenes/Waypoint.h"
#include <algorithm>

namespace velmora {

Ref<Node> FirstAt(std::string_view wayPointTag) {
    const std::vector<Ref<Node>> all = Waypoint::GetAll(wayPointTag);
    return all.empty() ? nullptr : all.front();
}

namespace {

// Nothing is kept between calls, so a station that comes or goes during the level is noticed at
// once. Null stands for a missing place, and each caller tests for it.
template <class T> Ref<T> Find(const std::string& wayPointTag) {
    const Ref<Node> place = FirstAt(wayPointTag);
    return place ? place->Get<T>() : nullptr;
}

template <class Passes> int CountOrders(Passes passes) {
    // The order is tested for null and for its state first, so the passed test can rely on a real,
    // servable one.
    return int(std::ranges::count_if(Guest::EnabledGuests(), [&](Guest* guest) {
        const Ref<IOrder> order = guest->Order();
        return order && order->State() == Order_State::SERVABLE && passes(*order);
    }));
}

class DecisionAnd : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(decisions)); }
    // Stops at the first false one; an empty list is true. The order matters with a DelayDecision
    // inside: put last, it is asked only when all the others hold, so its time is not used up in
    // vain.
    bool Decide() override {
        return std::ranges::all_of(decisions, [](auto& each) { return each->IsTrue(); });
    }
    std::vector<OneOf<DecisionComponent>> decisions;
};

class DecisionOr : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(decisions)); }
    // Stops at the first true one, so later ones are not asked; an empty list is false.
    bool Decide() override {
        return std::ranges::any_of(decisions, [](auto& each) { return each->IsTrue(); });
    }
    std::vector<OneOf<DecisionComponent>> decisions;
};

/// True once in so many seconds.
class DelayDecision : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(delayTime)); }
    bool Decide() override {
        // With a delayTime of 5, first asked at 10 and then at 13 and 15, it gives true, false,
        // true, and the next true comes at 20 or later. The time restarts even if the result is
        // inverted, so the mere asking has an effect.
        if (lastDecisionTime && Clock::Now() - *lastDecisionTime < delayTime) return false;
        lastDecisionTime = Clock::Now();
        return true;
    }
    float delayTime = 0;
    // Empty until the first call, which is therefore true at once.
    std::optional<double> lastDecisionTime;
};

// Stations

class AutoProducerIsRunningDecision : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(autoProducerWayPointTag)); }
    bool Decide() override {
        const Ref<AutoProducer> producer = Find<AutoProducer>(autoProducerWayPointTag);
        return producer && producer->IsRunning();
    }
    std::string autoProducerWayPointTag;
};

class DecisionInteractableCanStart : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(interactableWaypoint)); }
    bool Decide() override {
        const Ref<Interactable> station = Find<Interactable>(interactableWaypoint);
        // The role comes from the station itself, so one tag names both. Without that servant in
        // the level the station counts as unable to start.
        const Ref<Servant> servant = station ? Servant::GetServant(station->servantRole) : nullptr;
        return servant && station->CanStart(&*servant, nullptr).IsReadyToStart;
    }
    std::string interactableWaypoint;
};

class ItemHeapCountDecision : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(itemHeapObjWayPointTag, op, count)); }
    bool Decide() override {
        const Ref<ItemHeap> heap = Find<ItemHeap>(itemHeapObjWayPointTag);
        // The heap stands on the left: GreaterOrEquals with count 3 is true from three items on.
        return heap && Compare(op, heap->Count(), count);
    }
    std::string itemHeapObjWayPointTag;
    Operator op{};
    int count = 0;
};

class ItemHeapIsFullDecision : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(itemHeapObjWayPointTag)); }
    bool Decide() override {
        const Ref<ItemHeap> heap = Find<ItemHeap>(itemHeapObjWayPointTag);
        // The two numbers must be equal, so a heap with room for nothing is full while it holds
        // nothing.
        return heap && heap->Count() == heap->MaxCount();
    }
    std::string itemHeapObjWayPointTag;
};

/// Whether a tank has so much, or enough for one use of the station that burns it.
class FuelCountDecision : public DecisionComponent {
    void Describe(Fields& f) override {
        DecisionComponent::Describe(f), f(FIELDS(fuelTankObjWayPointTag, dependantWayPointTag, op, count));
    }
    bool Decide() override {
        const Ref<FuelTank> tank = Find<FuelTank>(fuelTankObjWayPointTag);
        const Ref<TimedInteractable> dependant = Find<TimedInteractable>(dependantWayPointTag);
        // The station's amount takes the place of count: at 2.5 for one use, GreaterOrEquals is
        // true for a tank with 3, whatever count says. If the station is absent, count is used.
        // The cast gives Compare two values of one type, as its template demands.
        return tank && Compare(op, float(tank->Value()), dependant ? dependant->fuelSource.amount : count);
    }
    std::string fuelTankObjWayPointTag, dependantWayPointTag;
    Operator op{};
    float count = 0;
};

class FuelTankIsFullDecision : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(fuelTankObjWayPointTag)); }
    bool Decide() override {
        const Ref<FuelTank> tank = Find<FuelTank>(fuelTankObjWayPointTag);
        return tank && tank->IsFull();
    }
    std::string fuelTankObjWayPointTag;
};

class DecisionFireplaceEnabled : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(fireplaceWayPointTag)); }
    bool Decide() override {
        const Ref<Fireplace> fireplace = Find<Fireplace>(fireplaceWayPointTag);
        // Repeated at each question while the tag finds nothing; the other decisions stay silent
        // about it.
        if (!fireplace) Log::Warning("Target fireplace doesn't found! Tag: {0}", fireplaceWayPointTag);
        return fireplace && fireplace->IsWarm();
    }
    std::string fireplaceWayPointTag;
};

class DecisionHasDeliveryItem : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(deliveryStationWaypoint)); }
    bool Decide() override {
        const Ref<DeliveryStation> station = Find<DeliveryStation>(deliveryStationWaypoint);
        return station && station->HasReadyPackage();
    }
    std::string deliveryStationWaypoint;
};

class IsNeedItemDeliveryStation : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(deliveryStationWaypoint, itemType)); }
    bool Decide() override {
        const Ref<DeliveryStation> station = Find<DeliveryStation>(deliveryStationWaypoint);
        // Asks about one fixed type, whether or not anybody carries it.
        return station && station->CanConsume(itemType);
    }
    std::string deliveryStationWaypoint;
    ItemType itemType;
};

class CanConsumeCarriedItem : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(deliveryStationWaypoint, servantRole)); }
    bool Decide() override {
        const Ref<DeliveryStation> station = Find<DeliveryStation>(deliveryStationWaypoint);
        const Ref<Servant> servant = Servant::GetServant(servantRole);
        // One fitting item is enough. With empty hands there is nothing to ask about and the
        // answer is false.
        return station && servant &&
               std::ranges::any_of(servant->CarriedItemTypes(), [&](const ItemType& carried) { return station->CanConsume(carried); });
    }
    std::string deliveryStationWaypoint;
    ServantRole servantRole{};
};

// Staff

class DecisionServantHasEmptySlot : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(role)); }
    bool Decide() override {
        const Ref<Servant> servant = Servant::GetServant(role);
        return servant && servant->HasFreeHands();
    }
    // Its key in the data is role, not servantRole as in the other decisions about staff.
    ServantRole role{};
};

class DecisionServantIsBusy : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(servantRole)); }
    bool Decide() override {
        const Ref<Servant> servant = Servant::GetServant(servantRole);
        // A servant who is not in the level counts as not busy, so the inverted decision is true
        // without him too.
        return servant && servant->IsBusy();
    }
    ServantRole servantRole{};
};

class ServantCurrentTaskDecision : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(servantRole, interactableWayPointTag)); }
    bool Decide() override {
        const Ref<Servant> servant = Servant::GetServant(servantRole);
        const Ref<Interactable> station = Find<Interactable>(interactableWayPointTag);
        // Both must exist before they are compared; else a servant without a task would match a
        // station that was not found, null against null.
        return servant && station && servant->CurrentTask == station;
    }
    ServantRole servantRole{};
    std::string interactableWayPointTag;
};

class ServantHasItemDecision : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(servantRole, itemType)); }
    bool Decide() override {
        const Ref<Servant> servant = Servant::GetServant(servantRole);
        return servant && servant->HasItem(itemType);
    }
    ServantRole servantRole{};
    ItemType itemType;
};

class ServantTaskCountDecision : public DecisionComponent {
    void Describe(Fields& f) override {
        // The keys are written out because operator is a reserved word of C++ and cannot be the
        // name of a member.
        DecisionComponent::Describe(f), f("operator, servantRole, targetCount", how, servantRole, targetCount);
    }
    bool Decide() override {
        const Ref<Servant> servant = Servant::GetServant(servantRole);
        return servant && Compare(how, servant->QueuedTasksCount(), targetCount);
    }
    // Together with a targetCount of 0 this asks whether the servant has nothing queued.
    Operator how = Operator::Equals;
    ServantRole servantRole{};
    int targetCount = 0;
};

// What guests want, and the level

class HasServantActiveOrder : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(servantRole)); }
    bool Decide() override {
        // Goes by the role that an order names and looks up no servant, so it can be true while
        // nobody of that role is there.
        return CountOrders([this](const IOrder& order) { return order.ServantRole() == servantRole; }) > 0;
    }
    ServantRole servantRole{};
};

class OrderCountDecision : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(order, op, count)); }
    bool Decide() override {
        // An order without an asset has no name and is left out. No match is a count of 0 and not
        // a failure, so Equals with 0 asks whether nobody wants it.
        return Compare(op, CountOrders([this](const IOrder& each) { return each.Asset() && each.Asset()->Name == order; }), count);
    }
    std::string order;
    Operator op{};
    int count = 0;
};

class AlpsFrozenGuestsCountDecision : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(op, count)); }
    bool Decide() override { return Compare(op, AlpsGuest::EnabledFrozenCount(), count); }
    Operator op{};
    int count = 0;
};

// Has no settings of its own, so the inherited Describe is enough and reads just invertResult.
class HasEnabledConsumersDecision : public DecisionComponent {
    bool Decide() override { return LuggageItemConsumer::HasEnabledConsumers(); }
};

class DecisionLevelTimeLeft : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(op, seconds)); }
    // Lesser with 30 is true once fewer than 30 seconds are left.
    bool Decide() override { return Compare(op, objectives->TimeObjective.TimeLeft(), seconds); }
    Operator op{};
    float seconds = 0;
    Lazy<ObjectivesController> objectives = Inject();
};

class DecisionUpgradeTierMatches : public DecisionComponent {
    void Describe(Fields& f) override { DecisionComponent::Describe(f), f(FIELDS(itemId, op, tier)); }
    bool Decide() override {
        // Without saved upgrades, or without an entry for the item, the answer is false even for
        // Equals with tier 0: a missing entry is not taken for the lowest tier.
        ProgressStrategy::Upgrades* saved = shop->SavedUpgrades();
        const UpgradeState* upgrade = saved ? saved->Find(itemId) : nullptr;
        return upgrade && Compare(op, int(upgrade->tier), tier);
    }
    std::string itemId;
    Operator op{};
    int tier = 0;
    Lazy<UpgradeShop> shop = Inject();
};

// Initialising this constant runs the registration at program start; the comma expression gives it
// a value. A new decision class must be added to the list, or Kinds does not know it.
const bool decisionsAreKnown =
    (Kinds<DecisionComponent>::Add<DecisionAnd, DecisionOr, DelayDecision, AutoProducerIsRunningDecision, DecisionInteractableCanStart,
                                   ItemHeapCountDecision, ItemHeapIsFullDecision, FuelCountDecision, FuelTankIsFullDecision,
                                   DecisionServantHasEmptySlot, DecisionServantIsBusy, ServantCurrentTaskDecision, ServantHasItemDecision,
                                   DecisionFireplaceEnabled, DecisionHasDeliveryItem, IsNeedItemDeliveryStation, CanConsumeCarriedItem,
                                   AlpsFrozenGuestsCountDecision, ServantTaskCountDecision, HasServantActiveOrder, OrderCountDecision,
                                   HasEnabledConsumersDecision, DecisionLevelTimeLeft, DecisionUpgradeTierMatches>(),
     true);
}

}
