/*
 * Does the wallet operations for a single item id, with Count and Save as its storage. Amounts of
 * that id are read out of a price or reward and passed to Add, negative for a payment. Add limits
 * the result, saves it and then tells listeners.
 */
#include "state/wallet/OneItemWallet.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "state/wallet/CashData.h"
#include "state/wallet/WalletController.h"
#include <algorithm>
#include <limits>

namespace velmora {

OneItemWallet::OneItemWallet(std::string itemId) : itemId(std::move(itemId)) {
    WalletController& wallet = Inject();
    wallet.SubscribeExternalController(*this);
}

void OneItemWallet::Add(int difference, const WalletFlowMessage& message) {
    const int before = Count();
    // In 64 bits, so that the sum can't overflow before it is limited: 2147483640 and 10 become
    // 2147483647, while 2 and -5 are logged as -3 and saved as 0.
    const std::int64_t sum = std::int64_t(before) + difference;
    if (sum < 0) Log::Error("{0} can't be {1}, but 0 at least", itemId, sum);
    const int count = int(std::clamp<std::int64_t>(sum, 0, std::numeric_limits<int>::max()));
    // An amount of 0 ends here, without a save or an event.
    if (count == before) return;
    Save(count);
    StateChangedEvent::Fire();
    OnInventoryItemChanged({itemId, count, difference, message});
}

bool OneItemWallet::Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) {
    if (!CanAfford(price, target)) return false;
    Add(-price.GetItemAmount(itemId), message);
    return true;
}

void OneItemWallet::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) {
    Add(reward.GetItemAmount(itemId), message);
}

bool OneItemWallet::CanAfford(const CashData& price, const WalletTarget&) { return Count() >= price.GetItemAmount(itemId); }

void OneItemWallet::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    // An amount of 0 leaves no entry in the prediction.
    if (const int amount = reward.GetItemAmount(itemId)) predicted.Add(itemId, amount);
}

std::optional<int> OneItemWallet::GetItemCount(std::string_view id, const WalletTarget&) {
    return id == itemId ? std::optional(Count()) : std::nullopt;
}

}
