#include "ui/items/ItemWidget.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/PoppingResourceController.h"

namespace velmora {

static const bool areKnown = (ComponentTypes::Add<ItemWidgetSimple>(), true);

void ItemWidgetSimple::Describe(Fields& f) { f(FIELDS(image, textMesh, useBigSprite)); }

void ItemWidgetSimple::SetItemVisualData(const ItemVisualData& item) {
    itemVisual = item;
    image->SetSprite(useBigSprite ? item.SpriteBig : item.SpriteSmall);
    textMesh->SetText(item.CounterText);
    textMesh->SetActive(!item.CounterText.empty());
    SetTooltip();
}

void ItemWidgetSimple::SetTooltip() {
    const Ref<TooltipSummoner> tooltip = node->Get<TooltipSummoner>();
    if (!tooltip) return;
    if (!itemVisual.TooltipText.empty()) {
        auto said = std::make_shared<TooltipContentData_Text>();
        said->localizationText = itemVisual.TooltipText;
        tooltip->Init(std::move(said));
    } else if (!itemVisual.TooltipKey.empty()) tooltip->Init(itemVisual.TooltipKey, {{"COUNT", itemVisual.ItemCount}});
    else tooltip->Reset();
}

void ItemWidgetSimple::VisualizeRewarding() { popping.LaunchAsync({{image->node, itemVisual.ItemName, itemVisual.ItemCount, {}}}); }

}
