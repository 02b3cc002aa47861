/*
 * Plays item, multi and move-in orders through from wish to reward, with a fake receiver and desk
 * in place of the real stations. The fixture writes the order files and the balance rows that
 * carry the same names. Want then creates an order by name, gives it to the guest and prepares his
 * routine tree. From there a test moves states, clock and deliveries by hand, and reads the
 * outcome from the order, the receiver and the recorded rewards.
 */
#include "engine/Loop.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/tree/BehaviorTree.h"
#include "level/orders/MoveInOrder.h"
#include "level/orders/MultiOrder.h"
#include "level/orders/TestOrders.h"
#include "level/stations/ServingStations.h"
#include "ui/scenes/Waypoint.h"
#include <gtest/gtest.h>
#include <set>

namespace velmora {

namespace {

// Notes what an order asks for, so that tests can compare it. Nothing arrives by itself: Bring
// calls onDone as a servant's delivery would.
struct Receiver : Component, IItemReceiver {
    void Prepare(bool all, ServantRole by, const std::vector<ItemType>& types, Ref<OrderAsset>) override {
        takesAll = all;
        role = by;
        wanted = types;
    }
    void Remove(const ItemType& type) override { std::erase(wanted, type); }
    bool takesAll = false;
    ServantRole role{};
    std::vector<ItemType> wanted;
};

// Remembers whom it released, which shows that the end of an order reaches the desk. Guests leave
// from its own node.
struct Desk : Component, IReceptionDesk {
    Ref<Node> LeavePoint() const override { return node; }
    void Release(Node& guest) override { released = &guest; }
    Ref<Node> released;
};

struct ServedOrders : testing::Test {
    ServedOrders() {
        Write("A", R"({"type": "OrderItemAsset", "itemTypes": ["a"], "config": {"fast": 10, "medium": 10, "slow": 10},
            "rewardConfig": {"fast": 6, "medium": 4, "slow": 2}, "variants": {"a+": 5}})");
        Write("B", R"({"type": "OrderItemAsset", "itemTypes": ["b"], "config": {"fast": 20, "medium": 20, "slow": 20},
            "rewardConfig": {"fast": 9, "medium": 6, "slow": 3}})");
        Write("Both", R"({"type": "MultiOrderitemAsset", "readyIcon": "ready", "likesRewardConfig": {"fast": 3, "medium": 2, "slow": 1}})");
        Write("MoveIn",
              R"({"type": "MoveInAsset", "config": {"fast": 10}, "suitesRewards": {"standard": "Room"}, "rewardConfig": {"fast": 1}})");
        // Names tie these rows to the files above. "Both" lists A and B, and its icon texts name
        // them by position, [0] for A and [1] for B.
        balance.OrderItemAssetsData = {{.Name = "A", .Servant = "Bellboy"}, {.Name = "B", .Servant = "Bellboy"}};
        balance.MultiOrderItemAssetsData = {{"Both", "Chef", {"A", "B"}, {"[0]+[1]", "[0]", "[1]"}, "Zone"}};
        MoveInData moveIn;
        moveIn.Name = "MoveIn";
        moveIn.Servant = "Hostess";
        moveIn.correctSuiteType = "standard";
        balance.MoveInAssetsData = {moveIn};
        guest.RoutineBehavior = &guest.node->Add<BehaviorTree>();
        guest.itemReceiver = receiver.node;
        guest.itemSlot = &guest.node->AddChild("hand");
    }
    void Write(const std::string& name, const std::string& text) { WriteWhole(assets / ("orders/" + name + ".json"), text); }
    // The guest owns the order, so the reference holds only while he keeps it; another Want gives
    // him a new one. A name that yields another type than T throws std::bad_cast here.
    template <class T> T& Want(const std::string& name) {
        Owned<IOrder> made = game.game.container.Get<OrdersAssetsList>().GetOrder(name)->CreateOrder(guest);
        T& order = dynamic_cast<T&>(*made);
        guest.SetOrder(std::move(made));
        order.InitBehavior(*guest.RoutineBehavior);
        return order;
    }

    void Bring(const char* type, Ref<Node> item = {}) { receiver.onDone(ItemType(type), item); }

