/*
 * Drives guests through whole orders: each test writes trees and orders as JSON into temporary
 * assets, starts guests whose logic trees perform, request or issue those orders, steps the loop
 * frame by frame and then looks at orders, tree status, events and rewards. The fixture holds the
 * level, the queue and the balance records, so a test can change them between frames. A file must
 * be written before the first guest that needs it starts. Orders A, B and F share one routine, so
 * the text given to WriteRoutine decides how all three proceed.
 */
#include "core/events/LevelEvents.h"
#include "engine/Loop.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/value/GlobalVariables.h"
#include "level/orders/OrderQueue.h"
#include "level/orders/TestOrders.h"
#include "ui/lobby/ILevelSession.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

// Its flag is turned by hand: while it is false, SetOrderState keeps a change to SERVABLE waiting.
struct OrdersLevel : Component, ILevelSession {
    void Prepare(bool) override {}
    void StartScene() override {}
    void Reset() override {}
    bool IsPlaying() const override { return isPlaying; }
    bool isPlaying = true;
};

struct OrderTasksTest : testing::Test {
    OrderTasksTest() {
        for (const char* name : {"A", "B", "F"}) {
            // The only stage given lasts ten seconds, so a routine that waits for 12 outlives its
            // order, while one that waits for 2 can complete it in time.
            Write("orders", name, R"({"type": "CustomRoutineOrder", "behaviorAsset": ")" + routine + R"(", "config": {"fast": 10}})");
            balance.CustomRoutineOrderAssetsData.push_back({.Name = name, .Servant = "Chef"});
        }
        Write("orders", "Nothing", R"({"type": "EmptyOrderAsset"})");
        Write("orders", "Failure", R"({"type": "EmptyTaskFailureOrderAsset"})");
        queue.SetActive(true);
    }
    void Write(const std::string& folder, const std::string& name, const std::string& text) {
        WriteWhole(assets / (folder + "/" + name + ".json"), text);
    }
    // The root goes into the file as raw JSON, so a bare task name needs its own quotes, as in
    // "Idle".
    void WriteRoutine(const std::string& root) { Write("trees", routine, R"({"variables": {}, "root": )" + root + "}"); }

    /// A guest who does this.
    Ref<Guest> AddGuest(const std::string& root, const std::string& variables = "{}") {
        std::string tree = Unique("Logic");
        Write("trees", tree, R"({"variables": )" + variables + R"(, "root": )" + root + "}");
        Guest& guest = game.scenes.Kept().AddChild("guest").Add<Guest>();
        // Both trees must be in place before the logic starts, because PerformOrder takes the
        // routine tree from the guest in its first step.
        guest.LogicBehavior = &guest.node->Add<BehaviorTree>();
        guest.RoutineBehavior = &guest.node->Add<BehaviorTree>();
        guest.LogicBehavior->SetExternalBehavior(tree);
        guest.LogicBehavior->Start();
        return &guest;
    }
    static std::string Unique(const std::string& name) {   // files are read once
        // The counter is shared by all tests of the run, so no later test gets a name whose file
        // has been read before.
        static int count = 0;
        return name + std::to_string(++count);
    }
    static void Frames(int count, double seconds = 0.5) {
        while (count-- > 0) Loop::Frame(seconds);
    }
    // A guest without an order gives a dash, so joined results keep one place for each guest.
    static std::string Wants(const Ref<Guest>& guest) { return guest->Order() ? guest->Order()->Asset()->Name : "-"; }

    // Members are built from top to bottom: game must come before balance, level and queue, which
    // are taken from it, and all of them before the constructor's body writes its records.
    TemporaryAssets assets;
    TestOrders game;
    LocationBalanceInfo& balance = game.location.BalanceDictionary["Default"];
    std::string routine = Unique("Routine");
    OrdersLevel& level = game.scenes.Kept().AddChild("level").Add<OrdersLevel>();
    OrderQueue& queue = game.scenes.Kept().AddChild("queue").Add<OrderQueue>();
    EventRecorder events;
};

}

