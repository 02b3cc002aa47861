/*
 * Pays out the clothes in a reward by marking them as received, and tells the wallet how many he
 * has.
 */
#include "people/wardrobe/WardrobeWallet.h"
#include "people/wardrobe/Wardrobe.h"
#include "state/wallet/WalletController.h"
#include "state/wallet/WalletEventsHelper.h"

namespace velmora {

WardrobeWallet::WardrobeWallet() { wallet.SubscribeExternalController(*this); }

void WardrobeWallet::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) {
    for (const std::string& piece : wardrobe.GetWardrobeParts(reward)) {
        // What he has already is passed over, without a report or anything in its place.
        if (wardrobe.Has(piece)) continue;
        wardrobe.SetReceived(piece);
        events->SendWardrobeCollection(piece, wardrobe.KindForReports(piece), price.Of(reward, message), message);
    }
}

void WardrobeWallet::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    // Set and not added up, and also for a piece that he has.
    for (const std::string& piece : wardrobe.GetWardrobeParts(reward)) predicted.SetItemAmount(piece, 1);
}

std::optional<int> WardrobeWallet::GetItemCount(std::string_view itemId, const WalletTarget&) {
    // No value means that it isn't clothes; otherwise true and false become 1 and 0.
    if (!wardrobe.Find(itemId)) return {};
    return wardrobe.Has(itemId);
}

}
