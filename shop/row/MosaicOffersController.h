#pragma once
#include "shop/row/ConsecutiveOffers.h"

namespace velmora {

template <class T> class ApplicationConfig;

struct MosaicOfferSettings {
    std::string id;
    std::string layoutRows;           // "top_big,bottom_small"
    int autoShowWindowCooldown = 0;   // hours
    std::string lotPrefix;            // its lots are those whose id begins with it
    std::string contentInfoId;
    void Describe(Fields& f) { f(FIELDS(id, layoutRows, autoShowWindowCooldown, lotPrefix, contentInfoId)); }
};

class MosaicOfferDataSet : public ConfigDataSet {
public:
    std::vector<ConsecutiveOfferLotConfig> lots;
    std::vector<ConsecutiveOfferContentInfo> contentInfos;
    std::vector<MosaicOfferSettings> settingsList;
    void Describe(Fields& f);
    void Check() const;   // refuses settings without lots or without a look
};

struct MosaicOfferScheduleSet : ScheduleDataSet {};

/// The same as the starter packs, for everybody, at its dates.
class MosaicOffersController : public ConsecutiveOffers {
public:
    explicit MosaicOffersController(ApplicationConfig<MosaicOfferDataSet>& config = Inject());

    std::string CurrentLayout() const override { return Settings() ? Settings()->layoutRows : ""; }
    const ConsecutiveOfferContentInfo& ContentInfo() const override;
    std::string AnalyticsName() const override { return "mosaic_offer"; }
    std::string HeaderTerm() const override { return "Monetization/WindowMosaic/Title"; }

private:
    const MosaicOfferSettings* FindSettings(std::string_view id) const;
    const MosaicOfferSettings* Settings() const { return Schedule() ? FindSettings(Schedule()->settingId) : nullptr; }
    Progress Saved() const override;
    Message* Record() const override;
    void Clear() override;
    Values<std::string>& Showed() const override;
    const std::vector<ConsecutiveOfferLotConfig>& AllLots() const override { return data.lots; }
    Lots LotsFor(const LiveopsConfigData& schedule) const override;
    /// Any purchase does, also one that is paid late. But it never takes a present away.
    bool MovesRow(const Offer&, const ConsecutiveOfferLotConfig& next) const override {
        return next.type == ConsecutiveOfferLotGainType::Paid;
    }
    int WindowCooldownHours() const override { return Settings() ? Settings()->autoShowWindowCooldown : 0; }

    const MosaicOfferDataSet& data;
};

}
