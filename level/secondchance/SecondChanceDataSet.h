#pragma once
#include "core/kinds/ObjectiveType.h"
#include "state/configs/ConfigDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// One thing that a second chance does: "add_time" or "add_guest" with an amount, "use_booster" with its name, "forgive_mistakes".
struct SheetOfferActionData {
    std::string Id;   // of the offer that it belongs to
    std::string Action, Name;
    int Amount = 0;
    void Describe(Fields& f);
};

struct SheetOfferData {
    std::string Id;
    int Fails = 0;            // from this failure in one level on
    std::string Objectives;   // "Time, Guests": what stopped the level
    void Describe(Fields& f);
    bool IsFor(ObjectiveType objective) const;
};

struct SheetMainData {
    int PriceCrystals = 0;              // of the first in a level
    int PriceProgressionCrystals = 0;   // each further one costs so much more
    std::string SecondChanceCoupon;
    std::string CouponSecondChancePriceId;
    void Describe(Fields& f);
};

/// What further chances in one level of a race cost, one after another; the last one's price stays.
struct GrandPrixSecondChancePriceData {
    std::string id;
    std::vector<std::string> priceVariants;   // records of cashDataList: the first that the player can pay, else the first
    void Describe(Fields& f);
};

/// What the player is offered when a level is about to be lost, and for how much.
struct SecondChanceDataSet : ConfigDataSet {
    void Describe(Fields& f);
    void Check() const;

    /// The one with the most failures that have been reached; at first the first for this goal. Null when it has none.
    const SheetOfferData* FindOffer(ObjectiveType objective, int usedChances, bool isGrandPrix = false) const;
    /// None when a race has no prices of its own.
    std::vector<CashData> GetGrandPrixOfferPrices(int usedChances) const;
    std::vector<SheetOfferActionData> Actions(const SheetOfferData& offer) const;
    const CashData* FindCouponCashDataPrice() const;

    SheetMainData sheetMainData;
    std::vector<SheetOfferData> sheetOfferDataList;
    std::vector<SheetOfferActionData> sheetOfferActionDataList;
    std::vector<CashData> cashDataList;
    std::vector<GrandPrixSecondChancePriceData> grandPrixOfferPrices;
    std::vector<SheetOfferData> grandPrixOfferDataList;
};

}
