#pragma once
#include "core/kinds/OfferType.h"
#include "meta/rewards/RandomRewardProvider.h"
#include "state/wallet/CashData.h"
#include <memory>

namespace velmora {

ENUM(StickerType, BestPrice, PlayersChoice, Hurry, Profit, BenefitSticker);

/// Something that is sold. An OfferKind makes it from its data; what it gives right now is the question of OffersController::Reward.
struct Offer {
    std::string OfferId;   // no two kinds share one: a payment finds its offer by it
    velmora::OfferType OfferType{};
    CashData Price;                                                          // its CashId is the store's product when it is sold for money
    CashData DefaultReward;                                                  // as configured
    std::shared_ptr<const velmora::RandomRewardConfig> RandomRewardConfig;   // what chance adds to it
    std::string OvverideRandomRewardKey;                                     // offers with one key share what was drawn

    int SetTierUpTo = 0;   // buying it raises the player's tier to this
    int Tier = 0;          // the player's tier that it is for; -1: none
    int Step = 0;          // in its group
    int Lifetime = 0;      // minutes
    int Cooldown = 0;      // minutes
    int Quantity = 0;      // how often it can be bought; 0: always
    bool Disabled = false;
    bool ComesOnce = false;   // who lets it pass is offered other things from then on

    // Of one that is being bought
    std::string Sale;         // in which it was pressed
    CashData PressedReward;   // what it showed then, and the player gets

    // How it is shown
    OrderedMap<StickerType, bool> Stickers;
    int Discount = 0;   // percent
    std::string Widget, Window;
    std::string Image, NewImage;
    int Priority = 0;                       // of a lot in the bank
    std::string LotViewBig, LotViewSmall;   // its templates there
    std::vector<std::string> SaleKeys;      // sales in which it takes part
    std::string Event;                      // that it belongs to
    std::string LotPlace;                   // in a book of offers

    bool IsInApp() const { return Price.PricingTemplate != 0; }   // sold for money
    const std::string& GetLotView(bool big) const { return big ? LotViewBig : LotViewSmall; }
};

/// Shared by the list, the windows and who sells it; nobody changes it.
using OfferPtr = std::shared_ptr<const Offer>;

}
