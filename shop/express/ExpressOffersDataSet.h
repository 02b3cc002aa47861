#pragma once
#include "state/configs/ConfigDataSet.h"
#include "state/configs/ConfigFilter.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// Who buys it has everything delivered faster in one hotel, for good.
struct ExpressOfferSettings {
    /// One price of a hotel's express, for some players.
    struct ExpressOffer {
        std::string OfferId;         // that of its row, on which all prices of a hotel agree
        std::string OfferPrefixId;   // its own
        ConfigFilter Filter;
        CashData InApp, Reward;
        int Discount = 0;
        void Describe(Fields& f) { f(FIELDS(OfferId, OfferPrefixId, Filter, InApp, Reward, Discount)); }
    };

    std::string ExpressId;
    std::string Branch;
    ConfigFilter Filter;   // the hotel is that of its FilterMinLevel
    int Accelerate = 0;    // percent: with 100 a delivery takes half its time
    std::vector<ExpressOffer> Offers;
    void Describe(Fields& f) { f(FIELDS(ExpressId, Branch, Filter, Accelerate, Offers)); }
};

/// How long its window rests after it was called for, in minutes.
struct ExpressOffersTriggers {
    int TriggerAdsCooldown = 0;      // by an ad that hurried a delivery
    int TriggerPayoffCooldown = 0;   // by crystals that did
    void Describe(Fields& f) { f(FIELDS(TriggerAdsCooldown, TriggerPayoffCooldown)); }
};

struct ExpressOffersDataSet : ConfigDataSet {
    OrderedMap<std::string, ExpressOfferSettings> ExpressSettings;
    ExpressOffersTriggers Triggers;
    void Describe(Fields& f);
    void Check();   // gives all their ids
};

}
