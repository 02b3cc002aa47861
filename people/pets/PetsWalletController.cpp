/*
 * Lets the wallet pay out, predict and count pets as if they were items. It subscribes itself on
 * construction and passes ownership on to Pets, which ignores a pet that he has already.
 */
#include "people/pets/PetsWalletController.h"
#include "people/pets/Pets.h"
#include "state/wallet/WalletController.h"
#include "state/wallet/WalletEventsHelper.h"

namespace velmora {

PetsWalletController::PetsWalletController() { wallet.SubscribeExternalController(*this); }

void PetsWalletController::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) {
    const std::vector<std::string> received = pets.GetPetsFromReward(reward);
    for (const std::string& pet : received) pets.SetPetReceived(pet);
    for (const std::string& pet : received) events->SendWardrobeCollection(pet, "pet", price.Of(reward, message), message);
}

void PetsWalletController::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    // Set, not added: a reward of three PetPenguin predicts one, as Payroll gives no more.
    for (const std::string& pet : pets.GetPetsFromReward(reward)) predicted.SetItemAmount(pet, 1);
}

std::optional<int> PetsWalletController::GetItemCount(std::string_view itemId, const WalletTarget&) {
    if (!pets.Find(itemId)) return {};
    return pets.Has(itemId);
}

}
