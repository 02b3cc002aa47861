/*
 * Puts five made-up features into rows of different places, limits and heights, and reads the
 * names of the row's children to see who was chosen. Their templates are written to files first,
 * because the controller makes each view from its template.
 */
#include "ui/external/ExternalWidgets.h"
#include "engine/ui/ComponentTypes.h"
#include "tests/LoadGameState.h"
#include "ui/widgets/WidgetsFixture.h"
#include <set>

namespace velmora {

namespace {

// Collects the names in one static string, so animations from every row end up together.
struct Shown : ExternalWidgetView {
    Task<> PlayShowAnim() override {
        played += node->name + " ";
        co_return;
    }
    static inline std::string played;
};

struct Feature : IExternalWidget {
    explicit Feature(std::string_view type) : type(type) {}
    std::string_view WidgetType() const override { return type; }
    bool CheckCanBeShowed(WidgetPlace) override { return isWilling; }
    std::string GetTemplate(WidgetPlace) override { return Format("widgets/Tried{0}", type); }
    const std::string_view type;
    bool isWilling = true;
};

}

TEST_F(WidgetsFixture, FeaturesShareAScreenByTheirImportance) {
    LoadGameState(container);
    ComponentTypes::Add<Shown>();
    Feature features[] = {Feature("Tournament"), Feature("Dodoz"), Feature("Holiday"), Feature("July4"), Feature("PetShow")};
    for (Feature& feature : features) {
        container.Single(feature).As<IExternalWidget>();
        // Tournament is 50 high, the others 250, so only it fits beside another one in a low row.
        WriteWhole(folder / Format("widgets/Tried{0}.json", feature.type),
                   Format(R"({"name": "{0}", "size": [100, {1}], "components": {"Shown": {}}})", feature.type,
                          feature.type == "Tournament" ? 50 : 250));
    }
    auto make = [this](std::string_view place, int limit, int height = 0) -> Node& {
        return Make(Format(
            R"({"name": "row", "maxHeight": {2}, "components": {"ExternalWidgetsController": {"place": "{0}", "row": "#row", "widgetsLimit": {1},
            "priorityConfigs": [{"widgetType": "Holiday", "priority": 5, "incompatibleWidgets": ["Dodoz"]}, {"widgetType": "July4", "priority": 9},
                {"widgetType": "PetShow", "priority": 7, "displayPlaces": ["LobbyCoreLeftWidgets"]}]}}})",
            place, limit, height));
    };
    auto shown = [this](Node& row) {
        Run(0.1);
        std::string names;
        for (Node* view : row.Children()) names += view->name + " ";
        return names;
    };
    Node &win = make("WinWindow", 3), &lobby = make("LobbyCoreLeftWidgets", -1);
    // PetShow is open only in the lobby, and Holiday refuses Dodoz. Tournament has no config, so
    // it comes last.
    EXPECT_EQ(shown(win), "July4 Holiday Tournament ");
    EXPECT_EQ(shown(lobby), "July4 PetShow Holiday Tournament ");
    EXPECT_EQ(Shown::played, shown(win)) << "in the lobby nothing moves";
    EXPECT_EQ(shown(make("WinWindow", 0)), "");

    // July4 takes 250 of 300. With Holiday it would be 500, a scale of 0.6 and below 0.72; with
    // Tournament it is 300 and fits.
    EXPECT_EQ(shown(make("WinWindow", 2, 300)), "July4 Tournament ") << "another one is too high";

    std::set<std::string> two;
    for (int opened = 0; opened < 30; ++opened) two.insert(shown(make("WinWindow", 2)));
    // July4 keeps the first place, while Holiday and Tournament swap the second with each opening.
    EXPECT_EQ(two, (std::set<std::string>{"July4 Holiday ", "July4 Tournament "})) << "the last place is taken in turns";

    // Without Holiday nobody refuses Dodoz any more, and the open row is rebuilt by the callback
    // alone.
    features[2].isWilling = false;
    features[2].OnNeedCheckDisplayWidget();
    EXPECT_EQ(shown(win), "July4 Tournament Dodoz ");
}

}
