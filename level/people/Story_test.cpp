/*
 * Tests the story steps by running small trees in a staged hotel. The fixture turns a JSON root
 * and its variables into a behaviour file, starts it on a new "story" node and lets time pass, so
 * a test can look at the result at once. Stopping the returned tree shows whether a step puts
 * things back as they were.
 */
#include "core/utils/ObjectPool.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/value/GlobalVariables.h"
#include "level/hud/TestStage.h"
#include "level/people/CharacterMarker.h"
#include "level/people/GuestAsset.h"
#include "level/people/Servant.h"
#include "level/stations/TimedInteractable.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Story : TestStage {
    Ref<BehaviorTree> Tell(const std::string& root, const std::string& variables = "{}") {
        BehaviorTree& tree = hotel.AddChild("story").Add<BehaviorTree>();
        tree.SetExternalBehavior(Write(root, variables));
        tree.Start();
        // Long enough for the short steps told here, such as a scroll of 0.1, to be over when Tell
        // returns; an Idle root is still running then.
        Run(0.3);
        return &tree;
    }
    BehaviorFile Write(const std::string& root, const std::string& variables) {
        static int count = 0;   // files are read once
        const std::string name = "Story" + std::to_string(++count);
        TemporaryAssets assets;
        // The first call writes trees/Story1.json, the next one trees/Story2.json. For the root
        // "Idle" and no variables it holds {"variables": {}, "root": "Idle"}.
        WriteWhole(assets / ("trees/" + name + ".json"), R"({"variables": )" + variables + R"(, "root": )" + root + "}");
        BehaviorFile file{name};
        // Reaches for the contents while the temporary assets are still in scope; after the return
        // the file can't be counted on.
        file.operator->();
        return file;
    }
};

}

TEST_F(Story, StaffBehaveAsGuestsUntilItEnds) {
    Ref<Servant> bellboy =
        Make(R"({"template": "hotels/servant", "data": {"role": "Bellboy", "home": ""}})").Get<Servant>();
    // Remembered before the story begins, since the conversion puts another behaviour in its
    // place.
    const std::string work = bellboy->LogicBehavior->ExternalBehavior().Name();
    Ref<BehaviorTree> story = Tell(R"({"Sequence": [{"ConvertToGuest": "Bellboy", "behavior": "InitialGuest"}, "Idle"]})");
    EXPECT_FALSE(Servant::GetServant(ServantRole::Bellboy));
    EXPECT_EQ(Guest::EnabledGuests().size(), 1u);
    story->Stop();
    Run(0.1);
    EXPECT_EQ(Servant::GetServant(ServantRole::Bellboy), bellboy);
    EXPECT_FALSE(bellboy->node->Get<Guest>());
    EXPECT_EQ(bellboy->LogicBehavior->ExternalBehavior().Name(), work);
    EXPECT_TRUE(bellboy->LogicBehavior->IsStarted());
}

TEST_F(Story, GuestsComeWithoutADirectorAndHearWhatAllAreTold) {
    container.Single<GuestsAssetsList>();
    Make(R"({"flow": "Free", "components": {"ObjectPool": {"sample": "#guest"}, "Waypoint": {"tag": "guest-pool"}}, "children": [
        {"template": "hotels/guest", "name": "guest", "active": false}]})");
    Tell(R"({"SpawnGuest": [], "guestAsset": "FilmStar", "addMarkers": ["SpecialGuest"]})");
    // An ASSERT, because the next lines index the first guest and must not run on an empty list.
    ASSERT_EQ(Guest::EnabledGuests().size(), 1u);
    Node& star = *Guest::EnabledGuests()[0]->node;
    BehaviorTree& guest = *Guest::EnabledGuests()[0]->LogicBehavior;
    guest.SetExternalBehavior(Write(R"({"WaitForEvent": "alarm", "storedValues": ["$heard"]})", R"({"int heard": 0})"));
    guest.Start();
    // The guest has to be waiting before the alarm is sent, as an event is not kept for those who
    // listen later. His tree then copies the sender's floor, 3, into its own variable heard.
    Run(0.1);
    Tell(R"({"SendEventToAllGuests": "alarm", "arguments": ["$floor"]})", R"({"int floor": 3})");
    EXPECT_EQ(guest.Value<int>("heard"), 3);
    EXPECT_TRUE(CharacterMarker::HasAnyMark(star, {CharacterMark::Guitar, CharacterMark::SpecialGuest}));
    star.SetActive(false);
    Run(0.1);
    star.SetActive(true);
    EXPECT_FALSE(CharacterMarker::HasAnyMark(star, {CharacterMark::SpecialGuest})) << "those were of his last visit";
}

