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

template struct Components<TransitionButtonView>;

static constexpr std::size_t mostRewards = 4;

void TransitionButtonView::Describe(Fields& f) { f(FIELDS(button, findButton, price, basePrice, reward)); }

void TransitionButtonView::OnCreate() {
    Listen<&TransitionButtonView::Click>(button->OnClick);
    Listen<&TransitionButtonView::FindCLick>(findButton->OnClick);
}

void TransitionButtonView::Show(const Island& island, const Thing& shown) {
    thing = shown.id;
    if (shown.kind->gift) return ShowFilm();
    const CashData asked = island.PriceOf(shown);
    const std::vector<ItemVisualData> items = visuals.GetItemsVisualData(asked);
    const auto costs = prices.SetActiveObjectsCount(*price, int(items.size()));
    for (std::size_t i = 0; i < items.size(); ++i) {
        costs[i]->SetText(Format("{0}", items[i].ItemCount));
        costs[i]->node->box.sprite = items[i].SpriteSmall;
    }
    missing.clear();
    for (const auto& [item, count] : asked.Items())
        if (item != ItemIds::ExpeditionEnergy && wallet.GetItemCount(item) < count) missing = item;
    button->SetSkin(wallet.CanAfford(asked) ? "green" : "off");
    findButton->SetActive(!missing.empty());

    const ObjectsTransitionData* next = island.data.FindTransition(island.Look(shown));
    const int energy = asked.GetItemAmount(ItemIds::ExpeditionEnergy),
              plain = next ? -next->prices.Get("energy") * island.TimesFor(shown) : 0;
    basePrice->SetActive(energy > 0 && plain > energy);
    basePrice->SetText(Format("({0})", plain));

    std::vector<ItemVisualData> found = visuals.GetItemsVisualData(island.RewardOf(shown));
    found.resize(std::min(found.size(), mostRewards));
    const auto pictures = rewards.SetActiveObjectsCount(*reward, int(found.size()));
    for (std::size_t i = 0; i < found.size(); ++i) pictures[i]->SetSprite(found[i].SpriteSmall);
}

void TransitionButtonView::ShowFilm() {
    const std::vector<ItemVisualData> found = visuals.GetItemsVisualData(ads.GetAdReward(AdTypes::ExpGiftbox));
    const auto texts = prices.SetActiveObjectsCount(*price, int(found.size()) + 1);
    texts[0]->SetText("");
    texts[0]->node->box.sprite = "pictures/icons/film";
    for (std::size_t i = 0; i < found.size(); ++i) {
        texts[i + 1]->SetText(Format("+{0}", found[i].ItemCount));
        texts[i + 1]->node->box.sprite = found[i].SpriteSmall;
    }
    button->SetSkin("green");
    findButton->SetActive(false);
    basePrice->SetActive(false);
    rewards.SetActiveObjectsCount(*reward, 0);
}

}
