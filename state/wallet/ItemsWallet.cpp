/*
 * Does the wallet operations for a family of items whose numbers a derived class stores. Keeps
 * picks the family's ids out of a price or reward, CountOf reads a number and SaveCount writes it.
 * Payments and rewards both go through Change, which limits the result, saves it and announces it.
 */
#include "state/wallet/ItemsWallet.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "state/wallet/Amount.h"
#include "state/wallet/CashData.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

// The derived part is not built yet here, so Keeps, CountOf and SaveCount must not be reached
// before construction ends.
ItemsWallet::ItemsWallet() {
    WalletController& wallet = Inject();
    wallet.SubscribeExternalController(*this);
}

void ItemsWallet::Change(const std::string& id, int difference, const WalletFlowMessage& message) {
    const int before = CountOf(id), sum = AddAmounts(before, difference), count = std::max(sum, 0);
    if (sum < 0) Log::Error("{0} can't be {1}, but 0 at least", id, sum);
    // Spares a save and events when nothing moves, as with a difference of 0.
    if (count == before) return;
    // Saved before the events, so that listeners who ask for the count get the new one.
    SaveCount(id, count, message);
    StateChangedEvent::Fire();
    OnInventoryItemChanged({id, count, difference, message});
}

bool ItemsWallet::Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) {
    // The whole price is checked before the first item is taken, so a refusal leaves all counts as
    // they were.
    if (!CanAfford(price, target)) return false;
    for (const auto& [id, amount] : price.Items())
        if (Keeps(id)) Change(id, -amount, message);
    return true;
}

void ItemsWallet::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) {
    for (const auto& [id, amount] : reward.Items())
        if (Keeps(id)) Change(id, amount, message);
}

bool ItemsWallet::CanAfford(const CashData& price, const WalletTarget&) {
    return std::ranges::all_of(price.Items(), [this](const auto& item) { return !Keeps(item.key) || CountOf(item.key) >= item.value; });
}

void ItemsWallet::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    for (const auto& [id, amount] : reward.Items())
        if (Keeps(id) && amount != 0) predicted.Add(id, amount);
}

// A kept item with a count of 0 gives 0, not nothing.
std::optional<int> ItemsWallet::GetItemCount(std::string_view id, const WalletTarget&) {
    return Keeps(id) ? std::optional(CountOf(id)) : std::nullopt;
}

}