    TemporaryAssets assets;
    TestOrders game;
    Guest& guest = *game.guest;
    LocationBalanceInfo& balance = game.location.BalanceDictionary["Default"];
    Receiver& receiver = guest.node->AddChild("receiver").Add<Receiver>();
    Node& thing = game.scenes.Kept().AddChild("thing");
};

}

TEST_F(ServedOrders, AThingIsBroughtAndHeldUntilTheEnd) {
    auto& order = Want<OrderItem>("A");
    EXPECT_EQ(receiver.wanted, (std::vector<ItemType>{{"a"}, {"a+"}}));
    EXPECT_EQ(receiver.role, ServantRole::Bellboy);
    order.SetState(Order_State::SERVABLE);
    EXPECT_TRUE(receiver.IsActive());
    Bring("a+", &thing);
    EXPECT_EQ(thing.Parent(), &*guest.itemSlot);
    EXPECT_FALSE(thing.isInteractable) << "no tap takes it from him again";
    // The whole patience is 10 + 10 + 10 = 30 seconds, so 31 would have let the order expire if
    // nothing had been brought.
    order.Update(31);
    EXPECT_EQ(order.State(), Order_State::SERVABLE) << "it has come in time, his tree only hears of it in the next frame";
    order.SetState(Order_State::COMPLETE);
    EXPECT_FALSE(receiver.IsActive());
    // The item came in the fast stage, which earns 6, and the variant "a+" adds 5.
    EXPECT_EQ(order.Reward()[ObjectiveType::Gold], 6 + 5);

    const Ref<Node> held = &thing;
    order.OnEnd();
    // The item is gone only after a frame has run, and the reference then turns empty.
    Loop::Frame(0);
    EXPECT_FALSE(held);
    Bring("a");
    EXPECT_EQ(order.GetReward()[ObjectiveType::Gold], 6 + 5) << "it no longer listens";
}

TEST_F(ServedOrders, OfSeveralThingsEachEarnsWhatItsArrivalGives) {
    auto& order = Want<MultiOrder>("Both");
    // The stages last 30, 10 and 20 seconds, 60 together. The next steps count on these borders at
    // 30 and 40 seconds.
    EXPECT_EQ(order.InitialTimeConfig().TotalTime(), 30 + 10 + 20);
    EXPECT_TRUE(receiver.takesAll);
    order.SetUsedBooster(BoosterName::GuestGoldenOrder);
    EXPECT_FALSE(order.IsGolden());
    order.SetState(Order_State::SERVABLE);
    // After 45 seconds the order is in its slow stage with 15 left. The arrival of b sets it back
    // to the start of the medium stage, where 10 + 20 = 30 are left.
    order.Update(45);
    Bring("b");
    EXPECT_EQ(order.Icons()[1], "ready");
    EXPECT_EQ(receiver.wanted, std::vector<ItemType>{{"a"}});
    EXPECT_EQ(order.GetRemainingTime(), 30) << "the clock goes back to the stage before";
    Bring("b");
    EXPECT_FALSE(order.AllItemsInfo()[0].Recieved) << "nobody wants a second one";
    order.SetState(Order_State::COMPLETE);
    // Only b counts, at the slow rate of 3 that held when it came. The likes follow the stage at
    // completion, which is medium again, so they are 2.
    EXPECT_EQ(order.Reward()[ObjectiveType::Gold], 3) << "the other thing never came";
    EXPECT_EQ(order.Reward()[ObjectiveType::Likes], 2);
    EXPECT_EQ(game.rewards.categories, std::vector{RewardOrderCategory::MultiOrder});
}

