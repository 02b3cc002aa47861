/*
 * Shows a price as one line for each resource and lets the player find or buy what is lacking. The
 * lines only report taps; PriceView decides what follows and draws everything again whenever the
 * wallet changes. Purchases run through BuyOrShowBank, and OnPay is raised once the bag covers the
 * price. Taking the price out of the bag is left to whoever listens.
 */
#include "expedition/windows/PriceView.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "expedition/Expedition.h"
#include "expedition/ExpeditionStock.h"
#include "expedition/Island.h"
#include "expedition/windows/ExpeditionShopWindow.h"
#include "expedition/windows/IslandPictures.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<PriceLine, PriceView>;

static constexpr Color enoughInk{0x2E, 0x8A, 0x2E, 0xFF}, lackingInk{0xC8, 0x3A, 0x2A, 0xFF};

void PriceLine::Describe(Fields& f) { f(FIELDS(icon, count, buyPrice, check, findButton, buyButton)); }

void PriceLine::OnCreate() {
    Listen<&PriceLine::Find>(findButton->OnClick);
    Listen<&PriceLine::Buy>(buyButton->OnClick);
}

void PriceLine::Show(const std::string& resource, int needed, bool canBeBought) {
    item = resource;
    amount = needed;
    const int has = wallet.GetItemCount(item);
    // Empty when the resource can't be had for crystals, 0 when nothing is lacking. With 1 of 3 in
    // the bag it is the cost of the missing part, and only then can the buy button appear.
    const std::optional<int> crystals = stock.CrystalsFor({{item, amount}});
    icon->SetSprite(IslandPictures::OfResource(item));
    count->SetText(Format("{0}/{1}", has, amount));
    count->SetInk(has >= amount ? enoughInk : lackingInk);
    check->SetActive(has >= amount);
    findButton->SetActive(has < amount);
    buyButton->SetActive(has < amount && crystals && canBeBought);
    buyPrice->SetText(Format("{0}", crystals.value_or(0)));
}

void PriceView::Describe(Fields& f) { f(FIELDS(paysAtLast, line, payButton, payText, crystals)); }

void PriceView::OnCreate() { Listen<&PriceView::Pay>(payButton->OnClick); }

void PriceView::OnEnable() {
    Listen<&PriceView::Refresh>(wallet.OnInventoryItemChanged);
    Refresh();
}

void PriceView::Show(CashData newPrice, bool canBeBought) {
    isForSale = canBeBought;
    price = std::move(newPrice);
    Refresh();
}

void PriceView::SetWords(const std::string& term) { payText->SetTerm(term); }

void PriceView::SetPayable(bool payable) {
    isPayable = payable;
    Refresh();
}

void PriceView::Refresh() {
    const auto shown = lines.SetActiveObjectsCount(*line, price.Items().Count());
    std::size_t i = 0;
    for (const auto& [item, amount] : price.Items()) {
        const Ref<PriceLine>& each = shown[i++];
        Listen<&PriceView::Find>(each->OnFind);
        Listen<&PriceView::Buy>(each->OnBuy);
        each->Show(item, amount, isForSale);
    }
    const std::optional<int> lacking = stock.CrystalsFor(price);
    // An empty optional is not equal to 0. So a price that is covered can be paid even when
    // nothing is for sale, one that lacks 4 crystals' worth only when it is for sale, and one with
    // a part that can't be bought not at all.
    payButton->SetActive(isPayable && (lacking == 0 || (lacking && isForSale)));
    crystals->SetActive(lacking.value_or(0) > 0);
    crystals->SetText(Format("{0}", lacking.value_or(0)));
}

// True only when the purchase went through, so callers may raise OnPay on it. With too few
// crystals the bank opens and the player has to tap again afterwards.
bool PriceView::BuyOrShowBank(const CashData& wanted) {
    const std::optional<int> cost = stock.CrystalsFor(wanted);
    if (!cost) return false;
    if (wallet.GetItemCount(ItemIds::Crystals) < *cost) {
        IBankUIProvider::ShowBank("ExpeditionUpgradeWindow");
        return false;
    }
    return stock.Buy(wanted);
}

void PriceView::Pay() {
    if (BuyOrShowBank(price)) OnPay();
}

void PriceView::Buy(const std::string& item, int amount) {
    // The purchase stands first in the chain because Missing has to see the bag after it. If
    // planks and ropes are lacking, buying the ropes leaves planks missing and nothing is paid;
    // buying the planks then pays.
    if (BuyOrShowBank({{item, amount}}) && paysAtLast && isPayable && stock.Missing(price).IsEmpty()) OnPay();
}

void PriceView::Find(const std::string& item, int) {
    // Energy is not looked for on the island but bought in the shop.
    if (item == ItemIds::ExpeditionEnergy) return windows.ShowWindow<ExpeditionShopWindow>("expedition");
    Expeditions& expeditions = Inject();
    const Ref<Island> island = expeditions.InPlay().TheIsland();
    // The window gives way only when the camera really goes somewhere; otherwise it stays open.
    if (island && LeadTo(island->WhereIs(item))) node->FindAbove<WindowController>()->Hide();
}

}
