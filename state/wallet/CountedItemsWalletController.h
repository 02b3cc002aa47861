/*
 * Implements the wallet operations once for families of items stored as a count for each name.
 * Each operation on a record takes the family's part of it through Own and passes the entries to
 * Count or Change. A subclass supplies these three, together with its table of ids and a function
 * that finds a name by id.
 */
#pragma once
#include "state/wallet/CashData.h"
#include "state/wallet/IExternalWalletController.h"
#include <algorithm>

namespace velmora {

/// Keeps a family of items of which the player owns so many of each name.
template <class Name> class CountedItemsWalletController : public IExternalWalletController {
public:
    // Count isn't consulted here, so whether the player has enough must be settled with CanAfford
    // beforehand.
    bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget&) override {
        for (const auto& [name, count] : Own(price)) Change(name, -count, message);
        return true;
    }
    void Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget&) override {
        for (const auto& [name, count] : Own(price)) Change(name, count, message);
    }
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) override {
        for (const auto& [name, count] : Own(reward)) Change(name, count, message);
    }
    bool CanAfford(const CashData& price, const WalletTarget&) override {
        // A price with nothing of this family is affordable, since all_of is true for an empty
        // range.
        return std::ranges::all_of(Own(price), [this](const auto& each) { return Count(each.key) >= each.value; });
    }
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) override {
        // The prediction is keyed by item id, so the name is translated back through the table.
        for (const auto& [name, count] : Own(reward)) predicted.Add(ids.Get(name), count);
    }
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget&) override {
        const std::optional<Name> name = named(itemId);
        // Nothing means that the id belongs to another family; a known item always gets a number.
        return name ? std::optional(Count(*name)) : std::nullopt;
    }

protected:
    using Ids = std::remove_cvref_t<decltype(ItemIds::BoosterItemIds())>;
    using Named = std::optional<Name> (*)(std::string_view itemId);
    CountedItemsWalletController(const Ids& ids, Named named) : ids(ids), named(named) {}

    /// Those of the record that it keeps.
    virtual OrderedMap<Name, int> Own(const CashData& record) const = 0;
    virtual int Count(Name name) const = 0;
    virtual void Change(Name name, int difference, const WalletFlowMessage& message) = 0;

private:
    // Held by reference, so the table must outlive the controller.
    const Ids& ids;
    const Named named;
};

}
