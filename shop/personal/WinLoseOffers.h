#pragma once
#include "shop/personal/OfferGroupControllerBase.h"

namespace velmora {

template <class T> class ApplicationConfig;
struct Level_End;

/// An offer after a won level. It is chosen at the win, waits for the lobby, and is gone when the player declines it or loses.
class WinOffersController : public OfferGroupControllerBase {
public:
    explicit WinOffersController(ApplicationConfig<WinOffersDataSet>& config = Inject());

    OfferPtr GetOffer() const { return cacheOffer; }
    void SetCurrentOffer(const Offer& offer) { activeOffer = offer.OfferId; }
    void DropActiveOffer();
    void OfferPurchased(const Offer& offer) override;

private:
    Place Saved() override;
    void OnLevelEnd(const Level_End& event);

    OfferPtr cacheOffer;
    std::string activeOffer;   // the last one that was shown
};

/// An offer for who has lost a level: it begins when he is told of it, runs for its lifetime, then rests.
class LoseOffersController : public OfferGroupControllerBase {
public:
    explicit LoseOffersController(ApplicationConfig<LoseOffersDataSet>& config = Inject());

    /// Begins the next one, if it is time for that.
    OfferPtr GetOffer();
    std::vector<RunningOffer> Running() override { return RunningNow(Current()); }
    void OfferPurchased(const Offer& offer) override;

private:
    Place Saved() override;
    OfferState& Current() const;

    int noStep = 0;   // the first that is to be had comes
};

}
