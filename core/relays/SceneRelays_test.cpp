#include "core/relays/SceneRelays.h"
#include "core/EventManager.h"
#include "core/events/SceneEvents.h"
#include "core/relays/GameObjectFilter.h"
#include "engine/LogRecorder.h"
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
    EventManager::Fire(CustomEvent{""});
    EXPECT_EQ(door->opened, "a");
    PointerTarget& bell = *hall.Find<EventOnMouseDown>();
    bell.Press({0, 0});
    EXPECT_EQ(door->opened, "ab");
    EXPECT_EQ(log.errors, 1) << "there is no roof";
}

}