TEST_F(OrderTasksTest, AGuestFollowsTheTreeOfHisOrderUntilItEnds) {
    WriteRoutine(R"({"Sequence": [{"SetOrderState": "SERVABLE"}, {"Wait": 2}, {"SetOrderState": "COMPLETE"}]})");
    // With the level not begun, the routine is held at its first task: the guest already has the
    // order, but its clock stands still.
    level.isPlaying = false;
    Ref<Guest> guest = AddGuest(R"({"PerformOrder": "A"})");
    Frames(4);
    ASSERT_EQ(Wants(guest), "A");
    EXPECT_EQ(guest->Order()->ServantRole(), ServantRole::Chef);
    EXPECT_EQ(guest->Order()->State(), Order_State::NON_SERVABLE) << "the level has not begun";
    level.isPlaying = true;
    Frames(3);
    EXPECT_EQ(guest->Order()->State(), Order_State::SERVABLE);
    // The routine tree has its own copy of the state, which PerformOrder renews with each update
    // of the order.
    EXPECT_EQ(guest->RoutineBehavior->Value<Order_State>("orderState"), Order_State::SERVABLE);
    EXPECT_LT(guest->Order()->GetRemainingTime(), 10);
    // Now the wait runs out, the routine completes the order and ends, and its success becomes
    // that of PerformOrder.
    Frames(6);
    EXPECT_EQ(guest->LogicBehavior->Status(), TaskStatus::Success);
    EXPECT_EQ(game.rewards.categories, std::vector{RewardOrderCategory::Food});
}

TEST_F(OrderTasksTest, AnOrderThatExpiresEndsAsTheTreeWants) {
    WriteRoutine(R"({"Sequence": [{"SetOrderState": "SERVABLE"}, {"Wait": 12}]})");
    events.Only<Objective_OrderExpired>();
    Ref<Guest> patient = AddGuest(R"({"PerformOrder": "A"})"), angry = AddGuest(R"({"PerformOrder": "B", "returnSuccess": false})");
    // Both orders expire in the middle of the wait, but PerformOrder ends only with the routine.
    // The routine itself succeeds for both guests; returnSuccess alone makes the second one fail.
    Frames(40);
    EXPECT_EQ(events.Take(), "Objective_OrderExpired, Objective_OrderExpired");
    EXPECT_EQ(patient->LogicBehavior->Status(), TaskStatus::Success);
    EXPECT_EQ(angry->LogicBehavior->Status(), TaskStatus::Failure);
}

TEST_F(OrderTasksTest, ASecondOrderTakesThePlaceOfTheFirstAndExpiresOnce) {
    WriteRoutine(R"({"Sequence": [{"SetOrderState": "SERVABLE"}, {"Wait": 12}]})");
    events.Only<Objective_OrderExpired>();
    // When B starts, the task that began with A goes on with B, and the task that asked for B only
    // follows it and ends with the same result.
    Ref<Guest> guest = AddGuest(R"({"Parallel": [{"Sequence": [{"Wait": 2}, {"PerformOrder": "B"}]}, {"PerformOrder": "A"}]})");
    Frames(3);
    // Listens to A itself while A is still the guest's order, so the count shows how often A ended
    // when B replaced it.
    struct Ears : Object {
        explicit Ears(IOrder& order) { Listen<&Ears::OnEnd>(order.Ended); }
        void OnEnd() { ++ends; }
        int ends = 0;
    } ears(*guest->Order());
    Frames(6);
    EXPECT_EQ(Wants(guest), "B");
    EXPECT_EQ(ears.ends, 1) << "who counts on the first hears that it is over";
    Frames(20);
    EXPECT_EQ(guest->Order()->State(), Order_State::SERVABLE) << "its clock runs once";
    // Changes the lock each frame while B expires. PerformOrder remembers that it has reported the
    // expiry, so further updates of an expired order must not fire the event again.
    for (int i = 0; i < 24; ++i) {
        Frames(1);
        guest->Order()->SetLocked(i % 2);
    }
    EXPECT_EQ(events.Take(), "Objective_OrderExpired") << "whatever else changes about it";
    EXPECT_EQ(guest->LogicBehavior->Status(), TaskStatus::Success);
}

