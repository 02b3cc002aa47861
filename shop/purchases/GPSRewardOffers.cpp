/*
 * Adds the presents of the platform's game services to the game's offers. The rows come from the
 * settings, and List turns them into offers of a type of their own, by which other code such as
 * the store's debug page finds them. They carry no price, only the reward.
 */
#include "core/Installer.h"
#include "shop/OfferKind.h"
#include "state/configs/SettingsEntry.h"

namespace velmora {
namespace {

struct GPSRewardOfferData {
    std::string offerId;
    CashData reward;
    void Describe(Fields& f) { f(FIELDS(offerId, reward)); }
};

/// What the platform's game services may give to a player. It costs nothing, and only the store hands it out.
struct GPSRewardDataSet : ConfigDataSet {
    std::vector<GPSRewardOfferData> offers;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(offers));
    }
};

class GPSRewardOffers : public OfferKind {
    std::string_view KindName() const override { return "GPSRewardOffer"; }
    void List(std::vector<Offer>& list) override {
        // A row without an id is passed over, because a payment names its offer by that id.
        for (const GPSRewardOfferData& row : config.DataSet().offers)
            if (!row.offerId.empty())
                list.push_back({.OfferId = row.offerId, .OfferType = OfferType::GPSRewardOffer, .DefaultReward = row.reward});
    }
    ApplicationConfig<GPSRewardDataSet>& config = Inject();
};

const SettingsEntry<GPSRewardDataSet> settings("GPSRewardSettings");
const Installer gpsRewardOffersInstaller("GPSRewardOffers", [](Container& c) { c.Single<GPSRewardOffers>().As<OfferKind>(); });
}
}
