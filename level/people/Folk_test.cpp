/*
 * Checks guests and staff through their public calls: who owns a room, what is wiped when a guest
 * is switched off, what a servant can carry, how costumes change work and walking, and who may use
 * a bed. Folk builds single nodes by hand around the guest of a TestOrders, while Staff makes its
 * people on a TestStage and lets time run with Frame and Run.
 */
#include "core/events/LevelEvents.h"
#include "core/utils/ObjectPool.h"
#include "engine/Format.h"
#include "level/boosters/TestCostumes.h"
#include "level/hud/TestStage.h"
#include "level/orders/TestOrders.h"
#include "level/people/CharacterDataProvider.h"
#include "level/people/CharacterSpeedController.h"
#include "level/people/PersonWalker.h"
#include "level/people/Servant.h"
#include "level/stations/Item.h"
#include "level/stations/Suite.h"
#include "level/stations/TimedInteractable.h"
#include "tests/EventRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Folk : testing::Test {
    Suite& AddSuite(const char* type) {
        auto& suite = static_cast<Suite&>(game.scenes.Kept().AddChild(type).Add(TypeOf<Suite>()));
        suite.type = {type};
        suite.itemReceiver = &suite.node->AddChild("receiver");
        return suite;
    }
    Servant& AddServant(ServantRole role) {
        Node& node = game.scenes.Kept().AddChild("servant");
        // The node stays off until the role is read and the walker is there, so that whatever
        // happens on enabling finds a complete servant.
        node.SetActive(false);
        Servant& servant = node.Add<Servant>();
        FromJson(R"({"role": ")" + std::string(ToText(role)) + R"("})", servant);
        node.Add<PersonWalker>();
        node.SetActive(true);
        return servant;
    }
    TestOrders game;
    Guest& guest = *game.guest;
};

}

TEST_F(Folk, GuestsOwnOneRoomAtATimeAndRememberWhichKindItWas) {
    Suite &plain = AddSuite("standard"), &rich = AddSuite("lux");
    guest.SetSuite(&plain);
    EXPECT_EQ(plain.Owner(), Ref<Guest>(&guest));
    EXPECT_EQ(guest.itemReceiver, plain.itemReceiver);
    guest.SetSuite(&rich);
    EXPECT_FALSE(plain.Owner());
    EXPECT_EQ(guest.itemReceiver, rich.itemReceiver);

    plain.SetOwner(&guest);   // somebody else's by now
    Ref<Node> ownPlace = &guest.node->AddChild("table");
    // A receiver that is not the room's must outlast the stay, so he gets one of his own before he
    // leaves.
    guest.SetItemReceiver(ownPlace);
    guest.LeaveOutOfSuite();
    EXPECT_FALSE(rich.Owner());
    EXPECT_EQ(guest.itemReceiver, ownPlace) << "it was not the room's";
    EXPECT_EQ(guest.SuiteTypeBeforeReset, SuiteType{"lux"});
    guest.SetSuite({});
    EXPECT_FALSE(guest.SuiteTypeBeforeReset);
}

TEST_F(Folk, GuestsComeOutOfTheirPoolAsNew) {
    EventRecorder events;
    events.Only<Objective_GuestServed>();
    guest.SetSuite(&AddSuite("standard"));
    guest.luggage = {"suitcase"};
    guest.ignoresGuestCounter = guest.IgnoreRocket = true;
    guest.WaveNumber = 3;
    game.MakeOrder({10, 10, 10});
    // Switching the node off runs Guest::OnDisable and with it RevertToInitialState, whose work
    // the next lines look at.
    guest.node->SetActive(false);
    EXPECT_FALSE(guest.Suite());
    EXPECT_FALSE(guest.Order());
    EXPECT_TRUE(guest.luggage.IsEmpty());
    EXPECT_FALSE(guest.ignoresGuestCounter || guest.IgnoreRocket);
    EXPECT_EQ(guest.WaveNumber, -1);
    // The flag that keeps him out of the count is off again, so the first call fires the event;
    // the second finds him evicted already and fires nothing.
    guest.Evict();
    guest.Evict();
    EXPECT_EQ(events.Take(), "Objective_GuestServed");
}

struct Staff : TestStage {};

