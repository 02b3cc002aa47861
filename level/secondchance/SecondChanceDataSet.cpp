/*
 * Holds the configured offers, their actions and their prices, and answers which of them apply.
 * Records refer to one another by text: actions carry the Id of their offer, and race prices name
 * a CashId in cashDataList. Check() throws on actions and references that can't be resolved, and
 * the lookups below build on that.
 */
#include "level/secondchance/SecondChanceDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "messages/BoosterName.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>
#include <sstream>
#include <stdexcept>

namespace velmora {

static const SettingsEntry<SecondChanceDataSet> secondChance("SecondChanceSettings");

void SheetOfferActionData::Describe(Fields& f) { f(FIELDS(Id, Action, Name, Amount)); }
void SheetOfferData::Describe(Fields& f) { f(FIELDS(Id, Fails, Objectives)); }
void SheetMainData::Describe(Fields& f) {
    f(FIELDS(PriceCrystals, PriceProgressionCrystals, SecondChanceCoupon, CouponSecondChancePriceId));
}

void GrandPrixSecondChancePriceData::Describe(Fields& f) { f(FIELDS(id, priceVariants)); }

void SecondChanceDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(sheetMainData, sheetOfferDataList, sheetOfferActionDataList, cashDataList, grandPrixOfferPrices, grandPrixOfferDataList));
}

bool SheetOfferData::IsFor(ObjectiveType objective) const {
    std::istringstream names(Objectives);
    for (std::string name; std::getline(names, name, ',');) {
        // Spaces are dropped so that "Time, Guests" yields "Time" and "Guests", which must match
        // ToText() exactly.
        std::erase(name, ' ');
        if (name == ToText(objective)) return true;
    }
    return false;
}

/// An offer that can do nothing would take the player's crystals for it.
void SecondChanceDataSet::Check() const {
    for (const SheetOfferActionData& action : sheetOfferActionDataList) {
        BoosterName booster{};
        const bool isKnown = action.Action == "add_time" || action.Action == "add_guest" || action.Action == "forgive_mistakes" ||
                             (action.Action == "use_booster" && FromText(action.Name, booster));
        if (!isKnown) throw std::runtime_error("second chance " + action.Id + ": nobody knows " + action.Action + " " + action.Name);
    }
    for (const auto* offers : {&sheetOfferDataList, &grandPrixOfferDataList})
        for (const SheetOfferData& offer : *offers)
            if (Actions(offer).empty()) throw std::runtime_error("second chance " + offer.Id + " does nothing");
    // GetGrandPrixOfferPrices() dereferences the record it finds without testing it, so each name
    // must be in cashDataList.
    for (const GrandPrixSecondChancePriceData& step : grandPrixOfferPrices)
        for (const std::string& price : step.priceVariants)
            if (std::ranges::find(cashDataList, price, &CashData::CashId) == cashDataList.end())
                throw std::runtime_error("second chance " + step.id + ": there is no price " + price);
}

const SheetOfferData* SecondChanceDataSet::FindOffer(ObjectiveType objective, int usedChances, bool isGrandPrix) const {
    const SheetOfferData* best = nullptr;
    // The first offer for the objective is taken whatever its Fails, as a fallback. A later one
    // replaces it only if its Fails is higher and already reached: with Fails 1, 3, 2 in the list
    // and one chance used, the limit is 2, so 3 is passed over and 2 wins.
    for (const SheetOfferData& offer : isGrandPrix ? grandPrixOfferDataList : sheetOfferDataList)
        if (offer.IsFor(objective) && (!best || (offer.Fails <= usedChances + 1 && offer.Fails > best->Fails))) best = &offer;
    return best;
}

std::vector<CashData> SecondChanceDataSet::GetGrandPrixOfferPrices(int usedChances) const {
    std::vector<CashData> prices;
    if (grandPrixOfferPrices.empty()) return prices;
    // With three steps, 5 used chances give step 2, the last. The list must not be empty here,
    // because the upper bound would then be -1, below the lower one.
    const int step = std::clamp(usedChances, 0, int(grandPrixOfferPrices.size()) - 1);
    for (const std::string& price : grandPrixOfferPrices[step].priceVariants)
        prices.push_back(*std::ranges::find(cashDataList, price, &CashData::CashId));
    return prices;
}

std::vector<SheetOfferActionData> SecondChanceDataSet::Actions(const SheetOfferData& offer) const {
    std::vector<SheetOfferActionData> actions = sheetOfferActionDataList;
    // Ordinary and race offers share this one action list, so an Id used in both gets the same
    // actions. They keep their configured order, which is also the order they run in.
    std::erase_if(actions, [&](const SheetOfferActionData& action) { return action.Id != offer.Id; });
    return actions;
}

const CashData* SecondChanceDataSet::FindCouponCashDataPrice() const {
    return FindBy(cashDataList, sheetMainData.CouponSecondChancePriceId, &CashData::CashId);
}

}
