/*
 * Pays, takes and counts coins, which may belong to a region or to one hotel. FindPurse turns an
 * item id and a target into a purse: the coin and the store that holds its balance. FindCoins does
 * so for a whole price or reward, and the operations then work on that list. Change is the one
 * place where balances are altered and announced, and it passes over purses that are not open.
 */
#include "state/wallet/RegionCoinsWalletController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/wallet/Amount.h"
#include "state/wallet/BranchedItems.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

RegionCoinsWalletController::RegionCoinsWalletController() { wallet.SubscribeExternalController(*this); }

/// A hotel that shares the coins of its region takes none of its own.
bool RegionCoinsWalletController::Purse::IsOpen() const { return coin.hotel.empty() || coins->HasHotelUniqueCoin(coin.hotel); }
std::optional<int> RegionCoinsWalletController::Purse::Balance() const { return coins->GetAmount(coin); }

std::optional<RegionCoinsWalletController::Purse> RegionCoinsWalletController::FindPurse(std::string_view itemId,
                                                                                         const WalletTarget& target) const {
    std::optional<HotelCoin> coin = actualCoins.FindCoin(itemId, target);
    // The branch is read before the coin is moved from, because a braced list is evaluated from
    // left to right.
    return coin ? std::optional(Purse{actualCoins[coin->branch], std::move(*coin)}) : std::nullopt;
}

// Ids without a purse are left out silently, be they other items or coins that can't be resolved.
// Who must know of the latter has to compare the counts, as CanAfford does.
std::vector<RegionCoinsWalletController::Coins> RegionCoinsWalletController::FindCoins(const CashData& record,
                                                                                       const WalletTarget& target) const {
    std::vector<Coins> found;
    for (const auto& [id, amount] : record.Items())
        if (auto purse = FindPurse(id, target)) found.push_back({id, *purse, amount});
    return found;
}

void RegionCoinsWalletController::Change(const Purse& purse, int difference, const WalletFlowMessage& message) {
    if (!purse.IsOpen()) return;
    // Changed before the callback, so that listeners find the new balance.
    purse.coins->ChangeAmount(purse.coin, difference);
    OnCoinsChanged(purse.coin.region, difference, message);
}

// Gives the difference to apply, not the new balance. The first behavior for the region replaces
// the plain sum: if it answers 100 for a balance of 90 and 20 coins, 10 are added. A purse that is
// not open gets 0.
int RegionCoinsWalletController::GetAddCoinCount(const Coins& coins) const {
    if (!coins.purse.IsOpen()) return 0;
    int balance = coins.purse.Balance().value_or(0);
    int result = AddAmounts(balance, coins.amount);
    for (ICoinsWalletControllerBehavior& behavior : customBehaviors)
        if (behavior.IsTargetRegion(coins.purse.coin.region)) {
            result = behavior.CalcCoinAddResult(balance, coins.amount);
            break;
        }
    return ToAmount(std::int64_t(result) - balance);
}

void RegionCoinsWalletController::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) {
    // The balance is read anew for each entry, so two ids of the same purse build on one another.
    for (const Coins& coins : FindCoins(reward, target)) Change(coins.purse, GetAddCoinCount(coins), message);
}

bool RegionCoinsWalletController::Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) {
    for (const Coins& coins : FindCoins(price, target)) Change(coins.purse, ToAmount(-std::int64_t(coins.amount)), message);
    return true;
}

void RegionCoinsWalletController::Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) {
    // Adds the plain amount without asking the custom behaviors, which might otherwise give back
    // another number than was taken.
    for (const Coins& coins : FindCoins(price, target)) Change(coins.purse, coins.amount, message);
}

bool RegionCoinsWalletController::CanAfford(const CashData& price, const WalletTarget& target) {
    std::vector<Coins> all = FindCoins(price, target);
    // Coins of a hotel that does not exist are not free.
    if (std::ssize(all) < std::ranges::count_if(price.Items(), [](const auto& item) { return HotelActualCoinProvider::IsCoin(item.key); }))
        return false;
    for (const Coins& coins : all) {
        // With 100 coins, 60 of each id would pass one by one, but together 120 are due and the
        // price is refused.
        std::int64_t due = 0;   // "Coin-1" and "Coin-2" may be the same coins
        for (const Coins& other : all)
            if (other.purse == coins.purse) due += other.amount;
        auto balance = coins.purse.Balance();
        // A purse without a balance can't pay, not even a price of 0.
        if (!balance || *balance < due) return false;
    }
    return true;
}

void RegionCoinsWalletController::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) {
    // Listed under the id that the reward used, even if that stands for another region.
    for (const Coins& coins : FindCoins(reward, target)) predicted.Add(coins.itemId, GetAddCoinCount(coins));
}

std::optional<int> RegionCoinsWalletController::GetItemCount(std::string_view itemId, const WalletTarget& target) {
    auto purse = FindPurse(itemId, target);
    // A purse without a balance counts as 0; nothing is the answer for an id that has no purse.
    return purse ? std::optional(purse->Balance().value_or(0)) : std::nullopt;
}

}
