#pragma once
#include "engine/time/DateTime.h"
#include "state/configs/ConfigDataSet.h"
#include "state/configs/ConfigFilter.h"
#include "state/wallet/CashData.h"

namespace velmora {

struct SerializableTimespan {
    std::int64_t ticks = 0;
    TimeSpan Span() const { return TimeSpan(ticks); }
    void Describe(Fields& f) { f(FIELDS(ticks)); }
};

/// Something that comes for a while, and rests afterwards.
struct RevolverOfferOfferConfig {
    std::string offerId;
    std::string groupPrefix;   // the first group whose id begins with it and that fits the player
    SerializableTimespan lifeTime, cooldown;
    std::string widget, window;   // looks of offers/RecursiveOffersContentConfig.json
    std::string titleKey;
    ConfigFilter filter;
    void Describe(Fields& f);
};

struct RevolverOfferGroupConfig {
    std::string groupId;
    std::string lotPrefix;   // all lots whose id begins with it
    ConfigFilter filter;
    void Describe(Fields& f) { f(FIELDS(groupId, lotPrefix, filter)); }
};

struct RevolverOfferLotConfig {
    std::string lotId;
    CashData inApp, reward;
    int discount = 0;
    std::string visual;   // the lot of that name in the window's look, or a picture; else the first
    int quantity = 1;
    std::string sticker;   // a StickerType
    void Describe(Fields& f) { f(FIELDS(lotId, inApp, reward, discount, visual, quantity, sticker)); }
};

/// Offers whose records may say more than others': `Offer` derives from RevolverOfferOfferConfig.
template <class Offer = RevolverOfferOfferConfig> struct RevolverOfferDataSet : ConfigDataSet {
    OrderedMap<std::string, Offer> offerConfigs;
    OrderedMap<std::string, RevolverOfferGroupConfig> groupConfigs;
    OrderedMap<std::string, RevolverOfferLotConfig> lotConfigs;

    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(offerConfigs, groupConfigs, lotConfigs));
    }
};

}
