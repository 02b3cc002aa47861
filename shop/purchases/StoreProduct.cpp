#include "engine/asset/Texts.h"
#include "shop/purchases/IPurchaseAdapter.h"

namespace velmora {

/// As one writes it in the player's language.
std::string StoreProduct::PriceText() const {
    Texts& texts = Inject();
    std::string price = Format("{0}", Price());
    if (const std::size_t point = price.find('.'); point != price.npos) price.replace(point, 1, texts.Get("Price/Point"));
    const std::string sign = "Price/" + currency;
    return Format("{0} {1}", price, texts.Has(sign) ? texts.Get(sign) : currency);
}

}
