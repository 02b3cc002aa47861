/*
 * Turns configured records into offers ready to be shown and sold. Check ties each record to its
 * id and refuses references that lead nowhere; MakeOffer then joins one record with the price and
 * reward it names. MakeOffer itself does not complain about an unknown PriceId but falls back to
 * InApp, so it relies on Check having run.
 */
#include "shop/BaseOffersDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/record/Fields.h"
#include <algorithm>

namespace velmora {

void BaseOfferData::Describe(Fields& f) {
    f(FIELDS(OfferId, SetTierUpTo, InApp, PriceId, RewardId, Discount, Widget, Window, HurrySticker, ProfitSticker, BestPriceSticker,
             PlayersChoiceSticker, BenefitSticker, Disabled, Image, NewImage, SaleKeys));
}

void BaseOffersDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(rewards, prices, baseOfferDictionary));
}

// Null when no record has the id. The pointer leads into the vector, so it must not be kept across
// a change of it.
static const CashData* Find(const std::vector<CashData>& records, const std::string& id) { return FindBy(records, id, &CashData::CashId); }

void BaseOffersDataSet::Check() {
    for (auto& [id, offer] : baseOfferDictionary) {
        // The key is the id that counts; whatever OfferId the record carried is overwritten.
        offer.OfferId = id;
        // An empty PriceId is allowed, since the price may stand in InApp. The first id without a
        // record throws and ends the check.
        if (!offer.PriceId.empty() && !Find(prices, offer.PriceId)) throw std::runtime_error("the offer \"" + id + "\" has no price");
        if (!offer.RewardId.empty() && !Find(rewards, offer.RewardId)) throw std::runtime_error("the offer \"" + id + "\" has no reward");
    }
}

/// "one,,two" has an empty key in the middle; blanks alone are none.
static std::vector<std::string> SplitSaleKeys(const std::string& text) {
    std::vector<std::string> keys;
    if (text.find_first_not_of(" \t") == std::string::npos) return keys;
    std::size_t begin = 0;
    // The part after the last comma is added below the loop, so "one," gives two keys, the second
    // empty. Blanks beside a key stay in it.
    for (std::size_t comma; (comma = text.find(',', begin)) != std::string::npos; begin = comma + 1)
        keys.push_back(text.substr(begin, comma - begin));
    keys.push_back(text.substr(begin));
    return keys;
}

std::optional<Offer> BaseOffersDataSet::MakeOffer(const std::string& id, OfferType type) const {
    const BaseOfferData* data = baseOfferDictionary.Find(id);
    if (!data || data->Disabled) return {};
    Offer offer;
    offer.OfferId = id;
    offer.OfferType = type;
    offer.SetTierUpTo = data->SetTierUpTo;
    const CashData* price = Find(prices, data->PriceId);
    // A record found by PriceId wins over InApp, even when both are filled in.
    offer.Price = price ? *price : data->InApp;
    // Without a reward record, DefaultReward stays as a new Offer has it.
    if (const CashData* reward = Find(rewards, data->RewardId)) offer.DefaultReward = *reward;
    offer.Discount = data->Discount;
    offer.Widget = data->Widget;
    offer.Window = data->Window;
    offer.Stickers = {{StickerType::Hurry, data->HurrySticker},
                      {StickerType::Profit, data->ProfitSticker},
                      {StickerType::BestPrice, data->BestPriceSticker},
                      {StickerType::PlayersChoice, data->PlayersChoiceSticker},
                      {StickerType::BenefitSticker, data->BenefitSticker}};
    offer.Image = data->Image;
    offer.NewImage = data->NewImage;
    offer.SaleKeys = SplitSaleKeys(data->SaleKeys);
    return offer;
}

}
