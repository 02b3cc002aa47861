/*
 * Checks that neighbours stand in the configured order although they are added in another one,
 * that a name without an entry counts as 0, and that a node without the component ends up behind
 * them.
 */
#include "ui/widgets/ConfiguredSiblingOrder.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/record/Json.h"
#include "state/configs/ApplicationConfig.h"
#include <gtest/gtest.h>

using namespace velmora;

TEST(ConfiguredSiblingOrder, NeighboursStandAsTheConfigurationSays) {
    Container container;
    SiblingOrdersDataSet orders;
    orders.sheetSiblingOrderDataList = {{"Shop", 3}, {"Album", 1}, {"Gifts", 4}};
    ApplicationConfig<SiblingOrdersDataSet> config(orders);
    container.Single(config);
    Scenes scenes;
    Node& column = scenes.Kept().AddChild();
    auto add = [&](const char* name) -> ConfiguredSiblingOrder& {
        Node& button = column.AddChild(name);
        // OnEnable looks up configName, so the node is switched on only once the name is set.
        button.SetActive(false);
        auto& order = button.Add<ConfiguredSiblingOrder>();
        order.configName = name;
        button.SetActive(true);
        return order;
    };
    auto names = [&] {
        std::string all;
        for (const Node* child : column.Children()) all += child->name + " ";
        return all;
    };
    column.AddChild("Foot");
    add("Shop");
    add("Gifts");
    add("Album");
    add("Unnamed");
    // The orders are 0, 1, 3 and 4.
    EXPECT_EQ(names(), "Unnamed Album Shop Gifts Foot ");
}
