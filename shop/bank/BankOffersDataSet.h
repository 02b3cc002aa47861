#pragma once
#include "engine/asset/DataFile.h"
#include "shop/BaseOffersDataSet.h"
#include "state/conditions/ConditionData.h"
#include "state/configs/ConfigFilter.h"

namespace velmora {

/// A lot of the bank.
struct BankOfferData {
    std::string OfferId;
    int Priority = 0;
    int Lifetime = 0, Cooldown = 0;   // minutes
    int Quantity = 0;                 // how often it can be bought in its lifetime; 0: always
    std::string LotViewSmall, LotViewBig;
    std::string OfferShowPlace;   // "Everywhere", "Small" or "Big"
    bool Disabled = false, IgnoreFilter = false;
    ConditionContainers Conditions;
    ConfigFilter Filter;
    void Describe(Fields& f);
};

/// A player of this tier who buys nothing for so many hours falls to the one below.
struct OffersTierDecay {
    int Tier = 0, TimeToDecay = 0;
    void Describe(Fields& f) { f(FIELDS(Tier, TimeToDecay)); }
};

ENUM(BankOfferTitlePreset, Blue, Red, Orange, Violet, Purple);
ENUM(BankOfferBackPreset, Orange, Yellow, Blue, Purple);
ENUM(BankOfferButtonPreset, Green, Gold);

/// The colours of a lot.
struct BankOfferPresets {
    BankOfferTitlePreset bankOfferTitlePreset{};
    BankOfferBackPreset bankOfferBackPreset{};
    BankOfferButtonPreset bankOfferButtonPreset{};
    void Describe(Fields& f) { f(FIELDS(bankOfferTitlePreset, bankOfferBackPreset, bankOfferButtonPreset)); }
};

/// What the bank sells.
class BankOffersDataSet : public BaseOffersDataSet {
public:
    std::vector<BankOfferData> offers;
    std::vector<OffersTierDecay> offersTierDecays;
    OrderedMap<std::string, BankOfferPresets> presetsDictionary;   // by offer

    const BankOfferData* FindOffer(std::string_view id) const;
    BankOfferPresets GetBankOfferPreset(std::string_view offerId) const { return presetsDictionary.Get(offerId); }

    void Describe(Fields& f);
    void Check();   // and a lot that the bank could not show
};

/// How the bank shows its lots, and how much room they take: assets/offers/ShopLotSamplesAsset.json.
struct ShopLotSamplesAsset {
    struct LotSampleStruct {
        std::string lot;   // its template
        int size = 0;
        void Describe(Fields& f) { f(FIELDS(lot, size)); }
    };

    int MaxLotsInSlot = 4;   // a lot of this size fills a slot alone
    int MaxSlotsInLilBank = 4;
    OrderedMap<std::string, LotSampleStruct> LotSamples;   // by the view that an offer names

    static constexpr std::string_view folder = "offers";
    void Describe(Fields& f) { f(FIELDS(MaxLotsInSlot, MaxSlotsInLilBank, LotSamples)); }
    static const ShopLotSamplesAsset& Get();
};

}
