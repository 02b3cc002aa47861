#pragma once
#include "core/StateController.h"
#include "core/settings/RemoteSwitch.h"
#include "people/pets/PetsDataSet.h"

namespace velmora {

class AnalyticsController;
class BundlesController;
class IStateProvider;
class LocksController;
class ProgressControllerFacade;
class WalletController;
template <class T> class ApplicationConfig;
namespace state::pets {
struct PetsState;
}

/// The player's pets, and the one that goes with him.
///
/// Whoever has got a pet keeps it. The remote setting "PetsRemoteData", the player's level and his device decide only what is shown.
class Pets : public StateControllerBase {
public:
    Pets();

    bool Has(std::string_view pet) const;
    /// Empty: he has none, or goes alone.
    std::string Current() const;
    /// Without a name he goes alone. False for one that he hasn't got.
    bool Choose(std::string_view pet, std::string_view source = "pets");
    /// What he can get now, then what he has, both by their priority. While the feature is paused only what he has.
    std::vector<const PetData*> OnOffer() const;
    /// Which he has, who goes with him, or whether they are shown, is another than before.
    CallbackList<> OnChanged;

    // What there is
    const PetData* Find(std::string_view pet) const;
    const PetShopItemData* GetPetShopItemData(std::string_view pet) const;   // none: it can't be bought
    static std::string GetNameTerm(std::string_view pet);
    static std::string GetIcon(std::string_view pet) { return "pictures/pets/" + std::string(pet); }
    /// Those that a reward holds.
    std::vector<std::string> GetPetsFromReward(const CashData& reward) const;

    // What he has
    std::vector<std::string> Received() const;   // the oldest first
    void SetPetReceived(const std::string& pet, bool isReceived = true);
    /// Pays for it; it goes with him from then on. False when he can't.
    bool Buy(const std::string& pet);
    /// Who has none may take one of these for nothing.
    bool IsFirstFree(std::string_view pet) const;

    // Whether they are shown
    bool IsFeatureAllowed() const;
    bool IsFeaturePaused() const { return remote.State() == SwitchState::Paused; }
    bool IsUnlocked() const;   // he has come so far
    void SetUnlocked(bool isUnlocked);
    bool IsFeatureActive() const;   // all of it, and their pictures are here

    /// Whoever bought pets before the feature was turned off for good gets back what they cost, but for his first one.
    CashData GetRefundReward() const;
    void ApplyRefund();

    void PostLoad() override;

private:
    state::pets::PetsState& Saved() const;
    std::vector<std::string> ToRefund() const;
    Task<> AskRemote();
    void CheckAndUnlock();
    void TellChange();

    RemoteSwitch remote{"PetsRemoteData", SwitchState::Asleep, "Pets"};
    ApplicationConfig<PetsDataSet>& data = Inject();
    AnalyticsController& analytics = Inject();
    BundlesController& bundles = Inject();
    ProgressControllerFacade& progress = Inject();
    IStateProvider& state = Inject();
    LocksController& locks = Inject();
    WalletController& wallet = Inject();
};

}
