/*
 * Joins the merge items to the wallet as an external controller. Two currencies are translated to
 * the names under which the wallet keeps them and handed on to it; chips are no currency but go to
 * the storage beside the board. Prices that contain chips are refused.
 */
#include "merge/MergeWalletController.h"
#include "merge/MergeBoard.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

// An empty result means that the id is neither of the two currencies; callers test for that before
// they go on.
static std::string_view RealName(std::string_view id) {
    return id == ItemIds::DizerUzuzaIngredient ? ItemIds::HeadquartersMergeEnergy
           : id == ItemIds::DizerUzuzaBanknote ? ItemIds::HeadquartersMergeBanknote
                                               : std::string_view();
}

/// The currencies of a record, by the names under which they are kept.
static CashData Kept(const CashData& record) {
    // Other entries are dropped: 3 DizerUzuzaBanknote and 2 of something else leave 3
    // HeadquartersMergeBanknote.
    CashData kept;
    for (const auto& [id, amount] : record.Items())
        if (std::string_view name = RealName(id); !name.empty()) kept.Add(name, amount);
    return kept;
}

MergeWalletController::MergeWalletController() { wallet.SubscribeExternalController(*this); }

bool MergeWalletController::IsChipItem(std::string_view id) const { return board->Data().FindChip(id); }
bool MergeWalletController::HasChips(const CashData& price) const {
    return std::ranges::any_of(price.Items(), [this](const auto& item) { return item.value > 0 && IsChipItem(item.key); });
}

bool MergeWalletController::Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget&) {
    const CashData kept = Kept(price);
    // Chips are checked first, so a refused price takes nothing from the wallet. A price with none
    // of the two currencies succeeds without a debit. CanAfford decides by the same steps.
    return !HasChips(price) && (kept.IsEmpty() || wallet.Debit(kept, message));
}
void MergeWalletController::Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget&) {
    if (const CashData kept = Kept(price); !kept.IsEmpty()) wallet.Payroll(kept, message);
}
void MergeWalletController::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) {
    if (const CashData kept = Kept(reward); !kept.IsEmpty()) wallet.Payroll(kept, message);
    for (const auto& [id, amount] : reward.Items())
        if (IsChipItem(id))
            for (int i = 0; i < amount; ++i) board->AddToStorage(id, amount);
}
bool MergeWalletController::CanAfford(const CashData& price, const WalletTarget&) {
    const CashData kept = Kept(price);
    return !HasChips(price) && (kept.IsEmpty() || wallet.CanAfford(kept));
}
void MergeWalletController::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    // The prediction keeps the ids of the reward, not the translated names.
    for (const auto& [id, amount] : reward.Items())
        if (IsChipItem(id) || !RealName(id).empty()) predicted.Add(id, amount);
}
std::optional<int> MergeWalletController::GetItemCount(std::string_view id, const WalletTarget&) {
    if (IsChipItem(id))   // those that wait beside the board; nobody pays with them
        return int(std::ranges::count(board->Storage(), id, [](const ChipSaveData& chip) -> std::string_view { return chip.id; }));
    // No value, unlike 0, says that the item isn't handled here.
    return RealName(id).empty() ? std::nullopt : std::optional(wallet.GetItemCount(RealName(id)));
}

}
