/*
 * Runs a guest's visit: his room, his order, his luggage and the events that count him as arrived
 * and served. His behaviour trees are told of the suite and of finished luggage, and the end of
 * the logic tree evicts him. OnCreate notes how he was set up, and RevertToInitialState, which
 * runs on disabling, goes back to that for the next visit. Luggage goes in order from
 * RequestLuggage over SpawnLuggage to OnLuggageDone.
 */
#include "level/people/Guest.h"
#include "core/EventManager.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/LevelEvents.h"
#include "core/utils/ObjectPool.h"
#include "engine/animator/Animator.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/value/Operations.h"
#include "level/orders/MoveInOrder.h"
#include "level/people/PersonWalker.h"
#include "level/stations/GuestQueue.h"
#include "level/stations/ItemConsumer.h"
#include "level/stations/ItemHeap.h"
#include "level/stations/Suite.h"
#include "ui/lobby/ILevelSession.h"

namespace velmora {

static const bool guestIsKnown =
    (ComponentTypes::Add<Guest>(),
     Operations::Add<&Guest::Arrive, &Guest::Evict, &Guest::ForceMoveIn, &Guest::ForceVacate, &Guest::LeaveOutOfSuite,
                     &Guest::DecayOrderToRed, &Guest::RequestLuggage, &Guest::SpawnLuggage, &Guest::LuggageGhostFlashing,
                     &Guest::SetItemReceiver, &Guest::DecayOrder, &Guest::RenewOrder, &Guest::UpdateOrderPatience, &Guest::SetOrderTimes,
                     &Guest::OrderBubble, &Guest::Suite, &Guest::DisableLuggage>(),
     true);

void Guest::Describe(Fields& f) {
    Character::Describe(f);
    f(FIELDS(ignoresGuestCounter, itemGiver, itemSlot));
}

void Guest::OnCreate() {
    Character::OnCreate();
    // What the data gave him is noted before a visit can change it, for RevertToInitialState to
    // restore. Without a logic tree no listeners are set up here, so Evict has to be called by
    // others.
    countsUsually = !ignoresGuestCounter;
    if (RoutineBehavior) usualRoutine = RoutineBehavior->ExternalBehavior();
    if (!LogicBehavior) return;
    usualLogic = LogicBehavior->ExternalBehavior();
    Listen<&Guest::OnLogicStarted>(LogicBehavior->OnTreeStarted);
    Listen<&Guest::Evict>(LogicBehavior->OnTreeEnded);
}

void Guest::OnEnable() { Enlisted<Guest>::Join(*this); }

void Guest::OnDisable() {
    Enlisted<Guest>::Leave(*this);
    RevertToInitialState();
}

void Guest::Evict() {
    // The flag is set before the counter is asked, so a guest who is not counted is marked as
    // well, and later calls fire nothing.
    if (std::exchange(isEvicted, true) || ignoresGuestCounter) return;
    EventManager::Fire(Objective_GuestServed{});
}

void Guest::Arrive() {
    // A call while the level is not playing leaves hasArrived alone, so a later one can still
    // count him.
    if (hasArrived || !level || !level->IsPlaying()) return;
    hasArrived = true;
    EventManager::Fire(Objective_GuestArrived{});
}

void Guest::SetOrder(Owned<IOrder> newOrder) { order = std::move(newOrder); }

void Guest::DecayOrder(Order_Speed stage) {
    if (order) order->Decay(stage);
}

void Guest::SetOrderState(Order_State state) {
    if (order) order->SetState(state);
}

void Guest::RenewOrder() {
    if (order) order->Renew();
}

void Guest::UpdateOrderPatience() {
    if (order) order->OnPatienceChanged();
}

void Guest::SetOrderTimes(float fast, float medium, float slow) {
    if (!order) return;
    const OrderTimeConfig& first = order->InitialTimeConfig();
    // The modifier takes differences: with 10 as the initial fast time, asking for 12 adds 2. They
    // are measured from the initial times, not from ones modified before.
    order->TimeConfigModifier().AddModification(Format("{0}", fast - first.fast), Format("{0}", medium - first.medium),
                                                Format("{0}", slow - first.slow));
}

Ref<Node> Guest::OrderBubble() const {
    const Ref<IGuestBubble> bubble = order ? order->Bubble() : Ref<IGuestBubble>();
    const auto* shown = bubble ? dynamic_cast<const Component*>(&*bubble) : nullptr;
    return shown ? shown->node : Ref<Node>();
}

void Guest::SetSuite(Ref<velmora::Suite> newSuite) {
    // He gives up just what still belongs together: the receiver if it is the room's, the
    // ownership if nobody has taken it over. Setting the same room again skips this.
    if (suite && suite != newSuite) {
        if (itemReceiver == suite->itemReceiver) itemReceiver = {};
        if (suite->Owner() == Ref<Guest>(this)) suite->SetOwner({});
    }
    suite = newSuite;
    SuiteTypeBeforeReset = suite ? std::optional(suite->type) : std::nullopt;
    if (suite) suite->SetOwner(this);
    // A receiver of his own goes before the room's.
    if (suite && !itemReceiver) itemReceiver = suite->itemReceiver;
    if (LogicBehavior) LogicBehavior->Set("suite", suite ? suite->node : Ref<Node>());
}

void Guest::ForceMoveIn(Ref<Node> suiteNode) { SetSuite(suiteNode ? suiteNode->Get<velmora::Suite>() : nullptr); }

void Guest::ForceVacate() {
    ReleaseSuite(true);
    // ReleaseSuite has just noted the room's type; someone forced out does not keep it.
    SuiteTypeBeforeReset = {};
}

void Guest::ReleaseSuite(bool makeDirty) {
    if (!suite) return;
    // Must come before SetSuite, which clears the owner that is asked for here. The type is copied
    // for the same reason: SetSuite({}) forgets it, and it is put back afterwards.
    if (makeDirty && suite->Owner() == Ref<Guest>(this)) suite->MakeDirty();
    const SuiteType type = suite->type;
    SetSuite({});
    SuiteTypeBeforeReset = type;
}

bool Guest::CanMoveIn(velmora::Suite& into) {
    auto* moveIn = order ? dynamic_cast<MoveInOrder*>(&*order) : nullptr;
    return moveIn && moveIn->CanMoveIn(into);
}

bool Guest::TryMoveIn(velmora::Suite& into) {
    auto* moveIn = order ? dynamic_cast<MoveInOrder*>(&*order) : nullptr;
    return moveIn && moveIn->TryMoveIn(into);
}

std::optional<SuiteType> Guest::GetDesiredSuiteType() const {
    const Ref<OrderAsset> wanted = order ? order->Asset() : Ref<OrderAsset>();
    const auto* room = wanted ? dynamic_cast<const MoveInAsset*>(&*wanted) : nullptr;
    return room ? std::optional(room->correctSuiteType) : std::nullopt;
}

bool Guest::RequestLuggage() {
    const Ref<Node> place = suite ? suite->node->FindNode("luggage") : Ref<Node>();
    luggagePlace = place ? place->Get<LuggageItemConsumer>() : Ref<LuggageItemConsumer>();
    const std::string ghost = luggage.Ghost();
    // No suite, no luggage place with a consumer, or luggage without a ghost ends it here, before
    // anything is made.
    if (!luggagePlace || ghost.empty()) return false;
    const Ref<Node> spot = place->FindNode("pos");
    luggageGhost = &Templates::Make(ghost, spot ? *spot : *place);
    luggageGhost->box.sprite = luggage.Icon();
    luggageGhost->SetActive(false);
    luggagePlace->itemType = luggage;
    luggagePlace->SetActive(true);
    luggagePlace->SetHint();
    // The consumer may outlast the guest, so the callback holds a Ref and asks it first.
    luggagePlace->onDone = [guest = Ref<Guest>(this)] {
        if (guest) guest->OnLuggageDone();
    };
    if (luggageStand) luggageStand->AddLuggageType(luggage);
    return true;
}

void Guest::SpawnLuggage(Ref<Node> place) {
    // Needs the ghost from RequestLuggage, which stays hidden until now.
    if (!luggageGhost || !place) return;
    luggageGhost->SetActive(true);
    luggageLifetimeStart = Clock::LocalNow();
    if (Node* piece = luggage.Instantiate(*place)) {
        piece->Add<PooledObject>();   // of no pool: it is gone once it was used
        if (Ref<ItemKeeper> keeper = place->Get<ItemKeeper>()) keeper->Store(*piece);
    }
    EventManager::Fire(Game_LuggageSpawned{luggageStand ? luggageStand->FilledSlotsCount() : 0});
}

void Guest::LuggageGhostFlashing() {
    if (Ref<velmora::Animator> ghost = luggageGhost ? luggageGhost->Find<velmora::Animator>() : nullptr) ghost->SetTrigger("Flash");
}

void Guest::DisableLuggage() {
    if (Ref<Node> place = suite ? suite->node->FindNode("luggage") : Ref<Node>()) place->SetActive(false);
}

void Guest::OnLuggageDone() {
    auto show = [ghost = luggageGhost](const char* trigger) {
        if (Ref<velmora::Animator> shown = ghost ? ghost->Find<velmora::Animator>() : nullptr) shown->SetTrigger(trigger);
    };
    Sequence leave;
    // Transform at once, Disappear after 1.5 seconds, and the ghost is removed after 2.5. The
    // event and the analytics below do not wait for that.
    leave.Call([show] { show("Transform"); }).Interval(1.5f).Call([show] { show("Disappear"); }).Interval(1);
    leave.Scaled().For(this).OnComplete([this] { RemoveLuggageGhost(); });
    luggageSequence.Replace(leave);

    if (RoutineBehavior) {
        RoutineBehavior->Send("luggage-done");
        RoutineBehavior->Set("luggageDone", true);
    }
    EventManager::Fire(Game_LuggageDone{this});
    analytics->SendEvent("luggage_time", {{"lifetime", (Clock::LocalNow() - luggageLifetimeStart).TotalSeconds()},
                                          {"count_close", luggageStand ? luggageStand->FilledSlotsCount() : 0}});
}

void Guest::RemoveLuggageGhost() {
    // The sequence goes first, since its steps still use the ghost. Calling this without luggage
    // is fine, as both references are checked.
    luggageSequence.Kill();
    if (luggageGhost) luggageGhost->Destroy();
    if (luggagePlace) luggagePlace->SetActive(false);
    luggageGhost = {};
    luggagePlace = {};
}

/// Whatever his visit has changed, so that the next one finds him as new.
void Guest::RevertToInitialState() {
    RemoveLuggageGhost();
    ReleaseSuite(false);
    // ReleaseSuite leaves the type of the room behind, so this has to follow it.
    SuiteTypeBeforeReset = {};
    order = nullptr;
    isSmiling = true;
    if (Ref<velmora::Animator> face = Animator()) face->SetBool("SuppressEmote", false);
    IgnoreRocket = hasArrived = false;
    ignoresGuestCounter = !countsUsually;
    WaveNumber = -1;
    luggage = {};
    itemReceiver = {};
    if (Ref<PersonWalker> walker = Walker()) walker->ResetMovementState();
    if (LogicBehavior) LogicBehavior->SetExternalBehavior(usualLogic);
    if (RoutineBehavior) RoutineBehavior->SetExternalBehavior(usualRoutine);
    if (itemGiver) itemGiver->SetActive(false);
}

void Guest::StayAway() {
    RevertToInitialState();
    ReturnToPool(*node, true);
}

void Guest::PrepareForImmediateDeparture() {
    ReleaseFromAllQueues();
    // The vehicles are variables of the routine tree, so they go back to the pool before that tree
    // is stopped.
    for (const char* vehicle : {"taxiCar", "taxiObject", "car"}) RemoveTransport(vehicle);
    ReturnParentTransportToPool();
    RemoveLuggageGhost();
    ReleaseSuite(false);
    if (order && order->State() == Order_State::SERVABLE) order->Cancel();
    // Comes before the trees are stopped: should that raise OnTreeEnded, its Evict finds him
    // marked already.
    Evict();
    if (LogicBehavior) LogicBehavior->Stop();
    if (RoutineBehavior) RoutineBehavior->Stop();
    if (Ref<PersonWalker> walker = Walker()) walker->ResetMovementState();
}

void Guest::ReleaseFromAllQueues() {
    // The loops go over copies, so that a queue may leave the list of active ones while it is
    // being gone through.
    for (CharacterQueue* queue : std::vector(CharacterQueue::AllActive()))
        if (queue->Contains(node)) queue->Release(node);
    for (GuestQueue* queue : std::vector(GuestQueue::AllActive()))
        if (queue->Contains(node) || queue->Awaits(node)) queue->Release(node);
    for (ElevatorPreparedQueue* queue : std::vector(ElevatorPreparedQueue::AllActive())) queue->ReleaseGuest(node);
}

void Guest::RemoveTransport(const std::string& variableName) {
    if (!RoutineBehavior || !RoutineBehavior->Has(variableName)) return;
    auto& vehicle = RoutineBehavior->Value<Ref<Node>>(variableName);
    if (vehicle) ReturnToPool(*vehicle, true);
    // The reference is to the tree's own variable, so clearing it keeps the tree from reaching a
    // vehicle that is back in the pool.
    vehicle = {};
}

Ref<Node> Guest::Vehicle() const {
    // The search starts at his parent, because he may have a walker himself. A walker above him is
    // the vehicle he rides in.
    const Ref<PersonWalker> driver = node->Parent() ? node->Parent()->FindAbove<PersonWalker>() : nullptr;
    return driver && driver->node->Parent() ? driver->node : Ref<Node>();
}

/// It comes from a pool of its own.
void Guest::ReturnParentTransportToPool() {
    const Ref<Node> vehicle = Vehicle();
    if (!vehicle) return;
    // He has to be off the vehicle first, or he would go into the pool with it.
    node->SetParent(*vehicle->Parent());
    ReturnToPool(*vehicle, true);
}

static bool IsInOneOf(const Ref<Animator>& animator, std::initializer_list<const char*> states) {
    return animator && std::ranges::any_of(states, [&](const char* state) { return animator->IsIn(state); });
}

bool Guest::IsSittingOrWillSit() {
    // The SitDown flag also covers the time before either state has begun.
    return IsInOneOf(Animator(), {"Sit Idle", "Sit Down"}) || (Animator() && Animator()->GetBool("SitDown"));
}

}
