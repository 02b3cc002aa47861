/*
 * Pays from the wallet or leads the player to what he lacks; true means that the price was empty
 * or has been debited.
 */
#include "ui/PayOrShowBank.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"
#include "ui/widgets/ToastNotifications.h"

namespace velmora {

bool PayOrShowBank(const CashData& price, const WalletFlowMessage& message, const std::string& wayToBank) {
    WalletController& wallet = Inject();
    if (wallet.CanAfford(price)) return price.IsEmpty() || wallet.Debit(price, message);
    // Crystals are checked before coins, so whoever lacks both lands in the bank.
    if (wallet.GetItemCount(ItemIds::Crystals) < price.GetCrystals())
        return IBankUIProvider::ShowBank(wayToBank.empty() ? message.source : wayToBank), false;
    ToastNotificationsModel& toasts = Inject();
    toasts.Invoke("Captions/ShortOfCoins", {}, 2);
    return false;
}

}
