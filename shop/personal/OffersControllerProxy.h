#pragma once
#include "engine/object/Inject.h"
#include "shop/Offer.h"

namespace velmora {

class AnalyticsController;

/// Somebody outside the game may know better which offer a player would like. Bound `.As<IExternalOfferProvider>()`; so far there is none.
class IExternalOfferProvider {
public:
    virtual ~IExternalOfferProvider() = default;
    virtual OfferPtr ActiveOffer() const = 0;   // null while it recommends nothing
};

/// Lets a recommendation take the place of an offer of the same type, and tells statistics who has chosen.
class OffersControllerProxy {
public:
    OfferPtr GetOffer(OfferPtr chosen);

private:
    All<IExternalOfferProvider> externalOfferProviders = Inject();
    AnalyticsController& analytics = Inject();
};

}
