/*
 * Fills the button that hangs over a thing with its price and its rewards, or with a film and what
 * it brings when the thing is a gift. Show can be called again and again: the rows and pictures
 * come from pools, and each call sets them anew. The id of the thing shown last is kept, and a
 * click reports that id. A price row reports the item it lacks, and the view passes this on to its
 * own listeners.
 */
#include "expedition/scene/TransitionButtonView.h"
#include "engine/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "expedition/ExpeditionAds.h"
#include "expedition/Island.h"
#include "state/wallet/WalletController.h"
#include "ui/items/UICashDataProvider.h"

namespace velmora {

template struct Components<TransitionPriceItem, TransitionButtonView>;

static constexpr std::size_t mostRewards = 4;

void TransitionPriceItem::Describe(Fields& f) { f(FIELDS(amount, check, findButton)); }

void TransitionPriceItem::OnCreate() { Listen<&TransitionPriceItem::Find>(findButton->OnClick); }

void TransitionPriceItem::Show(const std::string& picture, const std::string& words) {
    amount->node->box.sprite = picture;
    amount->SetText(words);
    // A pooled row may still carry the tick or the find button of an earlier price, so both are
    // cleared first.
    Mark(false, "");
}

void TransitionPriceItem::Mark(bool isEnough, std::string lackingItem) {
    lacking = std::move(lackingItem);
    check->SetActive(isEnough);
    // A row that is neither enough nor to be found shows neither tick nor button.
    findButton->SetActive(!lacking.empty());
}

void TransitionButtonView::Describe(Fields& f) { f(FIELDS(button, price, basePrice, reward)); }

void TransitionButtonView::OnCreate() { Listen<&TransitionButtonView::Click>(button->OnClick); }

void TransitionButtonView::Show(const Island& island, const Thing& shown) {
    // This stands before the branch for gifts, so that a click on the film button also reports the
    // right thing.
    thing = shown.id;
    if (shown.kind->gift) return ShowFilm();
    const CashData asked = island.PriceOf(shown);
    const std::vector<ItemVisualData> items = visuals.GetItemsVisualData(asked);
    const bool canPay = wallet.CanAfford(asked);
    const auto costs = prices.SetActiveObjectsCount(*price, int(items.size()));
    for (std::size_t i = 0; i < items.size(); ++i) {
        const ItemVisualData& item = items[i];
        costs[i]->Show(item.SpriteSmall, Format("{0}", item.ItemCount));
        // Ticks and find buttons help only while something is lacking; a price that can be paid in
        // full keeps its rows bare.
        if (canPay) continue;
        const bool isEnough = wallet.GetItemCount(item.ItemName) >= item.ItemCount;
        // With 3 of 5 wood the row offers the way to wood; with 5 of 5 it gets the tick. Lacking
        // energy gets neither, as it has no place to be found from here.
        costs[i]->Mark(isEnough, isEnough || item.ItemName == ItemIds::ExpeditionEnergy ? "" : item.ItemName);
        Listen<&TransitionButtonView::Find>(costs[i]->OnFind);
    }
    button->SetSkin(canPay ? "green" : "card");

    const ObjectsTransitionData* next = island.data.FindTransition(island.Look(shown));
    // The table holds costs as negative numbers, hence the minus. An entry of -10 taken 2 times
    // gives 20; if 15 is asked, "(20)" appears beside it. Without a transition it is 0 and stays
    // hidden.
    const int energy = asked.GetItemAmount(ItemIds::ExpeditionEnergy),
              plain = next ? -next->prices.Get("energy") * island.TimesFor(shown) : 0;
    basePrice->SetActive(energy > 0 && plain > energy);
    basePrice->SetText(Format("({0})", plain));

    std::vector<ItemVisualData> found = visuals.GetItemsVisualData(island.RewardOf(shown));
    // The minimum matters: a plain resize to four would pad a shorter list with empty rewards.
    found.resize(std::min(found.size(), mostRewards));
    const auto pictures = rewards.SetActiveObjectsCount(*reward, int(found.size()));
    for (std::size_t i = 0; i < found.size(); ++i) pictures[i]->SetSprite(found[i].SpriteSmall);
}

void TransitionButtonView::ShowFilm() {
    const std::vector<ItemVisualData> found = visuals.GetItemsVisualData(ads.GetAdReward(AdTypes::ExpGiftbox));
    // The film takes the first row, so two rewards need three rows.
    const auto texts = prices.SetActiveObjectsCount(*price, int(found.size()) + 1);
    texts[0]->Show("pictures/icons/film", "");
    for (std::size_t i = 0; i < found.size(); ++i) texts[i + 1]->Show(found[i].SpriteSmall, Format("+{0}", found[i].ItemCount));
    button->SetSkin("green");
    basePrice->SetActive(false);
    // Rewards left from an earlier thing must go, since here they stand among the rows instead.
    rewards.SetActiveObjectsCount(*reward, 0);
}

}
