#pragma once
#include "shop/Offer.h"
#include "state/configs/ConfigDataSet.h"

namespace velmora {

/// What is sold, for how much, and how it looks. When and to whom, says the data set of its kind.
struct BaseOfferData {
    std::string OfferId;
    int SetTierUpTo = 0;
    CashData InApp;                  // the price; or else
    std::string PriceId, RewardId;   // by the CashId of a record beside the offers
    int Discount = 0;
    std::string Widget, Window;
    bool HurrySticker = false, ProfitSticker = false, BestPriceSticker = false, PlayersChoiceSticker = false, BenefitSticker = false;
    bool Disabled = false;
    std::string Image, NewImage;
    std::string SaleKeys;   // with commas between them
    void Describe(Fields& f);
};

/// A data set of offers: a kind's own derives from it.
class BaseOffersDataSet : public ConfigDataSet {
public:
    std::vector<CashData> rewards, prices;
    OrderedMap<std::string, BaseOfferData> baseOfferDictionary;

    void Describe(Fields& f);
    void Check();   // refuses an offer that costs or gives nothing that is known

    /// Nothing for an id that has no offer, and for one that is switched off.
    std::optional<Offer> MakeOffer(const std::string& id, OfferType type) const;
};

}
