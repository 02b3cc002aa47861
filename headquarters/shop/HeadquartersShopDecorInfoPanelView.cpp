/*
 * Fills the panel that describes one shop lot: its look, what it yields, its price and what still
 * locks it. SetModel stores the lot and redraws everything from the state of the house and wallet
 * at that moment, so a later change shows only after another call. It must also come before a
 * press, since Press reads the stored lot. Both purchase buttons end in Press, which toggles the
 * tooltip of a locked lot or raises PurchaseButtonClicked; payment is left to the listener.
 */
#include "headquarters/shop/HeadquartersShopDecorInfoPanelView.h"
#include "core/time/TimeSpanExtensions.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "headquarters/Headquarters.h"
#include "headquarters/shop/HotelPreviewCard.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/wallet/WalletController.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/tooltips/ShowableTooltipWidget.h"

namespace velmora {

template struct Components<HeadquartersShopDecorInfoPanelView>;

void HeadquartersShopDecorInfoPanelView::Describe(Fields& f) {
    f(FIELDS(preview, decorTittleText, description, product, productIcon, productCount, decorTimerText, decorUnlockDescriptionPanel));
    f(FIELDS(flipPanelController, hotelPreviewPanel));
    f(FIELDS(decorUnlockDescriptionText, purchaseButton, freePurchaseButton, prices, purchaseCompletedIndicator, lockedByConditionTooltip));
}

void HeadquartersShopDecorInfoPanelView::OnEnable() {
    lockedByConditionTooltip->FastHide();
    // Both buttons share one handler, as ShowPrice never has more than one of them active.
    Listen<&HeadquartersShopDecorInfoPanelView::Press>(purchaseButton->OnClick);
    Listen<&HeadquartersShopDecorInfoPanelView::Press>(freePurchaseButton->OnClick);
}

void HeadquartersShopDecorInfoPanelView::SetModel(const HQShopItem& shown) {
    // Only the address is kept, so the lot must outlive its time in this panel.
    lot = &shown;
    const DecorStateData& look = house.SoldLook(*lot);
    flipPanelController->ForceEnableInfoPanel();
    preview->SetSprite(house.Picture("", look.id));
    decorTittleText->SetTerm("HQ/ShopHQ/Tittle/" + look.id);
    description->SetTerm("HQ/ShopHQ/Text/" + look.id);
    ShowProduct();
    ShowPrice();
    // A purchased lot counts as complete even if its unlock conditions do not hold.
    const bool isMissing = !house.IsPurchased(*lot) && !house.IsUnlocked(*lot);
    decorUnlockDescriptionPanel->SetActive(isMissing);
    decorUnlockDescriptionPanel->isInteractable = !house.IsReachable(*house.data.FindDecor(look.id));   // it tells how floors open
    if (isMissing) decorUnlockDescriptionText->SetText(WhatIsMissing());
}

CashData MainSingleReward(const Headquarters& house, const HQShopItem& lot) {
    // A generator is represented by the first of its rewards, so that list must not be empty.
    // Anything else falls through to the prestige points of the lot.
    if (const DecorGeneratorStateData* made = house.data.FindGenerator(house.SoldLook(lot).id)) return made->rewards.front();
    return {{ItemIds::HeadquartersPrestigePoint, lot.Reward.GetItemAmount(ItemIds::HeadquartersPrestigePoint)}};
}

void HeadquartersShopDecorInfoPanelView::ShowProduct() {
    const DecorGeneratorStateData* made = house.data.FindGenerator(house.SoldLook(*lot).id);
    UICashDataProvider& visuals = Inject();
    const CashData shown = MainSingleReward(house, *lot);
    hotelPreviewPanel->SetData(shown);
    const std::vector<ItemVisualData> items = visuals.GetItemsVisualData(shown, "Core");
    product->SetActive(!items.empty());
    // Nothing to picture means the whole product block stays hidden, and front() below is not
    // reached.
    if (items.empty()) return;
    Texts& texts = Inject();
    productIcon->SetSprite(items.front().SpriteSmall);
    // A generator shows the counter text of its item; prestige points show as a gain, so 15
    // becomes "+15".
    productCount->SetText(made ? items.front().CounterText : Format("+{0}", items.front().ItemCount));
    decorTimerText->SetActive(made != nullptr);
    // The duration is in seconds and is turned into localized text before it goes into the term.
    if (made) decorTimerText->SetTerm("HQ/Shop/Every", {{"time", ToPrettyLocalizedSeconds(TimeSpan::FromSeconds(made->duration), texts)}});
}

void HeadquartersShopDecorInfoPanelView::ShowPrice() {
    // Exactly one of three things shows: the purchased mark, the free button for an empty price,
    // or the button with a price.
    const bool isPurchased = house.IsPurchased(*lot), isFree = lot->Price.IsEmpty();
    purchaseButton->SetActive(!isPurchased && !isFree);
    freePurchaseButton->SetActive(!isPurchased && isFree);
    purchaseCompletedIndicator->SetActive(isPurchased);
    // The skin is only a hint. A button that looks off still reaches Press, where a locked lot
    // opens the tooltip and one that costs too much goes on to the listener.
    purchaseButton->SetSkin(house.IsUnlocked(*lot) && wallet.CanAfford(lot->Price) ? "green" : "off");
    UICashDataProvider& visuals = Inject();
    const std::vector<ItemVisualData> items = visuals.GetItemsVisualData(lot->Price, "Core");
    for (std::size_t i = 0; i < prices.size(); ++i) {
        prices[i]->SetActive(i < items.size());
        // Spare price texts are hidden and otherwise left alone: with three texts and two items,
        // the third is switched off.
        if (i >= items.size()) continue;
        prices[i]->node->box.sprite = items[i].SpriteSmall;
        prices[i]->SetText(Format("{0}", items[i].ItemCount));
    }
}

/// A line for each floor to be opened and each level to be won. What has no words is left out.
std::string HeadquartersShopDecorInfoPanelView::WhatIsMissing() const {
    Texts& texts = Inject();
    HotelLocationInfosFacade& hotels = Inject();
    std::string lines;
    for (const ConditionContainer& conditions : lot->UnlockConditions)
        for (const ConditionData& condition : conditions.conditionList) {
            std::string line;
            // The first comparison value is enough here; a condition without any gives an empty
            // string instead of reading front() of an empty list.
            const std::string value = condition.comparisonValues.empty() ? "" : condition.comparisonValues.front();
            if (condition.RuntimeId() == "Headquarters_FloorAvailable") {
                // The floor's id comes from argValue, and from the comparison value only when
                // argValue is empty. An id that matches no floor adds no line.
                const FloorData* floor = house.data.FindFloor(condition.argValue.empty() ? value : condition.argValue);
                if (floor && !(house.IsOpen(floor->id) && floor->index <= 1))
                    line = texts.Get("HQ/Shop/UnlockCondition/FloorAvailable", {{"floor", floor->index}});
            } else if (condition.RuntimeId() == "Hotel_Level") {
                const LevelId level = LevelId::TryLoadFromString(value);
                // A value that cannot be read as a level leaves the line empty, so the condition
                // is skipped.
                if (level != LevelId::Unknown)
                    line =
                        texts.Get("HQ/Shop/UnlockCondition/HotelLevel",
                                  {{"hotelName", texts.Get(hotels["Core"]->GetLocationNameTermOrDefault(level))}, {"level", level.level}});
            }
            // The break goes before every line but the first, so two lines have one break between
            // them and skipped conditions leave no gap.
            if (!line.empty()) lines += (lines.empty() ? "" : "\n") + line;
        }
    return lines;
}

void HeadquartersShopDecorInfoPanelView::Press() {
    // The lock is tested at the press itself, so PurchaseButtonClicked is raised only for an
    // unlocked lot. Whether it can be paid for is not tested here.
    if (!house.IsUnlocked(*lot)) return lockedByConditionTooltip->Toggle();
    lockedByConditionTooltip->FastHide();
    PurchaseButtonClicked();
}

}
