/*
 * Backs the wallet's key count with the branch's save, and lets the branch's tickets pass through
 * the same wallet as items. Whatever is no ticket falls through to OneItemWallet, which is set up
 * with the branch's key item.
 */
#include "hotels/special/ExternalBranchHotelWalletController.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "state/wallet/CashData.h"

namespace velmora {

ExternalBranchHotelWalletController::ExternalBranchHotelWalletController(ExternalBranchHotelFacadeBase& branch)
    : OneItemWallet(std::string(branch.branch.keyItem)), branch(branch) {}

int ExternalBranchHotelWalletController::Count() const { return branch.saved.BonusKeys(); }

void ExternalBranchHotelWalletController::Save(int count) {
    // The new count is stored before the branch checks which hotel it can activate.
    branch.saved.SetBonusKeys(count);
    branch.CheckAvailableHotelForFeatureActivation();
}

void ExternalBranchHotelWalletController::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) {
    for (const auto& [id, amount] : reward.Items())
        if (branch.IsTicketId(id)) branch.SetHasTicket(id, true);
    // With areKeysNamedByReward set, a reward whose CashId is "chest" reports "chest" as
    // subSource; otherwise the message's own subSource stays.
    const bool isNamed = branch.branch.areKeysNamedByReward;
    OneItemWallet::Payroll(reward, {message.source, isNamed ? reward.CashId : message.subSource, message.parameters}, target);
}

void ExternalBranchHotelWalletController::AddPayrollPredictionItems(const CashData& reward, CashData& predicted,
                                                                    const WalletTarget& target) {
    // A ticket is either held or not, so its amount is ignored: a reward with 3 of one still
    // predicts 1.
    for (const auto& [id, amount] : reward.Items())
        if (branch.IsTicketId(id)) predicted.SetItemAmount(id, 1);
    OneItemWallet::AddPayrollPredictionItems(reward, predicted, target);
}

std::optional<int> ExternalBranchHotelWalletController::GetItemCount(std::string_view id, const WalletTarget& target) {
    if (branch.IsTicketId(id)) return int(branch.HasTicket(std::string(id)));
    return OneItemWallet::GetItemCount(id, target);
}

}