TEST_F(ServedOrders, AGuestComesAndGoesByTheReception) {
    Node& lobby = game.scenes.Kept().AddChild("reception");
    Desk& desk = lobby.Add<Desk>();
    // The order finds its desk by the tag of this waypoint and puts it into the tree's "desk"
    // variable.
    FromJson(R"({"tag": "MoveInReception"})", lobby.Add<Waypoint>());
    auto& moveIn = Want<MoveInOrder>("MoveIn");
    EXPECT_EQ(guest.RoutineBehavior->Value<Ref<Node>>("desk"), Ref<Node>(&lobby));
    moveIn.SetState(Order_State::SERVABLE);
    moveIn.SetState(Order_State::COMPLETE);
    EXPECT_EQ(moveIn.Reward()[ObjectiveType::Key], 1);
    EXPECT_EQ(moveIn.Reward()[ObjectiveType::MatchKey], 0) << "it is not the room that he wanted";
    moveIn.OnEnd();
    EXPECT_EQ(desk.released, guest.node);

    // The same row now makes a move-out order, so the name "MoveIn" serves below too, with a
    // waypoint of the other tag.
    balance.MoveInAssetsData[0].moveOut = true;
    FromJson(R"({"tag": "MoveOutReception"})", lobby.Add<Waypoint>());
    for (bool isSmiling : {true, false}) {
        guest.isSmiling = isSmiling;
        auto& moveOut = Want<MoveInOrder>("MoveIn");
        moveOut.SetState(Order_State::COMPLETE);
        // The flag compares as a number: one smile for a smiling guest, none otherwise.
        EXPECT_EQ(moveOut.Reward()[ObjectiveType::Smile], isSmiling);
    }
    // One category for each completed order, in turn: the move-in, then both rounds of the loop.
    EXPECT_EQ(game.rewards.categories,
              (std::vector{RewardOrderCategory::MoveIn, RewardOrderCategory::MoveOut, RewardOrderCategory::MoveOut}));
}

// Tier values replace those of the order's file, and tiers of several upgrades add up their coins.
// A tier gives its seconds to each of the three stages, so 12 makes 36.
TEST_F(ServedOrders, UpgradesMakeGuestsPatientAndOrdersDear) {
    auto tier = [](int seconds, int coins) {
        UpgradeTierData data;
        data.Patience = UpgradeFmsData{seconds, seconds, seconds};
        data.CoinsIncome = UpgradeFmsData{coins, coins, coins};
        return data;
    };
    balance.UpgradesList = {{.ItemId = "Bar", .Tiers = {tier(10, 5), tier(12, 8)}}, {.ItemId = "Cellar", .Tiers = {tier(0, 100)}}};
    balance.OrderItemAssetsData[0].UpgradeID = "Bar";
    // Tier -1 leaves the file's 30 seconds and 6 gold. Tier 7 is beyond the list and counts as the
    // last, giving 36 and 8. With both upgrades the gold is 8 + 100 = 108, while Cellar adds no
    // time.
    struct Case {
        int tier;
        std::vector<std::string> together;
        int seconds, gold;
    } cases[] = {{-1, {}, 30, 6}, {0, {}, 30, 5}, {1, {}, 36, 8}, {7, {}, 36, 8}, {1, {"Bar", "Cellar"}, 36, 108}};
    for (const Case& each : cases) {
        game.upgrades.tiers = {{"Bar", each.tier}, {"Cellar", 0}};
        balance.OrderItemAssetsData[0].MultiUpgradeIDs = each.together;
        auto& order = Want<OrderItem>("A");
        EXPECT_EQ(order.GetRemainingTime(), each.seconds) << each.tier;
        EXPECT_EQ(order.GetReward()[ObjectiveType::Gold], each.gold) << each.tier;
    }

    // The last case left Bar at tier 7, worth 8 coins, and Cellar at tier 0, worth 100. A tip is
    // drawn from 8 up to but not including 100.
    Write("Tip", R"({"type": "OrderItemAsset", "itemTypes": ["a"], "randomReward": {"min": "Bar", "max": "Cellar"}})");
    balance.OrderItemAssetsData.push_back({.Name = "Tip", .Servant = "Bellboy", .UpgradeID = "Bar"});
    std::set<int> tips;
    for (int i = 0; i < 20; ++i) tips.insert(Want<OrderItem>("Tip").GetReward()[ObjectiveType::Gold]);
    EXPECT_GE(*tips.begin(), 8);
    EXPECT_LT(*tips.rbegin(), 100);
    EXPECT_GT(tips.size(), 3) << "chance draws each of them";
}

}
