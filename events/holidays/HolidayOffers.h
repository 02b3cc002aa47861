#pragma once
#include "shop/BaseOffersDataSet.h"
#include "shop/OfferKind.h"

namespace velmora {

template <class T> class ApplicationConfig;
class HolidaysManager;
class IStateProvider;
class OffersController;

/// When such an offer is there, and where it stands in the book.
struct HolidayEventOfferData {
    std::string OfferId;
    std::string Event;               // the holiday, by its HolidayId
    int SpecialOrPrice = 0;          // so much of that currency, in place of the offer's own price; 0: that one
    std::string SpecialOrCurrency;   // "TreeToys"
    std::string LotPlace;
    void Describe(Fields& f) { f(FIELDS(OfferId, Event, SpecialOrPrice, SpecialOrCurrency, LotPlace)); }
};

struct HolidayOffersDataSet : BaseOffersDataSet {
    std::vector<HolidayEventOfferData> offers;
    void Describe(Fields& f) {
        BaseOffersDataSet::Describe(f);
        f(FIELDS(offers));
    }
};

/// What a holiday sells, also for its own currency.
class HolidayOffers : public OfferKind {
public:
    explicit HolidayOffers(ApplicationConfig<HolidayOffersDataSet>& config = Inject());
    std::string_view KindName() const override { return "HolidayOffer"; }
    void List(std::vector<Offer>& offers) override;
    std::vector<RunningOffer> Running() override;

private:
    const HolidayOffersDataSet& data;
    IStateProvider& state = Inject();
    Lazy<HolidaysManager> holidays = Inject();
    Lazy<OffersController> all = Inject();
};

}
