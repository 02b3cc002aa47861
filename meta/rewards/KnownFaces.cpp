/*
 * Recognises items whose id starts with "Avatar" and that the wallet already holds, and strips
 * them from a reward.
 */
#include "meta/rewards/KnownFaces.h"
#include "engine/object/Inject.h"
#include "state/wallet/WalletController.h"

namespace velmora {

bool IsKnownFace(std::string_view item) {
    WalletController& wallet = Inject();
    return item.starts_with("Avatar") && wallet.GetItemCount(item) > 0;
}

CashData WithoutKnownFaces(const CashData& reward) {
    // Changes go to the copy, so the list being walked stays as it is.
    CashData left = reward;
    for (const auto& [item, amount] : reward.Items())
        if (IsKnownFace(item)) left.SetItemAmount(item, 0);
    return left;
}

}
