/*
 * Decides what a tooltip about items contains and fills it. Explain chooses between a grid, a
 * special picture and plain words, and hands the data to a summoner; the content classes cast that
 * data to the type they can show. The two prize bubbles prepare their data with DescribePrize
 * instead and use the grid even for a single item.
 */
#include "ui/items/TooltipUtils.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "ui/items/ItemWidget.h"
#include "ui/items/UICashDataProvider.h"
#include <algorithm>

namespace velmora {

template struct Components<TooltipContentItemsGrid, TooltipContentSpecialItem, TournamentPresentBubbleSummoner, ShowableRewardTooltip>;

void TooltipContentItemsGrid::Describe(Fields& f) { f(FIELDS(items, itemPrefab, label)); }

void TooltipContentItemsGrid::Init(const TooltipContentData& data) {
    itemPrefab->SetActive(false);
    const auto* given = dynamic_cast<const TooltipContentData_DataSet*>(&data);
    // Data of another type leaves the content as it was, apart from the hidden prefab.
    if (!given) return;
    const float columns = std::clamp(float(given->data.size()), 1.f, 3.f), gap = items->box.gap;
    // A line holds one gap fewer than it has cells. With cells 100 wide and a gap of 10, five
    // items are held to three columns: 3 * 110 - 10 = 320, so the fourth cell starts a new line.
    items->box.maxWidth = columns * (itemPrefab->node->box.size.x + gap) - gap;
    // Walks a copy of the child list, since destroying nodes may change the list itself. The
    // prefab is spared because the new cells are copied from it.
    for (Node* old : std::vector(items->Children()))
        if (old != itemPrefab->node) old->Destroy();
    for (const ItemVisualData& item : given->data) {
        if (item.ItemCount == 0) continue;
        ItemWidgetSimple& cell = Templates::Copy(*itemPrefab, *items);
        cell.SetItemVisualData(item);
        cell.SetActive(true);
    }
    label->SetActive(!given->text.empty());
    label->SetText(given->text);
}

void TooltipContentSpecialItem::Describe(Fields& f) { f(FIELDS(image, titleText, nameText)); }

void TooltipContentSpecialItem::Init(const TooltipContentData& data) {
    const auto* given = dynamic_cast<const TooltipContentData_SpecialItem*>(&data);
    if (!given) return;
    image->SetSprite(given->item.SpriteBig);
    titleText->SetTerm(given->titleTerm);
    // For a special item the tooltip key serves as its name.
    nameText->SetTerm(given->item.TooltipKey);
}

/// How the items of a prize look in a bubble.
static std::shared_ptr<TooltipContentData_DataSet> DescribePrize(const CashData& reward, std::string_view branch) {
    UICashDataProvider& visuals = Inject();
    auto shown = std::make_shared<TooltipContentData_DataSet>();
    shown->data = visuals.GetItemsVisualData(reward, branch);
    for (ItemVisualData& item : shown->data) {
        // A cell that doesn't use big sprites then shows the big picture too.
        if (item.ItemType == ItemIds::ItemType::WardrobeItem) item.SpriteSmall = item.SpriteBig;
        // Replaces whatever counter text the provider chose with the bare number.
        if (item.ItemName == ItemIds::BonusHotelKey) item.CounterText = std::to_string(item.ItemCount);
    }
    return shown;
}

void TournamentPresentBubbleSummoner::Set(const CashData& reward, std::string additionalText, std::string_view branch) {
    auto shown = DescribePrize(reward, branch);
    shown->text = std::move(additionalText);
    // A text alone is enough for a bubble. The check reads shown->text because additionalText has
    // been moved from by now.
    if (shown->data.empty() && shown->text.empty()) return Reset();
    Init(std::move(shown));
}

void ShowableRewardTooltip::Describe(Fields& f) {
    ShowableTooltipWidget::Describe(f);
    f(FIELDS(rewardWidget));
}

void ShowableRewardTooltip::Toggle(const CashData& reward, float autoHideDelay) {
    // The reward matters only when the bubble is hidden. In any other state the call goes to the
    // base class and the reward is ignored.
    if (CurrentState() == State::Hidden) Show(reward, autoHideDelay);
    else ShowableTooltipWidget::Toggle(autoHideDelay);
}

void ShowableRewardTooltip::Show(const CashData& reward, float autoHideDelay) {
    rewardWidget->Init(*DescribePrize(reward, "Core"));
    ShowableTooltipWidget::Show(autoHideDelay);
}

void TooltipUtils::Explain(TooltipSummoner& summoner, const std::vector<ItemVisualData>& items) {
    if (items.empty()) return summoner.Reset();
    if (items.size() > 1) {
        auto set = std::make_shared<TooltipContentData_DataSet>();
        set->data = items;
        return summoner.Init(std::move(set));
    }
    const ItemVisualData& item = items.front();
    for (const auto& [kind, title] : {std::pair(ItemIds::ItemType::Pets, "Pets/Title/default_pet"),
                                      {ItemIds::ItemType::WardrobeItem, "Pets/Wardrobe/WindowName"}}) {
        if (item.ItemType != kind) continue;
        auto special = std::make_shared<TooltipContentData_SpecialItem>();
        special->item = item;
        special->titleTerm = title;
        return summoner.Init(std::move(special));
    }
    // A ready text wins over the key. With the key, the count goes along as COUNT, so five coins
    // pass 5.
    if (item.TooltipText.empty()) return summoner.Init(item.TooltipKey, {{"COUNT", item.ItemCount}});
    auto words = std::make_shared<TooltipContentData_Text>();
    words->localizationText = item.TooltipText;
    summoner.Init(std::move(words));
}

}
