/*
 * Keeps the player's pets in the saved state and works out whether the feature is shown. After
 * loading, AskRemote asks the remote switch, remembers its answer, tries to unlock and loads the
 * bundle; each main menu event tries to unlock again. A purchase goes through the wallet, which
 * hands the pet back through PetsWalletController to SetPetReceived, and only then can it be
 * chosen. Changes of ownership, choice and unlocking end in TellChange.
 */
#include "people/pets/Pets.h"
#include "content/bundles/BundlesController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/FeatureEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/object/Container.h"
#include "messages/PetsState.h"
#include "messages/PlayerState.h"
#include "meta/rewards/OwedRewards.h"
#include "people/pets/PetsWalletController.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/LocksController.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include <algorithm>
#include <tuple>

namespace velmora {

static constexpr const char* NoPetId = "NoPet";   // he wants none
static constexpr const char* FeatureKey = "Pets";
static constexpr const char* BundleKey = "pets";

// Saved marks
static constexpr const char* FeatureAllowedCachedKey = "FeatureAllowedCachedKey";
static constexpr const char* FeatureRefundedKey = "FeatureRefundedKey";   // before a pet's id: its price was given back

static const Installer petsInstaller("PetsInstaller", [](Container& c) {
    c.Single<Pets>().As<IStateControllerInterface>();
    c.Single<PetsWalletController>();
});

// Without a sum there is nothing owed. The callback works the sum out afresh when it is called, so
// it doesn't depend on the one shown in the window.
static const OwedRewards refund("PetsRefund", []() -> std::optional<OwedReward> {
    Pets& pets = Inject();
    const CashData reward = pets.GetRefundReward();
    if (reward.IsEmpty()) return {};
    return OwedReward{
        BonusesWindowModel{.Items = reward, .Title = "Bonuses/BonusesWindow/TitleCompensation", .Body = "Pets/Compensation/Text"},
        [&pets] { pets.ApplyRefund(); }};
});

Pets::Pets() { Listen<Game_MainMenuControllerEnabled, &Pets::CheckAndUnlock>(); }

void Pets::PostLoad() { AskRemote(); }

state::pets::PetsState& Pets::Saved() const { return state.State().pets.OrNew(); }

void Pets::TellChange() {
    StateChangedEvent::Fire();
    OnChanged();
}

// What there is

const PetData* Pets::Find(std::string_view pet) const { return data.DataSet().Pets.Find(pet); }
const PetShopItemData* Pets::GetPetShopItemData(std::string_view pet) const { return data.DataSet().PetShop.Find(pet); }
std::string Pets::GetNameTerm(std::string_view pet) { return "Pets/Title/" + std::string(pet); }

std::vector<std::string> Pets::GetPetsFromReward(const CashData& reward) const {
    std::vector<std::string> pets;
    for (const auto& [id, amount] : reward.Items())
        if (Find(id) && amount > 0) pets.push_back(id);
    return pets;
}

std::vector<const PetData*> Pets::OnOffer() const {
    std::vector<const PetData*> pets;
    for (const auto& [id, pet] : data.DataSet().Pets) {
        // These conditions hold back new pets only; one that he has is listed whatever they say.
        const bool isNew = pet.isAvailable && !IsFeaturePaused() && progress.IsLevelReached(pet.fromLevel, "Core");
        if (isNew || Has(id)) pets.push_back(&pet);
    }
    // The keys compare ownership first: priorities 5 and 2 give (false, -5) before (false, -2),
    // and any owned pet has true and follows them. Equal keys keep the order of the settings.
    std::ranges::stable_sort(pets, {}, [this](const PetData* pet) { return std::tuple(Has(pet->id), -pet->priority); });
    return pets;
}

// What he has

bool Pets::Has(std::string_view pet) const { return Find(pet) && Contains(Saved().availablePets, pet); }

std::vector<std::string> Pets::Received() const {
    std::vector<std::string> pets;
    for (const std::string& pet : Saved().availablePets)
        if (Find(pet)) pets.push_back(pet);
    return pets;
}

void Pets::SetPetReceived(const std::string& pet, bool isReceived) {
    if (!Find(pet) || Has(pet) == isReceived) return;
    // Added at the end, which keeps the list in order of receipt; ToRefund relies on that to find
    // the first pet.
    if (isReceived) Saved().availablePets.push_back(pet);
    else std::erase(Saved().availablePets, pet);
    TellChange();
}

// The saved choice may be NoPetId or a pet that was taken away since; both read as none.
std::string Pets::Current() const { return Has(Saved().currentPetId) ? Saved().currentPetId : ""; }

bool Pets::Choose(std::string_view pet, std::string_view source) {
    const std::string before = Current();
    if (!pet.empty() && !Has(pet)) return false;
    Saved().currentPetId = pet.empty() ? NoPetId : pet;
    if (before == pet) return true;
    // A change from PetCat to PetCorgi sends a drop and then a get. Going alone sends the drop
    // only, as the empty id is skipped.
    for (const auto& [id, action] : {std::pair(std::string_view(before), "drop"), {pet, "get"}})
        if (!id.empty()) analytics.SendEvent("wardrobe_change", {{"id", id}, {"type", "pet"}, {"action", action}, {"source", source}});
    TellChange();
    return true;
}

bool Pets::Buy(const std::string& pet) {
    // The pet has to be received first, because Choose refuses one that he hasn't got.
    if (IsFirstFree(pet)) return SetPetReceived(pet), Choose(pet, "tutor");
    const PetShopItemData* lot = GetPetShopItemData(pet);
    // The order matters: Exchange comes last, so a pet without a lot or one already owned costs
    // nothing.
    if (!lot || Has(pet) || !wallet.Exchange(lot->price, lot->reward, {"pets", pet})) return false;
    return Choose(pet, "purchase");
}

bool Pets::IsFirstFree(std::string_view pet) const {
    const PetData* wanted = Find(pet);
    return wanted && wanted->forTutorial && IsFeatureActive() && Received().empty();
}

// Whether they are shown

bool Pets::IsUnlocked() const { return Saved().isUnlocked; }

bool Pets::IsFeatureAllowed() const {
    // A refusal or Off wins over everything. Paused still counts as allowed, and while the switch
    // is Asleep the remembered answer decides; without one the feature stays hidden.
    if (remote.IsRefused() || remote.State() == SwitchState::Off) return false;
    if (remote.State() != SwitchState::Asleep) return true;
    const bool* lastTime = Saved().flags.Find(FeatureAllowedCachedKey);
    return lastTime && *lastTime;
}

bool Pets::IsFeatureActive() const { return IsFeatureAllowed() && IsUnlocked() && bundles.IsBundlesAlreadyDownloaded(BundleKey); }

Task<> Pets::AskRemote() {
    const SwitchState said = co_await remote.Ask();
    // Asleep leaves the former mark alone, so a start without an answer goes by the last one that
    // came.
    if (said != SwitchState::Asleep) Saved().flags[FeatureAllowedCachedKey] = said != SwitchState::Off;
    CheckAndUnlock();
    if (IsFeatureAllowed()) co_await bundles.StubbornLoadBundleAsync(BundleKey);
    // Told after the bundle has been awaited, because IsFeatureActive depends on it and listeners
    // ask again now.
    TellChange();
}

void Pets::CheckAndUnlock() {
    // This only ever unlocks; a later pause or lock doesn't take the mark back.
    if (!IsUnlocked() && IsFeatureAllowed() && !IsFeaturePaused() && !locks.IsLocked(FeatureKey)) SetUnlocked(true);
}

void Pets::SetUnlocked(bool isUnlocked) {
    Saved().isUnlocked = isUnlocked;
    EventManager::Fire(Pets_UnlockChanged{});
    TellChange();
}

// What is given back

/// He keeps them, and what was given back once is not given again.
std::vector<std::string> Pets::ToRefund() const {
    std::vector<std::string> pets = Received();
    if (remote.State() != SwitchState::Off || !IsUnlocked() || pets.empty()) return {};
    // The oldest pet goes before the filter. The other way round, a first pet without a price
    // would drop out early and the next one would lose its refund.
    pets.erase(pets.begin());
    std::erase_if(pets,
                  [this](const std::string& pet) { return !GetPetShopItemData(pet) || Saved().flags.Contains(FeatureRefundedKey + pet); });
    return pets;
}

CashData Pets::GetRefundReward() const {
    CashData reward;
    for (const std::string& pet : ToRefund()) reward.Add(GetPetShopItemData(pet)->price);
    return reward;
}

void Pets::ApplyRefund() {
    // The sum is needed before the marks are set: afterwards ToRefund leaves these pets out and
    // the reward would be empty.
    const CashData reward = GetRefundReward();
    for (const std::string& pet : ToRefund()) Saved().flags[FeatureRefundedKey + pet] = true;
    wallet.Payroll(reward, {"compensation", Format("{0}", state.State().stateVersion)});
    StateChangedEvent::Fire();
}

}
