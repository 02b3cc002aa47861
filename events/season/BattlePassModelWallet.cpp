/*
 * Connects the wallet with the season: points, tickets and double-score bonuses in a payout become
 * calls on the model, and the model's changes go back out as inventory news. No amounts are kept
 * here, so counts are read from the model at the moment of asking. The constructor must register
 * with the wallet before any of this is asked for.
 */
#include "events/season/BattlePassModelWallet.h"
#include "engine/Log.h"
#include "events/season/BattlePassModel.h"
#include "state/wallet/BranchedItems.h"
#include "state/wallet/WalletController.h"

namespace velmora {

BattlePassModelWallet::BattlePassModelWallet() {
    wallet.SubscribeExternalController(*this);
    Listen<&BattlePassModelWallet::Tell>(season.OnScoreEarned);
    Listen<&BattlePassModelWallet::Tell>(season.OnTicketActivated);
}

bool BattlePassModelWallet::CanAfford(const CashData& price, const WalletTarget&) {
    auto refuse = [](std::string_view item) {
        return Log::Error("Debit operation is not supported for an item with id '{0}'", item), false;
    };
    // A bonus entry is refused as soon as it is found, whatever its amount, while tickets and
    // points are refused only above zero.
    if (GetBranchedItem(price, ItemIds::BattlePassDoubleScoreBonus)) return refuse(ItemIds::BattlePassDoubleScoreBonus);
    for (std::string_view item : {ItemIds::BattlePassTicket, ItemIds::BattlePassScorePoints})
        if (price.GetItemAmount(item) > 0) return refuse(item);
    return true;
}

void BattlePassModelWallet::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) {
    const auto bonus = GetBranchedItem(reward, ItemIds::BattlePassDoubleScoreBonus);
    if (bonus && bonus->itemAmount > 0 && !bonus->hotelName.empty()) season.SetHotelDoubleScoreBonus(bonus->hotelName, true);
    // One call per ticket, since each may land elsewhere: of two tickets during an open season
    // without one, the first is for that season and the second for the next.
    for (int ticket = reward.GetItemAmount(ItemIds::BattlePassTicket); ticket > 0; --ticket) season.HandleTicketPurchased(message);
    if (const int points = reward.GetItemAmount(ItemIds::BattlePassScorePoints); points > 0) season.Credit(points, message);
}

void BattlePassModelWallet::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) {
    if (const auto bonus = GetBranchedItem(reward, ItemIds::BattlePassDoubleScoreBonus))
        predicted.SetItemAmount(bonus->originalName, bonus->itemAmount);
    if (const int tickets = reward.GetItemAmount(ItemIds::BattlePassTicket)) predicted.SetItemAmount(ItemIds::BattlePassTicket, tickets);
    const int points = reward.GetItemAmount(ItemIds::BattlePassScorePoints);
    if (points <= 0) return;
    // The exchange is empty while a season takes the points. Otherwise the wallet predicts the
    // exchange in their place, and returning here keeps the points themselves out of the
    // prediction.
    if (const CashData instead = season.ExchangeOf(points); !instead.IsEmpty())
        return wallet.AddPayrollPredictionItems(instead, predicted, {.branch = target.branch});
    predicted.SetItemAmount(ItemIds::BattlePassScorePoints, points);
}

std::optional<int> BattlePassModelWallet::GetItemCount(std::string_view itemId, const WalletTarget& target) {
    if (itemId == ItemIds::BattlePassTicket) return season.HasTicket();
    if (itemId == ItemIds::BattlePassScorePoints) return season.Score();
    const BranchedItemInfo item = GetDeCodedOrDefaultItemInfo(itemId, target.branch);
    // An empty result means that the item is not one of the season's, which differs from a count
    // of zero.
    if (item.deBranchedItemName != ItemIds::BattlePassDoubleScoreBonus) return {};
    return season.HasHotelDoubleScoreBonus(item.hotelName);
}

}