// These orders bring no routine, so PerformOrder reads its result from the order's state. The same
// completed order fails under PerformOrder and succeeds under PerformOrderAdditional.
TEST_F(OrderTasksTest, AnOrderWithoutATreeIsOverWithItsState) {
    struct Case {
        const char* root;
        TaskStatus result;
    } cases[] = {{R"({"PerformOrder": "Nothing"})", TaskStatus::Success},
                 {R"({"PerformOrder": "Failure"})", TaskStatus::Failure},
                 {R"({"PerformOrderAdditional": "Failure"})", TaskStatus::Success},
                 {R"({"PerformOrder": "", "returnSuccess": false})", TaskStatus::Failure}};
    for (const Case& each : cases) {
        Ref<Guest> guest = AddGuest(each.root);
        Frames(2);
        EXPECT_EQ(guest->LogicBehavior->Status(), each.result) << each.root;
    }
}

TEST_F(OrderTasksTest, ATreeAsksWhatCanBeOrderedAndServesAllAtOnce) {
    WriteRoutine(R"({"Sequence": [{"SetOrderState": "SERVABLE"}, {"Wait": 9}]})");
    Write("orders", "Both", R"({"type": "MultiOrderitemAsset", "behaviorAsset": ")" + routine + R"("})");
    Write("orders", "Open", R"({"type": "AvailableOrderDeck"})");
    // C needs tier 1 of its upgrade and D needs none. The deck below holds C alone, so it has
    // nothing to offer until that upgrade is there.
    balance.OrderItemAssetsData = {{.Name = "C", .Servant = "Chef", .UnlockId = "C", .UnlockTier = 1}, {.Name = "D", .Servant = "Chef"}};
    for (const char* name : {"C", "D"}) Write("orders", name, R"({"type": "OrderItemAsset", "itemTypes": ["c"]})");
    balance.MultiOrderItemAssetsData = {{"Both", "Chef", {"C", "D"}, {"[0]+[1]", "[0]", "[1]"}, "Zone"}};
    balance.OrderDecksData.push_back({"Open", {"C"}});
    // Runs the asked task beside an order that is still waiting. Running therefore means that the
    // task succeeded and the order goes on, while Failure means that the task failed and took the
    // Parallel with it. Each call makes a new guest, so IsOrderPerformable looks at the deck
    // afresh.
    auto result = [&](const std::string& order, const std::string& task) {
        Ref<Guest> guest = AddGuest(R"({"Parallel": [{"PerformOrder": ")" + order + R"("}, {"Sequence": [{"Wait": 1}, )" + task + "]}]}");
        Frames(5);
        return guest->LogicBehavior->Status();
    };
    // A is no MultiOrder, so there are no items to take.
    EXPECT_EQ(result("A", "\"TakeAllItemsFromOrder\""), TaskStatus::Failure);
    EXPECT_EQ(result("Both", "\"TakeAllItemsFromOrder\""), TaskStatus::Running);
    EXPECT_EQ(result("A", R"({"IsOrderPerformable": "Open"})"), TaskStatus::Running) << "none of them can be ordered yet";
    game.upgrades.tiers = {{"C", 1}};
    EXPECT_EQ(result("A", R"({"IsOrderPerformable": "Open"})"), TaskStatus::Failure);
}

TEST_F(OrderTasksTest, ATreeChangesRewardsNoLongerThanItLives) {
    const std::string change =
        R"({"ModifyObjectiveReward": "TryAddModification", "objective": "Gold", "modification": "BASE*10", "wasAdded": "$on"})";
    // The same change is tried twice with one wasAdded variable, and it must count once: 5 + 5*10
    // = 55, where twice would give 105.
    AddGuest(R"({"Sequence": [)" + change + "," + change + R"(, {"Wait": 1}]})", R"({"bool on": false})");
    // Here the change is a percentage read from a variable: 20 percent of 50 is 10, which makes
    // 60. Likes have no change and stay at 5.
    AddGuest(R"({"Sequence": [{"ModifyObjectiveReward": "TryAddModification", "objective": "Key", "percent": "$tips"}, {"Wait": 1}]})",
             R"({"float tips": 20})");
    Frames(1);
    EXPECT_EQ(game.modifier.Modify(ObjectiveType::Key, 50), 60);
    EXPECT_EQ(game.modifier.Modify(ObjectiveType::Gold, 5), 55);
    EXPECT_EQ(game.modifier.Modify(ObjectiveType::Likes, 5), 5);
    // By now both trees have ended, and their changes must have gone with them.
    Frames(12);
    EXPECT_EQ(game.modifier.Modify(ObjectiveType::Gold, 5), 5);
    EXPECT_EQ(game.modifier.Modify(ObjectiveType::Key, 50), 50);
}

