/*
 * Passes the wallet's questions and changes about booster items on to BoostersController.
 */
#include "state/wallet/BoostersWalletOperationsController.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/WalletController.h"

namespace velmora {

BoostersWalletOperationsController::BoostersWalletOperationsController()
    : CountedItemsWalletController(ItemIds::BoosterItemIds(), &ItemIds::TryGetBoosterName) {
    // The injected references are set before this body runs, so the wallet can be used here.
    wallet.SubscribeExternalController(*this);
}

int BoostersWalletOperationsController::Count(BoosterName booster) const { return boosters.GetBoosterCount(booster); }

void BoostersWalletOperationsController::Change(BoosterName booster, int difference, const WalletFlowMessage& message) {
    // Comes first, so that whoever hears of the change already reads the new count.
    boosters.ChangeCount(booster, difference);
    OnBoosterChanged(booster, difference, message);   // analytics hear of it before the screens
    boosters.AnnounceCount(booster);
}

}
