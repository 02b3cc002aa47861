/*
 * Reads and writes one item of the saved wallet inventory as the number of lives, and resets a
 * negative number to 0.
 */
#include "meta/lives/LivesWalletController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "messages/PlayerState.h"
#include "messages/WalletState.h"

namespace velmora {

LivesWalletController::LivesWalletController(std::string liveItemId) : OneItemWallet(std::move(liveItemId)) {
    // The constructor mends the state that is there now; a state loaded later may bring a negative
    // number again.
    Listen<State_Loaded, &LivesWalletController::MendNegative>();
    MendNegative();
}

int LivesWalletController::Saved() const {
    const std::int32_t* count = stateProvider.State().wallet.OrNew().inventory.Find(itemId);
    return count ? *count : 0;
}

void LivesWalletController::Save(int count) { stateProvider.State().wallet.OrNew().inventory[itemId] = count; }

void LivesWalletController::MendNegative() {
    const int saved = Saved();
    if (saved >= 0) return;
    Log::Error("It's a negative lives value in the wallet! Reset it to '0'.");
    Save(0);
    StateChangedEvent::Fire();
    // A saved -4 is told as a change of +4 to the new count 0.
    OnInventoryItemChanged({itemId, 0, -saved, {"lives_wallet_controller", "negative_value_fix"}});
}

}
