#pragma once
#include "core/kinds/MainMenuType.h"
#include "shop/TimedOffer.h"
#include "state/wallet/CashData.h"

namespace velmora {

template <class T> class ApplicationConfig;

struct HolidayOfferLotData {
    std::string lotId;   // also its offer
    int setTierUpTo = 0;
    CashData price, reward;
    std::string imageId;   // its picture
    int discount = 0;
    int strikethroughRewardAmount = 0;   // what the first of its goods was before; 0: it does not say
    void Describe(Fields& f) { f(FIELDS(lotId, setTierUpTo, price, reward, imageId, discount, strikethroughRewardAmount)); }
};

struct HolidaySettingData {
    std::string settingId;
    std::vector<HolidayOfferLotData> lotsData;
    std::vector<MainMenuType> availableMenuTypes;   // none: it has a tile in each lobby
    void Describe(Fields& f) { f(FIELDS(settingId, lotsData, availableMenuTypes)); }
};

struct HolidaySaleOfferDataSet : ConfigDataSet {
    std::vector<HolidaySettingData> offersData;
    void Describe(Fields& f);
    void Check();   // leaves out lots without a picture
};

struct HolidaySaleOfferScheduleSet : ScheduleDataSet {};

/// Some lots for some days, as often as the player likes. Nothing of it is saved but when its window last opened by itself.
class HolidaySaleOfferFacade : public TimedOffer {
public:
    explicit HolidaySaleOfferFacade(ApplicationConfig<HolidaySaleOfferDataSet>& config = Inject());

    bool IsActive() const { return IsEnabled() && IsRunning(); }
    const HolidaySettingData* Setting() const { return Schedule() ? FindSetting(*Schedule()) : nullptr; }

    /// The lobby opens its window by itself, once on each day.
    bool WasDisplayedToday() const;
    void OnDisplayOffer();

    void List(std::vector<Offer>& offers) override;
    /// For conditions it takes place also where it is switched off.
    std::vector<RunningOffer> Running() override;

private:
    const HolidaySettingData* FindSetting(const LiveopsConfigData& date) const;
    const LiveopsConfigData* OpenSchedule() const;
    std::string& ScheduleId() const override { return scheduleId; }
    Values<std::string>& Showed() const override { return showed; }
    bool Begin(const LiveopsConfigData& next) override;
    void End() override { scheduleId.clear(); }
    bool IsOver() const override;
    bool MustStay() const override { return false; }

    mutable std::string scheduleId;
    mutable Values<std::string> showed;   // none: it comes again after each start
    const HolidaySaleOfferDataSet& data;
};

}
