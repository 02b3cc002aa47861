/*
 * Checks the lookup by tag with two nodes that share one tag and each have a child of the same
 * name.
 */
#include "ui/scenes/Waypoint.h"
#include "engine/LogRecorder.h"
#include "engine/object/Scenes.h"
#include "engine/record/Fields.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(Waypoint, FindsActiveNodesByTheirTagAndThoseBelow) {
    Scenes scenes;
    Node& bar = scenes.Kept().AddChild("old bar");
    Node& newBar = scenes.Kept().AddChild("new bar");
    for (Node* node : {&bar, &newBar}) {
        FromJson(R"({"tag": "bar"})", node->Add<Waypoint>());
        node->AddChild("stool");
    }
    EXPECT_EQ(Waypoint::GetAll("bar").size(), 2);
    // With one bar off, the random choice has a single candidate, so the results below are
    // certain.
    bar.SetActive(false);
    EXPECT_EQ(Waypoint::Get("bar"), Ref<Node>(&newBar));
    EXPECT_EQ(Waypoint::Get("bar/stool"), newBar.FindNode("stool"));

    LogRecorder log;
    for (auto tag : {"kitchen", "bar/lamp", ""}) EXPECT_FALSE(Waypoint::Get(tag)) << tag;
    // Three lookups give two lines, because an empty tag returns before the warning.
    EXPECT_EQ(log.text, "Waypoint kitchen not found\nWaypoint bar/lamp not found\n");
}

}
