#pragma once
#include "engine/record/Fields.h"
#include "state/wallet/ItemIds.h"

namespace velmora {

/// What every price, reward and store product is: amounts by item id (ItemIds.h), and how it is shown and sold.
/// `wallet.Payroll({{ItemIds::Crystals, 5}}, message);`
class CashData {
public:
    CashData() = default;
    CashData(std::initializer_list<std::pair<std::string_view, int>> items);

    std::string CashId;   // its name in the configuration; of a price in money, the store's product

    /// In the order in which they came. One that is not there counts 0.
    const OrderedMap<std::string, int>& Items() const { return items; }
    int ItemsCount() const { return items.Count(); }
    bool IsEmpty() const;
    int GetItemAmount(std::string_view id) const { return items.Get(id); }
    void SetItemAmount(std::string_view id, int amount);
    void ClearItems();
    void Clear();   // the name and the wardrobe reward too

    // Sums end at the ends of an int.
    void Add(std::string_view id, int amount);
    void Add(const CashData& other, int multiplier = 1);
    friend CashData operator+(CashData one, const CashData& other) { return one.Add(other), one; }

    // Families of items
    int GetCurrency(CurrencyName name) const { return GetItemAmount(ItemIds::CurrencyItemIds().Get(name)); }
    int GetBooster(BoosterName name) const { return GetItemAmount(ItemIds::BoosterItemIds().Get(name)); }
    int GetToken(BoosterName name) const { return GetItemAmount(ItemIds::TokenItemIds().Get(name)); }
    int GetBuff(BuffName name) const { return GetItemAmount(ItemIds::BuffItemIds().Get(name)); }
    RegionCoin GetRegionCoins(int region) const { return {region, GetItemAmount(ItemIds::GetRegionCoinId(region))}; }
    void SetCurrency(CurrencyName name, int amount) { SetItemAmount(ItemIds::CurrencyItemIds().Get(name), amount); }
    void SetBooster(BoosterName name, int amount) { SetItemAmount(ItemIds::BoosterItemIds().Get(name), amount); }
    void SetToken(BoosterName name, int amount) { SetItemAmount(ItemIds::TokenItemIds().Get(name), amount); }
    void SetBuff(BuffName name, int amount) { SetItemAmount(ItemIds::BuffItemIds().Get(name), amount); }
    void SetRegionCoins(int region, int amount) { SetItemAmount(ItemIds::GetRegionCoinId(region), amount); }

    int GetCoins() const { return GetItemAmount(ItemIds::Coins); }
    int GetCrystals() const { return GetItemAmount(ItemIds::Crystals); }
    int GetTotalTokens() const;

    /// `for (auto& [booster, count] : reward.Boosters())`
    OrderedMap<CurrencyName, int> Currencies() const { return GetItemsValue(ItemIds::CurrencyItemIds()); }
    OrderedMap<BoosterName, int> Boosters() const { return GetItemsValue(ItemIds::BoosterItemIds()); }
    OrderedMap<BoosterName, int> Tokens() const { return GetItemsValue(ItemIds::TokenItemIds()); }
    OrderedMap<BuffName, int> Buffs() const { return GetItemsValue(ItemIds::BuffItemIds()); }
    std::vector<RegionCoin> RegionCoins() const;   // the plain "Coin" is none
    template <class Name> OrderedMap<Name, int> GetItemsValue(const OrderedMap<Name, std::string>& ids) const {
        OrderedMap<Name, int> amounts;
        for (const auto& [name, id] : ids)
            if (int amount = GetItemAmount(id)) amounts[name] = amount;
        return amounts;
    }

    // How it is shown
    std::string avatar;
    std::string_view Valuation() const { return valuation.empty() ? "Default" : std::string_view(valuation); }
    void SetValuation(std::string tag) { valuation = std::move(tag); }

    /// One piece of clothing and one pet, each of which also counts as an item.
    const std::string& WardrobeReward() const { return wardrobeReward; }
    const std::string& PetsReward() const { return petsReward; }
    void SetWardrobeReward(std::string id);
    void SetPetsReward(std::string id);

    // How it is sold for money
    std::uint64_t PricingTemplate = 0;   // 0: it is not
    int ApplePriceTier = 0;
    int DollarPrice = 0;

    /// Whatever the order of the items; how it is sold does not count.
    bool operator==(const CashData& other) const;

    void Describe(Fields& f);
    void Check() { AddSpecialRewards(); }

private:
    void AddSpecialRewards();

    OrderedMap<std::string, int> items;
    std::string wardrobeReward, petsReward;
    std::string valuation;
};

/// All of them together.
template <class Records> CashData CreateCommonCashData(const Records& records) {
    CashData sum;
    for (const CashData& record : records) sum.Add(record);
    return sum;
}

}
