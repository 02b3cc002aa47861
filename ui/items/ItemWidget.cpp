/*
 * Puts one item's look on the screen, either on its own image and text or by handing it to one of
 * several child widgets. SetItemVisualData has to come first: the simple widget keeps the item,
 * which its tooltip and its popping read later, and the overridable one picks the target that its
 * other methods forward to. Until a target is picked, these give empty data or do nothing.
 */
#include "ui/items/ItemWidget.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "ui/items/TooltipUtils.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/PoppingResourceController.h"

namespace velmora {

template struct Components<ItemWidgetOverridable, ItemWidgetSimple>;

void ItemWidgetSimple::Describe(Fields& f) { f(FIELDS(image, textMesh, useBigSprite)); }

void ItemWidgetSimple::SetItemVisualData(const ItemVisualData& item) {
    itemVisual = item;
    image->SetSprite(useBigSprite ? item.SpriteBig : item.SpriteSmall);
    textMesh->SetText(item.CounterText);
    textMesh->SetActive(!item.CounterText.empty());
    SetTooltip();
}

/// A chest shows what is in it.
void ItemWidgetSimple::SetTooltip() {
    const Ref<TooltipSummoner> tooltip = node->Get<TooltipSummoner>();
    if (!tooltip) return;
    if (itemVisual.InnerItems) TooltipUtils::Explain(*tooltip, itemVisual.InnerItems->Visuals);
    else TooltipUtils::Explain(*tooltip, {itemVisual});
}

void ItemWidgetSimple::VisualizeRewarding() { popping.LaunchAsync({{image->node, itemVisual.ItemName, itemVisual.ItemCount, {}}}); }

void ItemWidgetOverridable::Describe(Fields& f) { f(FIELDS(widgetsParent)); }

const ItemVisualData& ItemWidgetOverridable::VisualData() const {
    static const ItemVisualData none;
    return targetWidget ? targetWidget->VisualData() : none;
}

Ref<Node> ItemWidgetOverridable::FindWidget(const ItemVisualData& item) const {
    // The keys are the outer loop, so a better key wins over an earlier child. With the children
    // "Boosters" and "Rocket", the booster Rocket gets "Rocket", though "Boosters" stands first.
    for (std::string_view key :
         {std::string_view(item.ItemName), ToText(item.ItemType), std::string_view(item.Valuation), std::string_view("Default")})
        for (Node* widget : widgetsParent->Children())
            if (widget->name == key) return widget;
    return {};
}

void ItemWidgetOverridable::SetItemVisualData(const ItemVisualData& item) {
    const Ref<Node> chosen = FindWidget(item);
    // Returns before anything is switched, so the widget chosen for the last item stays in use.
    if (!chosen) return Log::Error("No widget for {0}, and no default one", item.ItemName);
    for (Node* widget : widgetsParent->Children()) widget->SetActive(widget == &*chosen);
    targetWidget = chosen->Get<ItemWidgetBase>();
    targetWidget->SetItemVisualData(item);
}

void ItemWidgetOverridable::VisualizeRewarding() {
    if (targetWidget) targetWidget->VisualizeRewarding();
}

}
