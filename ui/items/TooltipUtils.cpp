#include "ui/items/TooltipUtils.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "ui/items/ItemWidget.h"
#include "ui/tooltips/TooltipSummoner.h"
#include <algorithm>

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<TooltipContentItemsGrid>(), true);

void TooltipContentItemsGrid::Describe(Fields& f) { f(FIELDS(itemPrefab)); }

void TooltipContentItemsGrid::Init(const TooltipContentData& data) {
    itemPrefab->SetActive(false);
    const auto* given = dynamic_cast<const TooltipContentData_DataSet*>(&data);
    if (!given) return;
    const float columns = std::clamp(float(given->data.size()), 1.f, 3.f), gap = node->box.gap;
    node->box.maxWidth = columns * (itemPrefab->node->box.size.x + gap) - gap;
    for (const ItemVisualData& item : given->data) {
        if (item.ItemCount == 0) continue;
        ItemWidgetSimple& cell = Templates::Copy(*itemPrefab, *node);
        cell.SetItemVisualData(item);
        cell.SetActive(true);
    }
}

void TooltipUtils::Explain(TooltipSummoner& summoner, const std::vector<ItemVisualData>& items) {
    if (items.empty()) return summoner.Reset();
    if (items.size() > 1) {
        auto set = std::make_shared<TooltipContentData_DataSet>();
        set->data = items;
        return summoner.Init(std::move(set));
    }
    const ItemVisualData& item = items.front();
    if (item.TooltipText.empty()) return summoner.Init(item.TooltipKey, {{"COUNT", item.ItemCount}});
    auto words = std::make_shared<TooltipContentData_Text>();
    words->localizationText = item.TooltipText;
    summoner.Init(std::move(words));
}

}
