/*
 * Writes a product's price for the player: the number with the language's own decimal point, then
 * the currency's sign from the texts, or the plain currency where they have none.
 */
#include "engine/asset/Texts.h"
#include "shop/purchases/IPurchaseAdapter.h"

namespace velmora {

std::string StoreProduct::InPlayersLanguage(std::string digits) {
    Texts& texts = Inject();
    if (const std::size_t point = digits.find('.'); point != digits.npos) digits.replace(point, 1, texts.Get("Price/Point"));
    return digits;
}

std::string StoreProduct::PriceText() const {
    Texts& texts = Inject();
    const std::string sign = "Price/" + currency;
    return Format("{0} {1}", InPlayersLanguage(Format("{0}", Price())), texts.Has(sign) ? texts.Get(sign) : currency);
}

}