TEST_F(Staff, CarryNoMoreThanTheyHaveHandsAndNothingIntoTheNextLevel) {
    Begin({.Gold = 30});
    auto& bellboy = *Make(R"({"template": "hotels/servant", "data": {"role": "Bellboy", "home": ""}})").Get<Servant>();
    Frame();
    std::vector<Ref<Item>> things;
    for (const char* key : {"juice", "soap", "towel"}) {
        Node& thing = *ItemType(key).Instantiate(hotel);
        thing.Add<PooledObject>();
        things.push_back(thing.Get<Item>());
        // The thing is already in the list here, so the sizes are 1, 2 and 3: juice and soap are
        // taken, the towel is refused.
        EXPECT_EQ(bellboy.PickUpItem(thing), things.size() <= 2) << key;
    }
    things[0]->indestructible = true;
    bellboy.DropItem(0, false);
    EXPECT_EQ(bellboy.CarriedItemTypes(), (std::vector<ItemType>{{"juice"}, {"soap"}}));
    EXPECT_FALSE(bellboy.UseItem({"towel"}));
    EXPECT_TRUE(bellboy.UseItem({"soap"}, true));
    // Soap is used up and juice is left, which makes one free hand but not two.
    EXPECT_TRUE(bellboy.HasFreeHands(1) && !bellboy.HasFreeHands(2));
    EventManager::Fire(Level_Reset{});
    EXPECT_EQ(bellboy.ItemsCarriedCount(), 0);
}

TEST_F(Staff, TakeLessTimeForFoodWithTheRightCostume) {
    container.Get<BuffController>().AddBuff(BuffName::ZuvFoodTimeSubtractiveMultiplier, 60);
    struct Case {
        const char *components, *role;
        float seconds;
    };
    // Each work text leaves the brace of its component open, so that the role and the time end up
    // in the same component. The bellboy with juice comes down from 1 to 0.7 seconds; another role
    // or another item stays at 1.
    for (auto [work, role, seconds] : {Case{R"("ManualProducer": {"result": "juice")", "Bellboy", 0.7f},
                                       {R"("ManualProducer": {"result": "juice")", "Chef", 1},
                                       {R"("ManualProducer": {"result": "soap")", "Bellboy", 1},
                                       {R"("ItemConsumer": {"itemType": "juice")", "Bellboy", 0.7f}}) {
        Node& node = Make(Format(R"({"components": {{0}, "servantRole": "{1}", "operationTime": {"value": 1}}}})", work, role));
        EXPECT_FLOAT_EQ(node.Get<TimedInteractable>()->OperationTime(), seconds) << work << " by " << role;
    }
}

TEST_F(Staff, LeaveTheBedToTheGuestOfTheRoom) {
    Suite& suite = *Make(R"({"template": "hotels/suite"})").Get<Suite>();
    Guest &guest = AddGuest({200, 0}), &visitor = AddGuest({100, 0});
    guest.SetSuite(&suite);
    // The visitor tries first, while the bed is still empty, so he is refused for not being the
    // owner and not for coming late.
    for (Guest* each : {&visitor, &guest}) {
        each->Walker()->SetDestination(suite.node);
        Run(2);
        EXPECT_EQ(each->IsSittingOrWillSit(), each == &guest);
    }
    EXPECT_TRUE(suite.IsOwnerInside());
    EXPECT_EQ(guest.node->Parent()->name, "under the blanket");
    guest.LeaveOutOfSuite();
    Run(1);
    EXPECT_FALSE(guest.IsSittingOrWillSit() || suite.IsOwnerInside());
    EXPECT_EQ(guest.node->Parent(), &hotel);
}

TEST_F(Folk, WalkAsFastAsTheHotelWants) {
    // The speed controller has an injected ICharacterDataProvider, so this binding has to be there
    // before it is made.
    game.game.container.Single<CharacterDataProvider>().As<ICharacterDataProvider>();
    CharacterConfigSettings& settings = game.location.BalanceDictionary["Default"].CharacterSettings;
    settings = {{{ServantRole::Bellboy, 150}}, {{"Lad", 200}, {"Lady", 50}}};
    Servant &bellboy = AddServant(ServantRole::Bellboy), &cook = AddServant(ServantRole::Chef);
    PersonWalker& lady = guest.node->Add<PersonWalker>();
    guest.node->name = "Lady_1";
    CharacterSpeedController speeds;
    speeds.SetupServantsSpeed();
    speeds.SetupGuestsSpeed();
    EXPECT_EQ(bellboy.Walker()->Speed(), 12);
    EXPECT_EQ(cook.Walker()->Speed(), 4) << "nobody says anything of cooks";
    // Lady_1 fits both Lad and Lady; Lad stands first, so 200 percent of 3 gives 6 and not 1.5.
    EXPECT_EQ(lady.Speed(), 6) << "the first one that fits counts";

    TestCostumes costumes(game.game.container, {.zuvSpeedAdditiveMultiplier = 0.5f});
    game.game.container.Get<BuffController>().AddBuff(BuffName::ZuvSpeedAdditiveMultiplier, 60);
    // Half is added to the 12 he had: 12 * 1.5 = 18.
    EXPECT_EQ(bellboy.Walker()->MaxVelocity(), 18);
    EXPECT_EQ(cook.Walker()->MaxVelocity(), 4) << "his costume has no such buff";
}

}
