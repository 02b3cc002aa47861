/*
 * Falls back to the name of the offer's type when no product type is set.
 */
#include "shop/Offer.h"

namespace velmora {

std::string Offer::GetPurchaseProductType() const {
    return PurchaseProductType.empty() ? std::string(ToText(OfferType)) : PurchaseProductType;
}

}
