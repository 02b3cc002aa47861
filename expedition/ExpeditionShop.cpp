/*
 * Sells energy packs of the expedition in play for crystals. Buy checks the pack and the price,
 * debits first and pays out only if that succeeded.
 */
#include "expedition/ExpeditionShop.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "expedition/Expedition.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

std::vector<ExpeditionShopItem> ExpeditionShop::ShopItems() const {
    const ExpeditionEventData* data = expeditions.InPlay().Data();
    // Without an expedition the list is empty, so nothing can be bought.
    return data ? data->shopItems : std::vector<ExpeditionShopItem>();
}

bool ExpeditionShop::CanBuy(const std::string& key) const {
    const std::vector<ExpeditionShopItem> packs = ShopItems();
    const auto* pack = FindBy(packs, key, &ExpeditionShopItem::Key);
    return pack && wallet.CanAfford({{ItemIds::Crystals, pack->Price}});
}

/// Reports number the packs from the end.
bool ExpeditionShop::Buy(const std::string& key) {
    if (!CanBuy(key)) return false;
    const std::vector<ExpeditionShopItem> packs = ShopItems();
    // Always found, since CanBuy has just found the same key.
    const auto pack = std::ranges::find(packs, key, &ExpeditionShopItem::Key);
    // Of four packs the first is reported as 4 and the last as 1.
    if (!wallet.Debit({{ItemIds::Crystals, pack->Price}}, {"expedition", Format("energy_pack_{0}", packs.end() - pack)})) return false;
    wallet.Payroll({{ItemIds::ExpeditionEnergy, pack->Reward}}, {"bank", key});
    StateChangedEvent::Fire();
    return true;
}

}