TEST_F(Story, StationsTakeAsLongAsItWantsAndAreThemselvesAgain) {
    auto& stove = *Make(R"({"components": {"Waypoint": {"tag": "stove"}, "TimedInteractable": {"operationTime": {"value": 2}}}})")
                       .Get<TimedInteractable>();
    Ref<BehaviorTree> story = Tell(R"({"OverrideOperationTime": "stove", "time": 0.5})");
    EXPECT_EQ(stove.OperationTime(), 0.5f);
    story->Stop();
    EXPECT_EQ(stove.OperationTime(), 2);
}

TEST_F(Story, AsksStaffAndStationsAndBurnsWhatIsThere) {
    Ref<Servant> bellboy = Make(R"({"template": "hotels/servant", "data": {"role": "Bellboy", "home": ""}})").Get<Servant>();
    Node& stove = Make(R"({"name": "stove", "components": {"Waypoint": {"tag": "stove"}, "FuelTank": {"defaultValue": 2},
        "TimedInteractable": {"useConditions": ["#fuel"]}}, "children": [
            {"name": "fuel", "components": {"FuelIsNotEmptyCondition": {"fuelTank": "#stove"}}},
            {"name": "hatch", "active": false, "components": {"ManualProducer": {"result": "juice"}}}]})");
    // Set by hand, without a queue or an Interact step, so that the first question has a station
    // to find.
    bellboy->CurrentTask = stove.Get<Interactable>();
    GlobalVariables::Set("bellboy", *bellboy->node);
    // Each question gets a tree of its own, so found and seconds start afresh, while the stove and
    // its fuel carry over from one question to the next.
    auto ask = [&](const char* question) {
        Ref<BehaviorTree> story = Tell(question, R"({"global object bellboy": null, "object found": null, "float seconds": 0})");
        const Ref<Node> found = story->Value<Ref<Node>>("found");
        return Format("{0} {1} {2}", ToText(story->Status()), found ? found->name : "-", story->Value<float>("seconds"));
    };
    // The order matters. The tank starts with 2, so CanInteractNow succeeds; taking 3 empties it,
    // after which both a further ConsumeFuelTank and CanInteractNow fail. The hatch is found
    // although it is inactive.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"GetServantCurrentTask": "$bellboy", "resultTask": "$found"})", "Success stove 0"},
        {R"({"GetItemGiver": "stove", "result": "$found"})", "Success hatch 0"},
        {R"({"GetItemGiver": "$bellboy", "result": "$found"})", "Failure - 0"},
        {R"({"InplaceableFloatToSharedFloat": {"value": 3}, "result": "$seconds"})", "Success - 3"},
        {R"({"CanInteractNow": "stove"})", "Success - 0"},
        {R"({"ConsumeFuelTank": "stove", "amount": 3})", "Success - 0"},   // more than there is, as a station may
        {R"({"ConsumeFuelTank": "stove"})", "Failure - 0"},
        {R"({"CanInteractNow": "stove"})", "Failure - 0"}};
    for (const auto& [question, answer] : cases) EXPECT_EQ(ask(question), answer) << question;
}

TEST_F(Story, ScrollsAListToAnyOfItsThings) {
    Node& list = *Make(R"({"children": [{"name": "list", "gap": 0, "maxHeight": 100, "children": [
        {"size": [100, 100]}, {"size": [100, 100]}, {"size": [100, 100]}]}]})")
                      .FindNode("list");
    GlobalVariables::Set("list", list);
    // Three things of 100 in a window of 100 leave 200 to scroll. Index 1 starts at 100, and -1
    // goes to the end, 200. Index 3 fails and leaves the scroll where the case before it put it,
    // at 100.
    const std::pair<int, float> cases[] = {{-1, 200}, {0, 0}, {1, 100}, {3, 100}};   // there is no fourth one
    for (const auto& [index, scroll] : cases) {
        Ref<BehaviorTree> story = Tell(R"({"CenterOnChild": "$list", "duration": 0.1, "childIndex": )" + std::to_string(index) + "}",
                                       R"({"global object list": null})");
        EXPECT_EQ(list.scroll.y, scroll) << index;
        EXPECT_EQ(story->Status(), index < 3 ? TaskStatus::Success : TaskStatus::Failure);
    }
}

}
