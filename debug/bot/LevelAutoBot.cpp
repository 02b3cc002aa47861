/*
 * Plays a level by looking at it at short intervals and making at most one tap of his own per
 * look, besides those of the hints. TapSomething sets the priority: rooms for guests, ghosts,
 * orders, luggage, cleaning, and cooking last. Work taps a station that is ready, or else sends
 * Fetch for what it needs. No plan is kept between looks; a long chain comes about because a later
 * look finds the level one step further.
 */
#include "debug/bot/LevelAutoBot.h"
#include "engine/time/Clock.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Templates.h"
#include "level/goals/ObjectivesController.h"
#include "level/orders/MoveInOrder.h"
#include "level/people/Guest.h"
#include "level/session/HotelConfig.h"
#include "level/stations/ItemConsumer.h"
#include "level/stations/ItemHeap.h"
#include "level/stations/ReceptionDesk.h"
#include "level/stations/Suite.h"
#include <algorithm>
#include <map>

namespace velmora {

static constexpr double lookInterval = 0.1, lookAround = 1;
static constexpr float spareTime = 1;         // seconds that must be left when a guest gets what he wants
static constexpr float mustLieDown = 5;       // seconds before he leaves in which somebody is sent to where one waits
static constexpr float stopsSmiling = 0.5f;   // before he likes it less: he lies down first, and is patient again

static std::vector<Interactable*> Stations() { return Interactable::EnabledInteractables(); }   // a tap may change the list

LevelAutoBot::~LevelAutoBot() { DestroyHints(); }

void LevelAutoBot::DestroyHints() {
    if (hintsRoot) hintsRoot->Destroy();
}

void LevelAutoBot::Reset() { nextTime = Clock::Now() + lookAround; }

void LevelAutoBot::Update() {
    if (Clock::Now() < nextTime) return;
    // With a ReactionSpeed of 0.5, a tap at 10 puts the next look at 10.6; without a tap it comes
    // at 10.1.
    nextTime = Clock::Now() + lookInterval + (TapSomething() ? ReactionSpeed : 0);
}

/// A hint holds up nothing else, however often it wants to tap.
bool LevelAutoBot::TapSomething() {
    const bool hasHelped = TakeHints(ExecOrder::Highest);
    if (ChooseRoom() || BanishGhost() || ServeOrders()) return true;
    const bool hasHelpedNext = TakeHints(ExecOrder::AfterOrders);
    if (BringLuggage() || CleanRoom()) return true;
    return TakeHints(ExecOrder::AfterRooms) || hasHelped || hasHelpedNext || CookWhatIsLeft();
}

bool LevelAutoBot::TakeHints(ExecOrder when) {
    if (!hintsRoot && hotel && !hotel->botHints.empty()) hintsRoot = &Templates::Make(hotel->botHints, *hotel->node);
    bool hasTapped = false;
    // Goes through a copy, so the loop holds even if a hint changes the list; |= lets the others
    // run after one has tapped.
    for (BotHint* hint : std::vector(BotHint::EnabledHints()))
        if (hint->execOrder == when) hasTapped |= hint->Process();
    return hasTapped;
}

bool LevelAutoBot::Tap(const Ref<Node>& thing) { return thing && TapNode(scenes->Stage(), *thing); }

/// The kind of which most are left. While the level still wants coins or thanks, only the right one will do for who has patience.
static Suite* ChooseRoomFor(Guest& guest, ObjectivesController& objectives) {
    auto* order = guest.Order() ? dynamic_cast<MoveInOrder*>(&*guest.Order()) : nullptr;
    if (!order) return nullptr;
    const MoveInAsset& asset = order->MoveInAsset();
    std::map<std::string, std::vector<Suite*>> free;
    Suite* couch = nullptr;
    for (Suite* suite : Suite::GetAppropriateAvailableSuites(asset.ignoredSuiteTypes))
        if (suite->IsForWaiting()) couch = suite;
        else free[suite->type.key].push_back(suite);
    const ObjectiveType wanted = objectives.ScoreObjective.Type();
    const bool areSmilesWanted = wanted == ObjectiveType::Likes || wanted == ObjectiveType::Smile;
    // With no free room the couch comes in when under 5 seconds remain. While smiles are wanted it
    // is also used with rooms free, when the next stage is less than 0.5 seconds off.
    const bool mustWait =
        free.empty() ? order->GetRemainingTime() < mustLieDown : areSmilesWanted && order->TimeBeforeNextStage() < stopsSmiling;
    if (couch && !guest.Suite() && mustWait) return couch;
    if (free.empty()) return nullptr;
    if (order->Speed() != Order_Speed::SLOW && !asset.correctSuiteType.IsEmpty()) {
        if (auto right = free.find(asset.correctSuiteType.key); right != free.end()) return right->second.front();
        const bool isRightOneWanted = wanted == ObjectiveType::Gold || wanted == ObjectiveType::MatchKey;
        // Waiting makes sense if a room of the right kind exists but is taken. Without one in the
        // level, or once the score goal is met, the guest gets whatever is free.
        const bool isThere = std::ranges::count(Suite::EnabledSuites(), asset.correctSuiteType, &Suite::type) > 0;
        if (isThere && isRightOneWanted && !objectives.ScoreObjective.IsComplete()) return nullptr;
    }
    // With three free rooms of one kind and one of another, he gives away one of the three, and
    // the single one stays free.
    const auto most = std::ranges::max_element(free, {}, [](const auto& kind) { return kind.second.size(); });
    return most == free.end() ? nullptr : most->second.front();
}

bool LevelAutoBot::ChooseRoom() {
    for (Interactable* station : Stations()) {
        auto* desk = dynamic_cast<ReceptionDesk*>(station);
        const Ref<Guest> guest = desk && desk->IsOperating && !desk->CurrentGuestMoveOut() ? desk->AvailableGuest() : nullptr;
        Suite* room = guest ? ChooseRoomFor(*guest, *objectives) : nullptr;
        if (room && room->selector && room->selector->IsActive() && room->selector->IsSelectable() && Tap(room->selector->node))
            return true;
    }
    return false;
}

bool LevelAutoBot::BanishGhost() {
    const std::vector<Interactable*> stations = Stations();
    return std::ranges::any_of(stations,
                               [this](Interactable* station) { return station->servantRole == ServantRole::Drone && Work(*station); });
}

bool LevelAutoBot::ServeOrders() {
    std::vector<Ref<IOrder>> orders;
    for (Guest* guest : Guest::EnabledGuests())
        if (guest->Order() && guest->Order()->State() == Order_State::SERVABLE) orders.push_back(guest->Order());
    std::ranges::sort(orders, {}, [](const Ref<IOrder>& order) { return order->GetRemainingTime(); });
    for (const Ref<IOrder>& order : orders) {
        const Ref<Interactable> station = order ? order->Interactable() : nullptr;
        if (!station) continue;
        auto* timed = dynamic_cast<TimedInteractable*>(&*station);
        // An operation of 3 seconds needs 4 left. An order with 3.5 is passed over, unless it
        // doesn't expire, so no time goes into what can't be finished.
        const float needed = (timed ? timed->OperationTime() : 0) + spareTime;
        if (order->GetRemainingTime() < needed && !order->Config().neverExpires) continue;
        auto* desk = dynamic_cast<ReceptionDesk*>(&*station);
        // Unless a guest is moving out, the desk is skipped as long as ChooseRoomFor finds no
        // place for the one who waits, so other orders get the servant.
        if (desk && !desk->CurrentGuestMoveOut() && !(desk->AvailableGuest() && ChooseRoomFor(*desk->AvailableGuest(), *objectives)))
            continue;
        if (Work(*station)) return true;
    }
    return false;
}

bool LevelAutoBot::BringLuggage() {
    return LuggageItemConsumer::HasEnabledConsumers() && Work(*LuggageItemConsumer::EnabledLuggageConsumers().front());
}

/// One of the kind of which the fewest are clean.
bool LevelAutoBot::CleanRoom() {
    std::map<std::string, int> clean;
    std::vector<Suite*> dirty;
    for (Suite* suite : Suite::EnabledSuites())
        if (!suite->Owner()) suite->IsClean() ? void(++clean[suite->type.key]) : dirty.push_back(suite);
    // Rooms with an owner are left out of both lists. With two clean rooms of one kind and none of
    // another, the dirty one of the other kind goes first; a kind without clean rooms counts as 0.
    std::ranges::sort(dirty, {}, [&](Suite* suite) { return clean[suite->type.key]; });
    return std::ranges::any_of(dirty, [this](Suite* suite) { return Work(*suite->CleanStation()); });
}

bool LevelAutoBot::Work(Interactable& station) {
    const Ref<Servant> servant = Servant::GetServant(station.servantRole);
    if (!servant || servant->IsBusy()) return false;
    if (station.CanStart(&*servant, nullptr).IsReadyToStart) return Tap(station.node);
    // The station itself counts as asked, so the search can't come back to it as a source. The
    // list is shared by all attempts below, which means a source that failed once isn't asked
    // again.
    std::vector<Interactable*> asked{&station};
    if (auto* receiver = dynamic_cast<ItemConsumerVariant*>(&station))
        return std::ranges::any_of(receiver->Variants(), [&](const ItemType& wanted) { return Fetch(wanted, *servant, asked); });
    auto* consumer = dynamic_cast<IItemConsumer*>(&station);
    if (!consumer) return false;
    for (Interactable* other : Stations())
        if (auto* source = dynamic_cast<IItemSource*>(other); source && consumer->CanConsume(source->ItemType()))
            if (Fetch(source->ItemType(), *servant, asked)) return true;
    return false;
}

/// From whoever gives it, or first what that one needs for it.
bool LevelAutoBot::Fetch(const ItemType& wanted, Servant& servant, std::vector<Interactable*>& asked) {
    if (servant.HasItem(wanted)) return false;
    for (Interactable* station : Stations()) {
        auto* source = dynamic_cast<IItemSource*>(station);
        if (!source || !source->CanProduce(wanted) || std::ranges::count(asked, station)) continue;
        // Marked before the recursion, or two stations that need each other's goods would send it
        // round without end. If A needs an item from B, this look taps B; a later one finds A
        // ready and taps it.
        asked.push_back(station);
        if (station->servantRole == servant.role && station->CanStart(&servant, nullptr).IsReadyToStart) return Tap(station->node);
        for (const ItemType& ingredient : source->Ingredients(wanted))
            if (Fetch(ingredient, servant, asked)) return true;
    }
    // Only when no hand is free is something thrown away, which makes room for a fetch in a later
    // look.
    return !servant.HasFreeHands() && FreeAHand(servant);
}

/// What he carries is thrown away when nobody wants it and the level lets him. A kitchen wants it only when nothing else is missing.
bool LevelAutoBot::FreeAHand(Servant& servant) {
    if (objectives->NoTrash.IsActive()) return false;
    for (Interactable* station : Stations()) {
        auto* consumer = dynamic_cast<IItemConsumer*>(station);
        // A kitchen here is what both gives and takes items; unless it could start now it has no
        // say in what is kept.
        const bool isKitchen = dynamic_cast<IItemSource*>(station);
        if (!consumer || (isKitchen && !station->CanStart(&servant, nullptr).IsReadyToStart)) continue;
        for (const ItemType& carried : servant.CarriedItemTypes())
            if (consumer->CanConsume(carried)) return false;
    }
    // One hand per look: the left is tried if the right can't be tapped.
    return TapByName(scenes->Stage(), "rightButton") || TapByName(scenes->Stage(), "leftButton");
}

/// Both hands are full of what only a kitchen takes, and nothing else can be done.
bool LevelAutoBot::CookWhatIsLeft() {
    return std::ranges::any_of(Stations(), [this](Interactable* station) {
        const Ref<Servant> servant = Servant::GetServant(station->servantRole);
        return dynamic_cast<IItemSource*>(station) && dynamic_cast<IItemConsumer*>(station) && servant && !servant->IsBusy() &&
               !servant->HasFreeHands() && station->CanStart(&*servant, nullptr).IsReadyToStart && Tap(station->node);
    });
}

}
