/*
 * Offers the game's choice to the outside providers and reports the source as a user property.
 * `chosen` must not be null, since its type is compared.
 */
#include "shop/personal/OffersControllerProxy.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer offersControllerProxyInstaller("OffersControllerProxy", [](Container& c) { c.Single<OffersControllerProxy>(); });

OfferPtr OffersControllerProxy::GetOffer(OfferPtr chosen) {
    const char* source = "smart_monetization";
    for (IExternalOfferProvider& provider : externalOfferProviders) {
        const OfferPtr recommended = provider.ActiveOffer();
        if (!recommended) continue;
        source = "recsys";
        // The loop goes on after a match, so among several the last one wins.
        if (recommended->OfferType == chosen->OfferType) chosen = recommended;
    }
    analytics.SetUserProperty("offers_source", source);
    return chosen;
}

}
