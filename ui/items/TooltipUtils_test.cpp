#include "ui/items/ItemWidget.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/WidgetsFixture.h"

namespace velmora {

static ItemVisualData Item(std::string picture, int count) {
    return {.SpriteBig = picture, .SpriteSmall = picture, .ItemCount = count, .TooltipKey = "Tooltips/Coins", .CounterText = "x"};
}

TEST_F(WidgetsFixture, AChestsTooltipShowsWhatIsInIt) {
    Node& slot = Make(R"({"at": [0.5, 0.5, 0, 0], "size": [200, 200], "components": {"ItemWidgetSimple": {}, "TooltipSummoner": {}},
        "children": [{"part": "image"}, {"part": "textMesh"}]})");
    auto explain = [&](const ItemVisualData& item) -> Node& {
        slot.Get<ItemWidgetSimple>()->SetItemVisualData(item);
        slot.Get<TooltipSummoner>()->ShowTooltip();
        Run(0.5);
        return *scenes.Kept().Find<TooltipContent>()->node;
    };
    ItemVisualData chest = Item("🎁", 1);
    chest.InnerItems = std::make_shared<ItemsVisualData>(
        ItemsVisualData{.Visuals = {Item("🪙", 5), Item("💎", 0), Item("🚀", 1), Item("❤️", 2), Item("🛵", 3)}});
    Node& grid = explain(chest);
    std::string shown;
    for (const Ref<ItemWidgetSimple>& cell : grid.FindAll<ItemWidgetSimple>(false)) shown += cell->VisualData().SpriteSmall;
    EXPECT_EQ(shown, "🪙🚀❤️🛵");
    EXPECT_EQ(grid.Children()[1]->rect.y, grid.Children()[3]->rect.y);
    EXPECT_LT(grid.Children()[3]->rect.y, grid.Children()[4]->rect.y);   // three in a line

    slot.Get<TooltipSummoner>()->HideTooltip();
    Run(0.5);
    EXPECT_TRUE(explain(Item("🪙", 5)).Get<TooltipContentText>());   // a slot that is used again
}

}
