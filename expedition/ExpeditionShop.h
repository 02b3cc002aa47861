#pragma once
#include "engine/object/Inject.h"
#include "expedition/ExpeditionEventData.h"

namespace velmora {

class Expeditions;
class WalletController;

/// Energy for crystals, in packs.
class ExpeditionShop {
public:
    std::vector<ExpeditionShopItem> ShopItems() const;   // of the expedition where the player is
    bool CanBuy(const std::string& key) const;
    bool Buy(const std::string& key);

private:
    Expeditions& expeditions = Inject();
    WalletController& wallet = Inject();
};

}
