/*
 * Counts the items of a reward for a screen, starting from what the wallet predicts the player
 * would get rather than from the bare reward. Decorators, one for each family of items, may count
 * their own items differently and put them first; what no family claims keeps its recorded amount.
 * Both public methods read the prediction made in the constructor, so a later change of the wallet
 * doesn't show in an object that already exists.
 */
#include "ui/items/CashDataUICountDecorator.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "state/wallet/BranchedItems.h"
#include "state/wallet/WalletController.h"

namespace velmora {

CashDataUICountDecorator::CashDataUICountDecorator(const All<ICashDataCountDecorator>& countDecorators, const CashData& reward,
                                                   WalletController& wallet)
    : countDecorators(countDecorators) {
    targetCashData.CashId = reward.CashId;
    // Fills targetCashData with the predicted items; the counts below never look at the reward
    // itself again.
    wallet.AddPayrollPredictionItems(reward, targetCashData, {"Core", false});
}

int CashDataUICountDecorator::GetItemAmount(std::string_view itemId) const {
    // The first decorator that answers wins, even with 0. Only when all of them return nothing
    // does the recorded amount count.
    for (const ICashDataCountDecorator& decorator : countDecorators)
        if (std::optional<int> count = decorator.TryGetItemCount(targetCashData, itemId)) return *count;
    return targetCashData.GetItemAmount(itemId);
}

OrderedMap<std::string, int> CashDataUICountDecorator::Items() const {
    OrderedMap<std::string, int> items;
    // Zeros are dropped here, as a decorator may list them. If two list the same id, the count of
    // the later one stands.
    for (const ICashDataCountDecorator& decorator : countDecorators)
        for (const auto& [id, count] : decorator.GetItems(targetCashData))
            if (count != 0) items[id] = count;
    // Adds what no family has listed. An id already there yields 0 in the condition and is
    // skipped, so its count isn't overwritten; an id counted as 0 stays out too.
    for (const auto& [id, amount] : targetCashData.Items())
        if (const int count = items.Has(id) ? 0 : GetItemAmount(id)) items[id] = count;
    return items;
}

namespace {

/// Items whose names come from an enumeration, in its order.
template <class Name> class FamilyCountDecorator : public ICashDataCountDecorator {
public:
    // Only a reference is kept, so the table must outlive the decorator.
    explicit FamilyCountDecorator(const ItemIds::IdTable<Name>& ids) : ids(ids) {}

    std::optional<int> TryGetItemCount(const CashData& reward, std::string_view itemId) const override {
        // An id in the table always gets an answer, 0 if the reward lacks it; nothing is returned
        // only for an id outside the table.
        for (const auto& [name, id] : ids)
            if (id == itemId) return reward.GetItemAmount(id);
        return {};
    }
    OrderedMap<std::string, int> GetItems(const CashData& reward) const override {
        OrderedMap<std::string, int> items;
        // Walks the table and not the reward, which is what gives the items the table's order.
        for (const auto& [name, id] : ids)
            if (const int count = reward.GetItemAmount(id)) items[id] = count;
        return items;
    }

private:
    const ItemIds::IdTable<Name>& ids;
};

struct BoostersCountDecorator : FamilyCountDecorator<BoosterName> {
    BoostersCountDecorator() : FamilyCountDecorator(ItemIds::BoosterItemIds()) {}
};
struct TokensCountDecorator : FamilyCountDecorator<BoosterName> {
    TokensCountDecorator() : FamilyCountDecorator(ItemIds::TokenItemIds()) {}
};
struct CurrenciesCountDecorator : FamilyCountDecorator<CurrencyName> {
    CurrenciesCountDecorator() : FamilyCountDecorator(ItemIds::CurrencyItemIds()) {}
};

/// A buff may be for one branch only.
struct BuffsCountDecorator : ICashDataCountDecorator {
    static bool IsBuff(std::string_view itemId) {
        // The branch is taken off before the lookup, so a buff bound to a branch is known by its
        // plain name.
        return ItemIds::TryGetBuffName(GetDeCodedOrDefaultItemInfo(itemId, "Core").deBranchedItemName).has_value();
    }
    std::optional<int> TryGetItemCount(const CashData& reward, std::string_view itemId) const override {
        return IsBuff(itemId) ? std::optional(reward.GetItemAmount(itemId)) : std::nullopt;
    }
    OrderedMap<std::string, int> GetItems(const CashData& reward) const override {
        OrderedMap<std::string, int> items;
        // Walks the reward instead of a table of ids, since an id that carries a branch would not
        // be found by its plain form. The full id stays the key, so the same buff for two branches
        // makes two entries.
        for (const auto& [id, amount] : reward.Items())
            if (IsBuff(id)) items[id] = amount;
        return items;
    }
};

}

// All four are bound under one interface, so that they reach the count together as its list of
// decorators.
static const Installer cashDataCountDecoratorsInstaller("CashDataCountDecorators", [](Container& c) {
    c.Single<BoostersCountDecorator>().As<ICashDataCountDecorator>();
    c.Single<TokensCountDecorator>().As<ICashDataCountDecorator>();
    c.Single<BuffsCountDecorator>().As<ICashDataCountDecorator>();
    c.Single<CurrenciesCountDecorator>().As<ICashDataCountDecorator>();
});
}
