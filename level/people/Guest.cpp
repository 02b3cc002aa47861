#include "level/people/Guest.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/ComponentTypes.h"
#include "level/stations/Suite.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<Guest>(), true);

void Guest::Describe(Fields& f) {
    Character::Describe(f);
    f(FIELDS(ignoresGuestCounter, itemSlot));
}

void Guest::OnCreate() { Character::OnCreate(); }

void Guest::OnEnable() {
    Character::OnEnable();
    Enlisted<Guest>::Join(*this);
}

void Guest::OnDisable() { Enlisted<Guest>::Leave(*this); }
void Guest::OnDestroy() {}

void Guest::Reset() {
    if (order && order->State() == Order_State::SERVABLE) order->Cancel();
}

void Guest::SetOrder(Owned<IOrder> newOrder) { order = std::move(newOrder); }

void Guest::SetSuite(Ref<velmora::Suite> newSuite) {
    if (suite && suite != newSuite) {
        if (itemReceiver == suite->itemReceiver) itemReceiver = {};
        if (suite->Owner() == Ref<Guest>(this)) suite->SetOwner({});
    }
    suite = newSuite;
    SuiteTypeBeforeReset = suite ? std::optional(suite->type) : std::nullopt;
    if (suite) suite->SetOwner(this);
    if (suite && !itemReceiver) itemReceiver = suite->itemReceiver;
    if (LogicBehavior) LogicBehavior->SetIfPresent("suite", suite ? suite->node : Ref<Node>());
}

void Guest::DecayOrder(Order_Speed stage) {
    if (order) order->Decay(stage);
}

void Guest::SetOrderState(Order_State state) {
    if (order) order->SetState(state);
}

}
