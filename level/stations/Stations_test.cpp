/*
 * Plays through the stations with one bellboy whose two hands set the limits: queued taps, fuel,
 * heaps that fill themselves, wishes of guests, recipes, luggage, rooms and stations in sequence.
 * The tests build a station from JSON, let Serve run a visit or call StartBy and EndBy themselves,
 * then compare the status, what he carries and the hints. A step often starts from what the one
 * before it left in his hands or in the tank, so their order matters.
 */
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/TutorialEvents.h"
#include "engine/ui/Text.h"
#include "level/help/Hint.h"
#include "level/orders/OrderItem.h"
#include "level/stations/AutoProducer.h"
#include "level/stations/ExchangeStation.h"
#include "level/stations/FuelTank.h"
#include "level/stations/GuestQueue.h"
#include "level/stations/ItemConsumer.h"
#include "level/stations/Suite.h"
#include "level/stations/TaskQueue.h"
#include "level/stations/TestStations.h"
#include "tests/EventRecorder.h"

namespace velmora {

namespace {

struct Stations : TestStations {
    Servant& bellboy = AddServant("Bellboy");
    // The order of these calls is the order in which Carried lists the things.
    void Give(const char* type) { bellboy.PickUpItem(*ItemType(type).Instantiate(scenes.Kept())); }
};

// Text for a producer that works one second on one thing, to go among the components of a node.
std::string Producer(const char* item) {
    return R"("ManualProducer": {"servantRole": "Bellboy", "result": ")" + std::string(item) + R"(", "operationTime": {"value": 1}})";
}

}

TEST_F(Stations, AreServedInTheOrderOfTheTaps) {
    // Only shakes and hints are recorded, hints with their name. Take empties the record, so the
    // shake does not turn up in the second comparison.
    EventRecorder events;
    events.Only<Game_TaskQueueShake, Game_HintShown>();
    events.Show<&Game_HintShown::hintName>();
    Node& above = Make(R"({"template": "widgets/HintController"})");
    auto& queue = Add<TaskQueue>(R"("TaskQueue": {"servantRole": "Bellboy"})");
    Interactable &juice = Add<ManualProducer>(Producer("juice")), &soap = Add<ManualProducer>(Producer("soap"));
    for (Interactable* each : {&juice, &soap}) each->node->position = {600, 0};   // a second to walk

    // A tap outside play is dropped, not kept for later: the queue is still empty once play goes
    // on.
    level.isPlaying = false;
    juice.Invoke();
    level.isPlaying = true;
    EXPECT_TRUE(queue.IsEmpty());

    juice.Invoke();
    Run(0.2);
    EXPECT_EQ(queue.ActiveTask(), Ref<Interactable>(&juice));
    // Juice is under way and two soaps wait, which makes three. The third soap finds no room.
    for (int taps = 0; taps < 3; ++taps) soap.Invoke();
    EXPECT_EQ(queue.QueuedTaskCount(), 2);
    EXPECT_EQ(events.Take(), "Game_TaskQueueShake") << "the third is one too many";
    // Juice has place 1, and the soap station shows both of its places in one marker.
    std::string numbers;
    for (const Ref<Text>& marker : above.FindAll<Text>(false)) numbers += marker->GetText() + " ";
    EXPECT_EQ(numbers, "1 2+3 ");
    // That makes 1.4 seconds in all: one for the walk, so he is about 0.4 into the second of work.
    // From then on juice takes up no place, and a third task fits in again.
    Run(1.2);
    EXPECT_TRUE(juice.IsOperating);
    juice.Invoke();
    EXPECT_EQ(queue.QueuedTaskCount(), 3) << "what he works on no longer waits";
    // Soap, soap and juice are waiting. The first soap fills his second hand, and the other two
    // each end in a hint.
    Run(10);
    EXPECT_EQ(Carried(bellboy), "juice soap");
    EXPECT_EQ(events.Take(), "Game_HintShown(no-hands), Game_HintShown(no-hands)");
    EXPECT_FALSE(bellboy.IsBusy() || juice.isQueued || soap.IsOperating);
}

TEST_F(Stations, ThatVanishAreForgotten) {
    auto& queue = Add<TaskQueue>(R"("TaskQueue": {"servantRole": "Bellboy"})");
    Interactable &gone = Add<ManualProducer>(Producer("juice")), &next = Add<ManualProducer>(Producer("soap"));
    for (Interactable* each : {&gone, &next}) each->node->position = {600, 0};
    gone.Invoke();
    Run(0.2);
    // The first tap has become the active task, so this one waits, with soap behind it. Switching
    // the station off removes the waiting juice alone, and two become one.
    gone.Invoke();
    next.Invoke();
    gone.node->SetActive(false);
    EXPECT_EQ(queue.QueuedTaskCount(), 1);
    EXPECT_TRUE(queue.ActiveTask()) << "he still goes there, and fails";
    // The failed walk does not hold up the rest: soap is still made.
    Run(6);
    EXPECT_EQ(Carried(bellboy), "soap");
    EXPECT_FALSE(scenes.Kept().FindNode("taskDummy"));
}

TEST_F(Stations, BurnFuelOnlyForWhatIsDone) {
    // Tank, hint and stove share a node, so "#it" is the stove's own tank.
    auto& tank = Add<FuelTank>(R"("FuelTank": {"defaultValue": 0.5}, "Hint": {"hint": "gas"}, )"
                               R"("TimedInteractable": {"servantRole": "Bellboy", "fuelSource": {"source": "#it", "amount": 1}})");
    auto& stove = *tank.node->Get<TimedInteractable>();
    // Fuel is taken at the start: 0.5 - 1 = -0.5. Once the cancelled run has ended, the 1 is back.
    stove.StartBy(bellboy);
    EXPECT_EQ(tank.Value(), -0.5f);
    stove.Cancel();
    EXPECT_EQ(stove.UpdateBy(bellboy), TaskStatus::Failure);
    stove.EndBy(bellboy, TaskStatus::Failure);
    EXPECT_EQ(tank.Value(), 0.5f);
    EXPECT_EQ(Serve(stove, bellboy, 0.5), TaskStatus::Running);
    EXPECT_EQ(tank.Value(), 0.5f) << "he was called away";
    EXPECT_EQ(Serve(stove, bellboy), TaskStatus::Success);
    EXPECT_EQ(tank.Value(), -0.5f);
    // A tank at 0.5 was enough to start work that costs 1. At -0.5 the start is refused, and the
    // hint of the tank is shown.
    EXPECT_EQ(Serve(stove, bellboy), TaskStatus::Failure);
    EXPECT_EQ(Hints(), "gas");
}

TEST_F(Stations, FillTheirHeapsByThemselves) {
    auto& heap = Add<ItemHeap>(R"("ItemHeap": {"servantRole": "Bellboy", "itemType": "juice", "slotsConf": {"value": 3}, "provider": "#it"},
        "AutoProducer": {"targetHeap": "#it", "productionTime": {"value": 2}})");
    auto& machine = *heap.node->Get<AutoProducer>();
    // The first is ready after 2 seconds, and the next would be due at 4.
    Run(3);
    EXPECT_EQ(heap.Count(), 1);
    // The reset empties the heap and stops the machine, which stands still until Level_Started.
    EventManager::Fire(Level_Reset{});
    EXPECT_TRUE(heap.Count() == 0 && !machine.IsRunning());
    EXPECT_EQ(Serve(heap, bellboy), TaskStatus::Failure);
    EXPECT_EQ(Hints(), "juice") << "who fills it is pointed at";
    EventManager::Fire(Level_Started{});
    // Three times 2 seconds make 6, and the heap has three places. The machine stops when it is
    // full, and the first thing taken out sets it going again.
    Run(6.2);
    EXPECT_TRUE(heap.Count() == 3 && !machine.IsRunning());
    EXPECT_EQ(Serve(heap, bellboy), TaskStatus::Success);
    EXPECT_TRUE(machine.IsRunning());
    EXPECT_EQ(Serve(heap, bellboy), TaskStatus::Success);
    // One juice is left, but two things fill both hands, so the hint is about hands and not about
    // juice.
    EXPECT_EQ(Serve(heap, bellboy), TaskStatus::Failure);
    EXPECT_EQ(Hints(), "no-hands");
    // In 3 seconds another juice would be ready, so an unchanged count shows that a disabled
    // machine makes none.
    machine.SetEnabled(false);
    Run(3);
    EXPECT_EQ(heap.Count(), 1);
}

TEST_F(Stations, MakeNoMoreThanTheirFuelOrTheirOrderAllows) {
    auto make = [this](const std::string& producer) -> ItemHeap& {
        // There are nine places, so it is not a full heap that ends the production.
        return Add<ItemHeap>(R"("ItemHeap": {"itemType": "juice", "slotsConf": {"value": 9}}, "FuelTank": {"defaultValue": 1.5}, )" +
                             producer);
    };
    auto& fuelled = make(R"("FueledAutoProducer": {"targetHeap": "#it", "fuelSources": [{"source": "#it", "amount": 1}]})");
    auto& limited = make(R"("LimitedAutoProducer": {"targetHeap": "#it", "produceCount": 2})");
    Run(5);
    // The tank goes from 1.5 to 0.5 and then to -0.5. The second juice is still made on less than
    // a whole unit, the third is not.
    EXPECT_EQ(fuelled.Count(), 2);
    EXPECT_EQ(fuelled.node->Get<FuelTank>()->Value(), -0.5f);
    // This one has a tank as well but names no fuel source, so its produceCount is what stops it.
    EXPECT_EQ(limited.Count(), 2);
}

TEST_F(Stations, TakeWhatAGuestWantsOutOfTheHandsThatBringIt) {
    struct Case {
        bool takesAll;
        std::vector<ItemType> wanted;
        const char *taken, *left;
    };
    // He brings soap in the first hand and juice in the second. Without takesAll one thing is
    // taken, and the hands decide which: soap, although juice is named first. With it, all that is
    // wanted goes, in the order of the hands.
    const Case cases[] = {
        {false, {{"juice"}, {"soap"}}, "soap ", "juice"},
        {true, {{"juice"}, {"soap"}}, "soap juice ", ""},
        {true, {{"juice"}}, "juice ", "soap"},
        {true, {{"towel"}}, "", "soap juice"},
    };
    auto& guest = Add<ItemConsumerVariant>(R"("ItemConsumerVariant": {"operationTime": {"value": 0}})");
    std::string taken;
    struct Listener : Object {
        explicit Listener(std::string& taken) : taken(taken) {}
        // Notes the type and disposes of the thing, which the consumer has only passed on.
        void Take(ItemType type, Ref<Node> thing) {
            taken += type.key + " ";
            thing->Destroy();
        }
        std::string& taken;
    };
    struct Ear : Listener {
        Ear(std::string& taken, ItemConsumerVariant& guest) : Listener(taken) { Listen<&Listener::Take>(guest.onDone); }
    } ear(taken, guest);
    for (const Case& one : cases) {
        while (bellboy.ItemsCarriedCount()) bellboy.DropItem(0, true);
        Give("soap"), Give("juice");
        taken = "";
        guest.Prepare(one.takesAll, ServantRole::Bellboy, one.wanted, {});
        Serve(guest, bellboy);
        EXPECT_EQ(taken, one.taken);
        EXPECT_EQ(Carried(bellboy), one.left);
    }
    // The last case left soap and juice. Dropping the first and picking up a new soap turns the
    // order round to juice, soap.
    bellboy.DropItem(0, true);
    Give("soap");
    taken = "";
    guest.Prepare(true, ServantRole::Bellboy, {{"soap"}, {"soap"}}, {});
    guest.StartBy(bellboy);
    // The guest goes between start and end. Even a success then hands nothing over, though he
    // wanted soap and it was there.
    guest.node->SetActive(false);
    guest.EndBy(bellboy, TaskStatus::Success);
    EXPECT_EQ(Carried(bellboy), "juice soap") << "the guest has gone";
    EXPECT_EQ(taken, "");
}

TEST_F(Stations, PointAtNothingThatAnOrderCallsPlain) {
    OrderItemAsset order;
    order.itemTypes = {{"juice"}, {"coffee"}};
    // Juice is wanted like coffee, but nobody has to be shown where it stands.
    order.ignoredItemHints = {{"juice"}};
    // Both places have a hint, so if juice is no target, that comes from the order and not from
    // the scene.
    for (const char* place : {"juice", "coffee"}) Hint::AddTo(scenes.Kept().AddChild(), place);
    auto& guest = Add<ItemConsumerVariant>(R"("ItemConsumerVariant": {"operationTime": {"value": 0}})");
    guest.Prepare(false, ServantRole::Bellboy, order.itemTypes, &order);
    // His hands are empty, so CanStart refuses and leaves its hint in the buffer it was given.
    EXPECT_FALSE(guest.CanStart(&bellboy, &Interactable::HintBuffer).IsReadyToStart);
    EXPECT_EQ(Interactable::HintBuffer.at(0).Targets, std::vector{Hint::Find("coffee")});
}

TEST_F(Stations, CookOutOfWhatIsBrought) {
    // Two juices fit both juice recipes. The one that uses both is listed first and wins, so
    // coffee comes out and not a towel.
    auto& kitchen = Add<MultiVariantExchangeStation>(R"("MultiVariantExchangeStation": {"servantRole": "Bellboy", "recipes": [
        {"ingredients": ["juice", "juice"], "results": ["coffee"]}, {"ingredients": ["juice"], "results": ["towel"]},
        {"ingredients": ["soap"], "results": ["soap", "sandwich"]}]})");
    struct Case {
        std::vector<const char*> brought;
        const char* result;
    };
    // Soap turns into two things, which takes both hands. With a towel in the other hand that
    // would make three, so nothing changes. With juice in the other, the juice becomes a towel and
    // the soap stays.
    const Case cases[] = {{{"juice"}, "towel"},
                          {{"juice", "juice"}, "coffee"},
                          {{"soap"}, "soap sandwich"},
                          {{"soap", "towel"}, "soap towel"},
                          {{"soap", "juice"}, "soap towel"},
                          {{}, ""}};
    for (const Case& one : cases) {
        while (bellboy.ItemsCarriedCount()) bellboy.DropItem(0, true);
        for (const char* each : one.brought) Give(each);
        Serve(kitchen, bellboy);
        EXPECT_EQ(Carried(bellboy), one.result);
    }
    // A single recipe that needs three things. He brings soap, so the hints name the two that are
    // missing.
    auto& bar = Add<ExchangeStation>(
        R"("ExchangeStation": {"servantRole": "Bellboy", "ingredients": ["juice", "soap", "towel"], "result": "coffee"})");
    Give("soap");
    EXPECT_EQ(Serve(bar, bellboy), TaskStatus::Failure);
    EXPECT_EQ(Hints(), "juice towel");
}

TEST_F(Stations, KeepLuggageUntilItsOwnerWantsIt) {
    auto& stand = Add<LuggageStandKeeper>(R"("LuggageStandKeeper": {"servantRole": "Bellboy", "itemSlots": ["#a", "#b"]})",
                                          R"({"name": "a"}, {"name": "b"})");
    auto& place = Add<LuggageItemConsumer>(R"("LuggageItemConsumer": {"servantRole": "Bellboy", "operationTime": {"value": 0}})");
    // Three pieces go to two places, so one place has to hold two, and that is "a".
    for (const char* each : {"suitcase", "trolley", "travel-bag"}) {
        stand.Store(*ItemType(each).Instantiate(scenes.Kept()));
        stand.AddLuggageType({each});
    }
    EXPECT_EQ(stand.node->FindNode("a")->FindAll<Item>().size(), 2u) << "pieces share the places";
    int delivered = 0;
    place.itemType = {"trolley"};
    place.onDone = [&] { ++delivered; };
    place.SetHint();

    EXPECT_EQ(Serve(place, bellboy), TaskStatus::Failure);
    EXPECT_EQ(Hints(), "trolley");
    // The stand gives him the suitcase first, which this place does not want, so the next hint is
    // about the suitcase. The second fetch brings the trolley.
    EXPECT_EQ(Serve(stand, bellboy), TaskStatus::Success);
    EXPECT_EQ(Serve(place, bellboy), TaskStatus::Failure);
    EXPECT_EQ(Hints(), "luggage_suitcase") << "whose it is";
    EXPECT_EQ(Serve(stand, bellboy), TaskStatus::Success);
    // The travel-bag is still there, but both hands are full.
    EXPECT_EQ(Serve(stand, bellboy), TaskStatus::Failure);
    EXPECT_EQ(Serve(place, bellboy), TaskStatus::Success);
    EXPECT_EQ(Carried(bellboy), "suitcase");
    EXPECT_EQ(delivered, 1);

    // The travel-bag was never fetched, so the reset has something to clear from the stand.
    EventManager::Fire(Level_Reset{});
    Frame();
    EXPECT_EQ(stand.Count(), 0);
    EXPECT_TRUE(stand.node->FindAll<Item>().empty());
    EXPECT_FALSE(place.IsActive());
}

TEST_F(Stations, CleanRooms) {
    auto& room = *Make(R"({"template": "hotels/suite"})").Get<Suite>();
    EventRecorder events;
    events.Only<SuiteClean>();
    room.MakeDirty();
    EXPECT_FALSE(room.IsClean() || room.IsAvailable());
    // Half a second leaves the work unfinished and the room dirty. The full visit after it cleans
    // the room and fires the event once.
    EXPECT_EQ(Serve(*room.CleanStation(), bellboy, 0.5), TaskStatus::Running);
    EXPECT_FALSE(room.IsClean());
    EXPECT_EQ(Serve(*room.CleanStation(), bellboy), TaskStatus::Success);
    EXPECT_TRUE(room.IsAvailable());
    EXPECT_EQ(events.Take(), "SuiteClean");
    // Set before the room gets dirty, this keeps its cleaning station from being tapped. The reset
    // then makes the room available without any cleaning.
    room.SetInteractableDirtyState(false);
    room.MakeDirty();
    EXPECT_FALSE(room.CleanStation()->node->isInteractable);
    EventManager::Fire(Level_Reset{});
    EXPECT_TRUE(room.IsAvailable());
}

TEST_F(Stations, LeaveRoomsDirtyWhileATreeRuns) {
    auto& room = *Make(R"({"template": "hotels/suite"})").Get<Suite>();
    auto& lesson = Add<BehaviorTree>(R"("BehaviorTree": {"externalBehavior": "SelfSeatingLesson", "startWhenEnabled": true},
                                        "DirtySuitesInteractionDisabler": {"behaviorTree": "#it"})");
    // The tree starts by itself, so it already runs when the room gets dirty.
    room.MakeDirty();
    EXPECT_FALSE(room.CleanStation()->node->isInteractable);
    lesson.Stop();
    EXPECT_TRUE(room.CleanStation()->node->isInteractable);
    lesson.Start();
    EXPECT_FALSE(room.CleanStation()->node->isInteractable);
    // Switching the tree off counts as its end, just like Stop.
    lesson.SetActive(false);
    EXPECT_TRUE(room.CleanStation()->node->isInteractable);
}

TEST_F(Stations, WorkTogether) {
    struct Case {
        const char *successMode, *executeMode;
        int firstItems, secondItems;   // on the two heaps
        TaskStatus result;
        const char* carried;
    };
    // In mode All a failed option does not end the round: with an empty first heap he still takes
    // the soap, and successMode decides what the whole is worth. UntilFirstSuccess leaves the soap
    // where it is once he has juice.
    const Case cases[] = {
        {"OnAllSuccess", "All", 1, 1, TaskStatus::Success, "juice soap"},    {"OnAllSuccess", "All", 0, 1, TaskStatus::Failure, "soap"},
        {"OnAnySuccess", "All", 0, 1, TaskStatus::Success, "soap"},          {"OnAnySuccess", "All", 0, 0, TaskStatus::Failure, ""},
        {"Always", "UntilFirstSuccess", 1, 1, TaskStatus::Success, "juice"},
    };
    for (const Case& one : cases) {
        while (bellboy.ItemsCarriedCount()) bellboy.DropItem(0, true);
        // The queue has one seat, and onEnded fills it through a call named in the data. A taken
        // seat therefore shows that the event came, in the cases that fail as well.
        auto& all = Add<Interactable>(
            R"("CountedGuestQueue": {"seatsCount": 1}, "InteractableEvents": {"onEnded": [{"call": "CountedGuestQueue.AddReadyGuest"}]},
                "InteractableSequence": {"servantRole": "Bellboy", "options": ["#a", "#b"], "successMode": ")" +
                std::string(one.successMode) + R"(", "executeMode": ")" + one.executeMode + "\"}",
            R"({"name": "a", "components": {"ItemHeap": {"servantRole": "Bellboy", "itemType": "juice", "slotsConf": {"value": 1}}}},
               {"name": "b", "components": {"ItemHeap": {"servantRole": "Bellboy", "itemType": "soap", "slotsConf": {"value": 1}}}})");
        // Neither heap has a producer, so the stock is set by hand for each case.
        all.node->FindNode("a")->Get<ItemHeap>()->SetCount(one.firstItems);
        all.node->FindNode("b")->Get<ItemHeap>()->SetCount(one.secondItems);
        EXPECT_EQ(Serve(all, bellboy), one.result) << one.successMode;
        EXPECT_FALSE(all.node->Get<CountedGuestQueue>()->HasFreeSeats()) << "the scene has heard it";
        EXPECT_EQ(Carried(bellboy), one.carried);
    }
}

}
