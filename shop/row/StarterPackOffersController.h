#pragma once
#include "shop/row/ConsecutiveOffers.h"

namespace velmora {

template <class T> class ApplicationConfig;

/// A row of lots for a new player, from the moment it begins.
struct StarterPackOfferScheduleConfig {
    std::string scheduleId;
    std::string slotLayout;           // "top_big,bottom_small"
    int autoShowWindowCooldown = 0;   // hours
    float duration = 0;               // hours
    std::vector<std::string> lots;    // ids, in their order
    ConfigFilter filter;
    ConsecutiveOfferContentInfo contentInfo;
    void Describe(Fields& f);
};

class StarterPackOfferDataSet : public ConfigDataSet {
public:
    OrderedMap<std::string, StarterPackOfferScheduleConfig> scheduleConfigs;
    std::vector<ConsecutiveOfferLotConfig> lotConfigs;
    bool IsEmpty() const { return scheduleConfigs.IsEmpty() || lotConfigs.empty(); }
    void Describe(Fields& f);
    void Check();   // refuses lots that are not there
};

/// The first days of a new player: one pack after another, each for some hours.
class StarterPackOffersController : public ConsecutiveOffers {
public:
    explicit StarterPackOffersController(ApplicationConfig<StarterPackOfferDataSet>& config = Inject());

    DateTime EndDate() const override;
    std::string CurrentLayout() const override;
    const ConsecutiveOfferContentInfo& ContentInfo() const override;
    std::string AnalyticsName() const override { return "starter_pack_offer"; }
    std::string HeaderTerm() const override { return "Monetization/WindowStarter/Title"; }
    /// The older starter offer is for everybody else.
    bool IsForThisPlayer() const;

private:
    bool IsItsTurn(const std::string& packId) const;
    const StarterPackOfferScheduleConfig* Pack() const { return data.scheduleConfigs.Find(Saved().scheduleId); }
    Progress Saved() const override;
    void Clear() override;
    Values<std::string>& Showed() const override;
    const std::vector<ConsecutiveOfferLotConfig>& AllLots() const override { return data.lotConfigs; }
    void MendSaved() override;
    Lots LotsFor(const LiveopsConfigData& schedule) const override;
    int WindowCooldownHours() const override { return Pack() ? Pack()->autoShowWindowCooldown : 0; }

    const StarterPackOfferDataSet& data;
};

}
