/*
 * Builds small scenes from JSON or by hand and checks that their data can choose nodes, answer
 * events and presses, and notice bodies that come and go. Door gathers the texts it is told in one
 * string, which shows the calls that ran and their order. What the data names is registered before
 * the data is used, and the triggers need a Loop::Frame before anything is heard.
 */
#include "core/relays/SceneRelays.h"
#include "core/EventManager.h"
#include "core/events/SceneEvents.h"
#include "core/relays/GameObjectFilter.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/animator/AnimationEvents.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Texts.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include <gtest/gtest.h>

namespace velmora {

struct Door : Component {
    void Open(const std::string& how) { opened += how; }
    std::string opened;
};

TEST(SceneRelays, ASceneChoosesWhichOfItsNodesAFeatureMayTake) {
    TemporaryAssets folder;
    WriteWhole(folder / "scenes/House.json", R"({"components": {"FilterChosenGameObjects": {"excluded": ["#cellar"]}}, "children": [
        {"name": "attic", "components": {"Door": {}}}, {"name": "cellar", "components": {"Door": {}}}]})");
    Container container;
    container.Single<Assets>();
    container.Single<Texts>();
    container.Single<Scenes>();
    ComponentTypes::Add<FilterChosenGameObjects, Door>();
    Node& house = Templates::Make("scenes/House", container.Get<Scenes>().Kept());
    std::vector<Ref<Door>> doors = house.FindAll<Door>();
    // The filter is asked for by its base class, so a feature need not know which kind the scene
    // carries.
    std::vector<Ref<Door>> chosen = GameObjectFilterBase::FilterObjects(doors, house.Get<GameObjectFilterBase>());
    ASSERT_EQ(chosen.size(), 1u);
    EXPECT_EQ(chosen[0]->node->name, "attic");
    EXPECT_EQ(GameObjectFilterBase::FilterObjects(doors, {}).size(), 2u);
}

TEST(SceneRelays, LetASceneAnswerWithoutCode) {
    TemporaryAssets folder;
    WriteWhole(folder / "scenes/Hall.json", R"({"children": [
        {"name": "bell", "components": {
            "GlobalCustomEvent": {"eventId": "lift_called", "onCustomEvent": [{"target": "door", "call": "Door.Open", "with": "a"}]},
            "EventOnMouseDown": {"onPointerClicked": [{"target": "door", "call": "Door.Open", "with": "b"}, {"target": "roof", "call": "Door.Open"}]}}},
        {"name": "silent", "components": {"GlobalCustomEvent": {"onCustomEvent": [{"target": "door", "call": "Door.Open", "with": "c"}]}}},
        {"name": "door", "components": {"Door": {}}}]})");
    LogRecorder log;
    Container container;
    container.Single<Assets>();
    container.Single<Texts>();
    container.Single<Scenes>();
    ComponentTypes::Add<GlobalCustomEvent, EventOnMouseDown, Door>();
    AnimationEvents::Add<&Door::Open>();

    Node& hall = Templates::Make("scenes/Hall", container.Get<Scenes>().Kept());
    Ref<Door> door = hall.Find<Door>();
    EventManager::Fire(CustomEvent{"lift_called"});
    EventManager::Fire(CustomEvent{"lift_left"});
    // The node "silent" has no eventId, so its id is empty too; if the two were matched, a "c"
    // would be added here.
    EventManager::Fire(CustomEvent{""});
    EXPECT_EQ(door->opened, "a");
    // Press is private in EventOnMouseDown, so it is called through the base.
    PointerTarget& bell = *hall.Find<EventOnMouseDown>();
    bell.Press({0, 0});
    EXPECT_EQ(door->opened, "ab");
    EXPECT_EQ(log.errors, 1) << "there is no roof";
}

TEST(SceneRelays, TellWhatComesOntoTheirNodeAndWhatLeavesIt) {
    Container container;
    container.Single<Scenes>();
    AnimationEvents::Add<&Door::Open>();
    Node& hall = container.Get<Scenes>().Kept();
    Node& door = hall.AddChild("door");
    door.rect = {100, 0, 50, 50};
    // The door is a body as well, which shows that a volume does not notice its own node.
    door.Add<TriggerBody>();
    FromJson(R"({"onTriggerEnter": [{"call": "Door.Open"}]})", door.Add<OnTriggerEnterEvent>());
    FromJson(R"({"onTriggerExit": [{"call": "Door.Open", "with": "-"}]})", door.Add<OnTriggerExitEvent>());
    std::string& heard = door.Add<Door>().opened;
    auto add = [&](const char* name) -> Node& {
        Node& guest = hall.AddChild(name);
        guest.rect = {0, 0, 20, 20};
        guest.Add<TriggerBody>();
        return guest;
    };
    Node &zoe = add("zoe"), &max = add("max");
    auto told = [&] {
        heard.clear();
        Loop::Frame(0.1);
        return heard;
    };
    EXPECT_EQ(told(), "");
    // A guest 20 wide now spans 90 to 110 and touches the door, which spans 100 to 150. At 0 it
    // ended at 20, and at 200 it is beyond the door.
    zoe.position.x = max.position.x = 90;
    EXPECT_EQ(told(), "zoemax");
    EXPECT_EQ(told(), "") << "once for each time";
    zoe.position.x = 200;
    max.Destroy();
    // Only zoe's leaving is told: a destroyed body is dropped from the list without an Exit.
    EXPECT_EQ(told(), "-");
    zoe.position.x = 120;
    EXPECT_EQ(told(), "zoe");
    door.SetActive(false);
    EXPECT_EQ(told(), "");
    door.SetActive(true);
    // Disabling cleared the list of bodies inside, so zoe, who has not moved, enters anew.
    EXPECT_EQ(told(), "zoe") << "it finds whoever stands there";
}

}
