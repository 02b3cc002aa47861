/*
 * Builds a row of widgets from a reward. SetReward turns the reward into visuals, drops what is
 * shown elsewhere and adjusts some texts; SetItemVisualData then orders them, lets TakeBigItems
 * move some into fixed places and copies a sample for each one left. The copies in widgets are
 * destroyed at the next call, while samples and bigItems stay and are only switched on or off.
 */
#include "ui/items/SimpleRewardWidget.h"
#include "engine/asset/Texts.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "ui/items/UICashDataProvider.h"
#include <algorithm>

namespace velmora {

template struct Components<SimpleRewardWidget>;

void SimpleRewardWidget::Describe(Fields& f) { f(FIELDS(samples, bigItems, big, shownElsewhere, orderer)); }

void SimpleRewardWidget::SetReward(const CashData& reward, std::string_view branch) {
    UICashDataProvider& visuals = Inject();
    Texts& texts = Inject();
    std::vector<ItemVisualData> items = visuals.GetItemsInShowingOrder(reward, branch);
    std::erase_if(items, [this](const ItemVisualData& item) { return std::ranges::count(shownElsewhere, item.ItemName) > 0; });
    for (ItemVisualData& item : items) {
        if (item.ItemType == ItemIds::ItemType::Tokens) item.TooltipKey = "Tokens/Tooltip/Incomplete";
        if (item.ItemType == ItemIds::ItemType::Avatar) item.CounterText = texts.Get("Tooltips/Chest/Avatar");
    }
    SetItemVisualData(std::move(items));
}

void SimpleRewardWidget::TakeBigItems(std::vector<ItemVisualData>& items) {
    // Each place goes through the names in big from the start, and the item it takes leaves the
    // list. With "Boosters" in big and two places, Rocket and Staff each get one.
    for (const Ref<ItemWidgetBase>& place : bigItems) {
        auto found = items.end();
        for (auto wanted = big.begin(); wanted != big.end() && found == items.end(); ++wanted)
            found = std::ranges::find_if(
                items, [&](const ItemVisualData& item) { return item.ItemName == *wanted || ToText(item.ItemType) == *wanted; });
        place->SetActive(found != items.end());
        if (found == items.end()) continue;
        place->SetItemVisualData(*found);
        items.erase(found);
    }
}

void SimpleRewardWidget::SetItemVisualData(std::vector<ItemVisualData> items) {
    for (const Ref<ItemWidgetBase>& old : std::exchange(widgets, {})) old->node->Destroy();
    for (const Ref<ItemWidgetBase>& sample : samples) sample->SetActive(false);
    // Has to come before TakeBigItems, which may empty the list: a row with nothing but big items
    // must stay active.
    SetActive(!items.empty());
    orderer.OrderItemVisualsInPlace(items);
    TakeBigItems(items);
    if (samples.empty()) return;   // the template shows none
    for (const ItemVisualData& item : items) {
        // The number of items left picks one sample for the whole row. With three samples, two
        // items use samples[1] and five use samples[2].
        widgets.push_back(&Templates::Copy(*samples[std::min(items.size(), samples.size()) - 1], *node));
        widgets.back()->SetItemVisualData(item);
        // The samples were switched off above, so a copy is switched on explicitly.
        widgets.back()->SetActive(true);
    }
}

std::string SimpleRewardWidget::FirstPicture() const { return widgets.empty() ? "" : widgets[0]->VisualData().SpriteBig; }

void SimpleRewardWidget::VisualizeRewarding() {
    for (const Ref<ItemWidgetBase>& place : bigItems)
        if (place->IsActive()) place->VisualizeRewarding();
    for (const Ref<ItemWidgetBase>& widget : widgets) widget->VisualizeRewarding();
}

}
