/*
 * Opens tooltips in a fixture and reads the nodes that appear. The first test goes through
 * ItemWidgetSimple and TooltipUtils::Explain, the second through the two prize bubbles. After each
 * showing or hiding, half a second runs before the nodes are looked at.
 */
#include "ui/items/TooltipUtils.h"
#include "tests/LoadGameState.h"
#include "ui/items/ItemWidget.h"
#include "ui/widgets/WidgetsFixture.h"

namespace velmora {

static ItemVisualData Item(std::string picture, int count) {
    // Both sizes get the same picture, so SpriteSmall tells the cells apart whichever size is in
    // use.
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
    // The second item has a count of 0 and must get no cell: five go in, four are expected.
    chest.InnerItems = std::make_shared<ItemsVisualData>(
        ItemsVisualData{.Visuals = {Item("🪙", 5), Item("💎", 0), Item("🚀", 1), Item("❤️", 2), Item("🛵", 3)}});
    Node& grid = *explain(chest).FindNode("items");
    std::string shown;
    for (const Ref<ItemWidgetSimple>& cell : grid.FindAll<ItemWidgetSimple>(false)) shown += cell->VisualData().SpriteSmall;
    EXPECT_EQ(shown, "🪙🚀❤️🛵");
    // Child 0 is the hidden prefab, so the cells are children 1 to 4. The first and third share a
    // line, and the fourth stands below.
    EXPECT_EQ(grid.Children()[1]->rect.y, grid.Children()[3]->rect.y);
    EXPECT_LT(grid.Children()[3]->rect.y, grid.Children()[4]->rect.y);   // three in a line

    slot.Get<TooltipSummoner>()->HideTooltip();
    Run(0.5);
    // The slot showed a chest before, and a single item without inner ones must now bring words
    // instead of the grid.
    EXPECT_TRUE(explain(Item("🪙", 5)).Get<TooltipContentText>());   // a slot that is used again
}

TEST_F(WidgetsFixture, APrizeShowsItsItemsEvenWhenItIsOne) {
    LoadGameState(container);
    Node& chest = Make(R"({"at": [0.5, 0.5, 0, 0], "size": [200, 200], "components": {"TournamentPresentBubbleSummoner": {}}})");
    auto& bubble = *chest.Get<TournamentPresentBubbleSummoner>();
    bubble.Set({{ItemIds::Crystals, 7}}, "For the winner");
    bubble.ShowTooltip();
    Run(0.5);
    Ref<TooltipContentItemsGrid> content = scenes.Kept().Find<TooltipContentItemsGrid>();
    ASSERT_EQ(content->node->FindAll<ItemWidgetSimple>(false).size(), 1u);
    EXPECT_EQ(content->node->FindAll<ItemWidgetSimple>(false)[0]->VisualData().ItemName, ItemIds::Crystals);
    EXPECT_EQ(content->node->FindNode("label")->box.text, "For the winner");

    ShowableRewardTooltip& fixed = *Make(R"({"active": false, "components": {"ShowableRewardTooltip": {}}})").Get<ShowableRewardTooltip>();
    // The second round fills a grid that was filled before. Two cells again mean that the old ones
    // were removed.
    for (int crystals : {1, 2}) {
        fixed.Toggle({{ItemIds::Crystals, crystals}, {ItemIds::Coins, 5}});
        Run(0.5);
        EXPECT_EQ(fixed.node->FindAll<ItemWidgetSimple>(false).size(), 2u);
        // The bubble is open, so this only closes it and the empty reward is never shown.
        fixed.Toggle({});
        Run(0.5);
        EXPECT_FALSE(fixed.IsActive());
    }
    // Without items and text, Set resets the summoner, and a tap has nothing to open.
    bubble.Set({});
    EXPECT_FALSE(bubble.IsInteractable());
}

}