TEST_F(OrderTasksTest, GuestsAndOrdersFindEachOtherInTheirOrder) {
    WriteRoutine(R"("Idle")");
    // This guest refuses A through the filter variable, so an order of that kind has to pass him
    // by although he was the first to ask.
    Ref<Guest> first = AddGuest(R"({"Sequence": [{"FilterOrder": "A"}, {"DirectedOrder": "default", "filter": "$forbidenOrders"}]})",
                                R"({"orders forbidenOrders": []})");
    Ref<Guest> second = AddGuest(R"({"DirectedOrder": ""})"), third = AddGuest(R"({"DirectedOrder": ""})");
    Frames(2);
    EXPECT_EQ(*GlobalVariables::Get("directedGuests", KindOf<int>())->Number(), 3);
    // Reserved before anything is issued; the count must be back at zero once orders have come.
    queue.ReserveOneOrder();
    // Four orders meet three guests: both A go to the second and third, one B goes to the first,
    // and the other B stays unreserved until its director stops.
    Ref<Guest> director = AddGuest(R"({"Sequence": [{"IssueOrder": "A"}, {"IssueOrder": "B"}, {"IssueOrder": "A"}, {"IssueOrder": "B"}]})");
    Frames(2);
    EXPECT_EQ(Wants(first) + Wants(second) + Wants(third), "BAA") << "the first doesn't want A";
    EXPECT_EQ(queue.ReservedOrdersCount(), 0);
    EXPECT_EQ(queue.UnReservedOrdersCount(), 1);
    director->LogicBehavior->Stop();
    EXPECT_EQ(queue.UnReservedOrdersCount(), 0) << "nobody gives it any more";
}

TEST_F(OrderTasksTest, AQueueIsFilledWithAFillerBehindEachKind) {
    WriteRoutine(R"("Idle")");
    AddGuest(
        R"({"FillOrderQueue": [{"order": "A", "count": 2}, {"order": "B", "count": 2}], "totalCount": 6, "filler": "F", "shuffle": false})");
    Frames(1);
    std::string taken;
    // Guests come one at a time and each takes one order, so the string spells the queue from its
    // front. Without shuffling it is the same in each run.
    for (int i = 0; i < 6; ++i) {
        Ref<Guest> guest = AddGuest(R"({"DirectedOrder": ""})");
        Frames(1);
        taken += Wants(guest);
    }
    EXPECT_EQ(taken, "AAFBFF");
    // No guest is left to take this one, so it is the reset that has to empty the queue.
    AddGuest(R"({"IssueOrder": "A", "instantAction": true})");
    Frames(1);
    EventManager::Fire(Level_Reset{});
    EXPECT_EQ(queue.UnReservedOrdersCount(), 0);
}

TEST_F(OrderTasksTest, ChanceIssuesOnlySoManyAndSoManyAtATime) {
    WriteRoutine(R"({"Wait": 2})");
    for (int i = 0; i < 3; ++i) AddGuest(R"({"DirectedOrder": ""})");
    // Two orders may be issued in all and one at a time. The first makes left 1 and now 1; the
    // second has to wait until the first has ended, then left is 0. When that one ends too, now
    // returns to 0, the task fails and the Repeater stops with success. The third guest gets
    // nothing.
    Ref<Guest> director = AddGuest(R"({"Repeater": {"IssueRandomOrderShared": [{"orderAsset": "A", "limited": true, "limit": "$left",
        "limitConcurrent": true, "existingConcurrentOrders": "$now", "maximalConcurrentOrders": 1}]}, "until": "Failure"})",
                                   R"({"int left": 2, "int now": 0})");
    Frames(3);
    BehaviorTree& tree = *director->LogicBehavior;
    EXPECT_EQ(tree.Value<int>("left"), 1);
    EXPECT_EQ(tree.Value<int>("now"), 1);
    Frames(12);
    EXPECT_EQ(tree.Value<int>("left"), 0) << "the first has ended";
    Frames(12);
    EXPECT_EQ(tree.Value<int>("now"), 0);
    EXPECT_EQ(tree.Status(), TaskStatus::Success) << "there is none left";
}

}
