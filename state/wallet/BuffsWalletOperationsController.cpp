/*
 * Connects the wallet with the buffs: the wallet hands it rewards and questions about item ids,
 * and it passes them to BuffController as seconds. Ids that name a hotel go to that hotel, plain
 * ids to wherever BuffController keeps the buff at the moment.
 */
#include "state/wallet/BuffsWalletOperationsController.h"
#include "state/wallet/Amount.h"
#include "state/wallet/BranchedItems.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/CashData.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

BuffsWalletOperationsController::BuffsWalletOperationsController() { wallet.SubscribeExternalController(*this); }

// Clamped while still a double, because TimeSpan::Max does not fit into an int and such a
// conversion is undefined. An endless buff thus shows as INT32_MAX.
static int Seconds(TimeSpan left) { return int(std::clamp<double>(left.TotalSeconds(), 0, BuffController::InfiniteBuffValue)); }

/// Buffs whose ids name the hotel that shall have them.
static std::vector<std::pair<BuffName, BranchedItemInfo>> FindHotelBuffs(const CashData& record) {
    std::vector<std::pair<BuffName, BranchedItemInfo>> found;
    for (BranchedItemInfo& item : GetBranchedItems(record))
        if (const auto buff = ItemIds::TryGetBuffName(item.deBranchedItemName)) found.emplace_back(*buff, std::move(item));
    return found;
}

void BuffsWalletOperationsController::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) {
    for (const auto& [buff, item] : FindHotelBuffs(reward))
        if (buffs.AddBuff(buff, item.branch, item.hotelName, item.itemAmount))
            OnBuffCountChanged(buff, ItemCountDiff{ItemIds::BuffItemIds().Get(buff),
                                                   Seconds(buffs.BuffTimer(buff, item.branch, item.hotelName)), item.itemAmount, message});
    // Buffs() finds plain ids only, so what the first loop paid is not paid twice. GetBuffCount
    // replaces the raw amount, since an infinite buff with amount 1 must not last one second.
    for (const auto& [buff, amount] : reward.Buffs()) {
        const int seconds = buffs.GetBuffCount(reward, buff);
        buffs.AddBuff(buff, seconds);
        OnBuffCountChanged(buff, ItemCountDiff{ItemIds::BuffItemIds().Get(buff), Seconds(buffs.BuffTimer(buff)), seconds, message});
    }
}

void BuffsWalletOperationsController::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    // The original name keeps its branch and hotel, so the prediction stays apart from the plain
    // buff.
    for (const auto& [buff, item] : FindHotelBuffs(reward)) predicted.Add(item.originalName, item.itemAmount);
    for (const auto& [buff, amount] : reward.Buffs()) predicted.Add(ItemIds::BuffItemIds().Get(buff), buffs.GetBuffCount(reward, buff));
}

std::optional<int> BuffsWalletOperationsController::GetItemCount(std::string_view itemId, const WalletTarget&) {
    const BranchedItemInfo item = GetDeCodedOrDefaultItemInfo(itemId, "");
    const std::optional<BuffName> buff = ItemIds::TryGetBuffName(item.deBranchedItemName);
    // An empty result means that the id is no buff; a buff that is not running gives 0 instead.
    if (!buff) return {};
    return Seconds(item.hotelName.empty() ? buffs.BuffTimer(*buff) : buffs.BuffTimer(*buff, item.branch, item.hotelName));
}

}
