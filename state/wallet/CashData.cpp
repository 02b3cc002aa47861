/*
 * Keeps amounts by item id and holds to two rules whenever an amount is set: zero removes the
 * item, and the wardrobe and pet rewards stay among the items. The adding methods go through
 * SetItemAmount, which applies both.
 */
#include "state/wallet/CashData.h"
#include "state/wallet/Amount.h"
#include <algorithm>

namespace velmora {

CashData::CashData(std::initializer_list<std::pair<std::string_view, int>> items) {
    for (const auto& [id, amount] : items) SetItemAmount(id, amount);
}

bool CashData::IsEmpty() const {
    return std::ranges::none_of(items, [](const auto& item) { return item.value != 0; });
}

void CashData::SetItemAmount(std::string_view id, int amount) {
    if (amount != 0) {
        items[std::string(id)] = amount;
        return;
    }
    items.Remove(id);
    // The removed id may be the wardrobe or pet reward, which then comes back with amount 1.
    AddSpecialRewards();
}

void CashData::ClearItems() {
    items.Clear();
    AddSpecialRewards();
}

void CashData::Clear() {
    // The wardrobe id must go before ClearItems, which would otherwise put the item back. The
    // pet's id is kept, so its item returns.
    CashId.clear();
    wardrobeReward.clear();
    ClearItems();
}

void CashData::Add(std::string_view id, int amount) { SetItemAmount(id, AddAmounts(GetItemAmount(id), amount)); }

void CashData::Add(const CashData& other, int multiplier) {
    // Setting an amount can remove an item from the map being walked, so adding a record to itself
    // walks a copy.
    if (&other == this) return Add(CashData(other), multiplier);
    // Computed in 64 bits, where the product of two ints fits, and only then cut to an int.
    for (const auto& [id, amount] : other.items) SetItemAmount(id, ToAmount(GetItemAmount(id) + std::int64_t(multiplier) * amount));
}

int CashData::GetTotalTokens() const {
    int total = 0;
    for (const auto& [booster, tokens] : Tokens()) total = AddAmounts(total, tokens);
    return total;
}

std::vector<RegionCoin> CashData::RegionCoins() const {
    std::vector<RegionCoin> coins;
    for (const auto& [id, amount] : items)
        if (auto region = ItemIds::GetRegionOfRegionalCoin(id)) coins.push_back({*region, amount});
    return coins;
}

void CashData::SetWardrobeReward(std::string id) {
    wardrobeReward = std::move(id);
    AddSpecialRewards();
}

void CashData::SetPetsReward(std::string id) {
    petsReward = std::move(id);
    AddSpecialRewards();
}

void CashData::AddSpecialRewards() {
    // An amount already there is left alone: two of a hat stay two.
    for (const std::string& id : {wardrobeReward, petsReward})
        if (!id.empty() && !items.Has(id)) items[id] = 1;
}

bool CashData::operator==(const CashData& other) const {
    auto isInOther = [&](const auto& item) {
        const int* amount = other.items.Find(item.key);
        return amount && *amount == item.value;
    };
    // With equal counts, finding each item in the other record is enough to prove both sets the
    // same, in whatever order.
    return items.Count() == other.items.Count() && std::ranges::all_of(items, isInOther) && CashId == other.CashId &&
           wardrobeReward == other.wardrobeReward && petsReward == other.petsReward && avatar == other.avatar &&
           valuation == other.valuation;
}

void CashData::Describe(Fields& f) {
    f(FIELDS(CashId, items, wardrobeReward, petsReward, avatar, valuation, PricingTemplate, ApplePriceTier, DollarPrice));
}

}
