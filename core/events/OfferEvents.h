#pragma once
#include "core/Lent.h"
#include "core/kinds/OfferType.h"
#include "engine/object/Object.h"
#include "engine/time/DateTime.h"
#include "messages/OffTimerData.h"
#include <cstdint>
#include <string>
#include <vector>

namespace velmora {

struct CompositeOffer;
struct LiveopsConfigData;
class MoneyBoxLikeOffer;
class MoneyBoxSetting;
struct Offer;
class WidgetPreloaderBase;

struct Offer_Showed { std::string OfferType, OfferId; };   // as the window tells them to statistics
struct OfferAvgBillChanged {};
struct Bundle_Widget_State_Changed { Ref<WidgetPreloaderBase> WidgetPreloader; };

// One offer and its countdown. No offer: there is none now.
struct Offer_CyclicTimerChange {
    Lent<velmora::Offer> Offer;
    Lent<OffTimerData> Timer;
};
struct Offer_LoseTimerChange {
    Lent<velmora::Offer> Offer;
    Lent<OffTimerData> Timer;
};
struct Offer_MicroInAppTimerChange {
    Lent<velmora::Offer> Offer;
    Lent<OffTimerData> Timer;
};
struct Offer_CollectionTimerChange {
    Lent<velmora::Offer> Offer;
    Lent<OffTimerData> Timer;
};
struct Offer_GrandPrixTimerChange {
    Lent<velmora::Offer> Offer;
    Lent<OffTimerData> Timer;
};
struct Offer_StarterPackChanged {
    Lent<velmora::Offer> Offer;
    Lent<OffTimerData> Timer;
};
struct Offer_MosaicChanged {
    Lent<velmora::Offer> Offer;
    Lent<OffTimerData> Timer;
};
struct Offer_HotelOpenOfferTimerChanged {
    Lent<velmora::Offer> Offer;
    Lent<OffTimerData> Timer;
};
struct Offer_HolidaySaleOfferTimerChanged {
    Lent<velmora::Offer> Offer;
    Lent<OffTimerData> Timer;
};
struct Offer_HotelSaleOfferTimerChanged {
    Lent<velmora::Offer> Offer;
    Lent<OffTimerData> Timer;
    velmora::OfferType OfferType{};
};
struct Offer_GroupSalePremiumHotelTimerChanged {
    Lent<velmora::Offer> Offer;
    Lent<OffTimerData> Timer;
    velmora::OfferType OfferType{};
};
struct Offer_EndlessTimerChanged {
    Lent<velmora::Offer> Offer;
    Lent<OffTimerData> Timer;
    Lent<LiveopsConfigData> Schedule;
};
struct Offer_MoneyboxTimerChange {
    Lent<MoneyBoxLikeOffer> Offer;
    Lent<OffTimerData> Timer;
    Lent<LiveopsConfigData> Schedule;
    Lent<MoneyBoxSetting> Setting;
};

// All lots of the running group. No schedule: the offer has ended.
struct Offer_CompositeTimerChange {
    Lent<std::vector<CompositeOffer>> Offers;
    Lent<OffTimerData> Timer;
    Lent<LiveopsConfigData> Schedule;
};
struct Offer_UnionTimerChange {
    Lent<std::vector<CompositeOffer>> Offers;
    Lent<OffTimerData> Timer;
    Lent<LiveopsConfigData> Schedule;
};
struct Offer_WholesaleTimerChange {
    Lent<std::vector<CompositeOffer>> Offers;
    Lent<OffTimerData> Timer;
    Lent<LiveopsConfigData> Schedule;
};
struct OfferWithProgression_TimerChange {
    Lent<std::vector<CompositeOffer>> Offers;
    Lent<OffTimerData> Timer;
    Lent<LiveopsConfigData> Schedule;
};

struct Offer_HolidaysOfferChange {
    Lent<std::vector<Offer>> Offers;
    Lent<OffTimerData> Timer;
};
struct Offer_HolidaysTimerChange { TimeSpan Timer; };   // left of the holiday

// A sale is known by its key, such as "SaleOfferwall".
struct SaleTick {
    std::string SaleId;
    std::int64_t TimeLeft = 0;   // whole seconds
};
struct SaleTimeIsUp { std::string SaleId; };
struct SaleWindowShown { std::string SaleId; };

}
