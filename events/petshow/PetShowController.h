#pragma once
#include "events/race/RaceEvent.h"

namespace velmora {

class PetShowPersistentDataProvider;
class Pets;
template <class T> class ApplicationConfig;
namespace state::pet_show {
struct PetShowData;
}
struct PetsDataSet;

struct PetShowDataSet : RaceDataSet {};
struct PetShowScheduleSet : ScheduleDataSet {};

/// Who takes part, as he is shown.
struct PetShowRunner {
    std::string petId, name, avatarId;
};

/// The pets' race: each won level takes the player's pet a step further. The one that ran last sets off by itself; until he has seen the
/// race, he may send another in its place.
class PetShowController : public RaceEvent {
public:
    explicit PetShowController(ApplicationConfig<PetShowDataSet>& races = Inject());

    bool CanChoosePet() const;
    CallbackList<> OnPetSelected;
    /// His pet for the race, which begins if need be. False when it is too late, or when he hasn't got this pet.
    bool SelectPet(const std::string& pet);
    /// The one that is marked until he has chosen; empty when he has none.
    std::string SuggestedPet() const;
    PetShowRunner RunnerOf(const Racer& racer) const;
    /// Also a closed one.
    std::optional<Race> LastSprint() const;
    int NextLevelCount() const;     // of the race for which he may choose a pet
    int NextSprintNumber() const;   // of that one, too
    /// The player has seen how the race stands.
    void NoteShown();

private:
    state::pet_show::PetShowData& SavedShow() const;
    RaceRecord Saved() const override;
    WalletFlowMessage RewardSource(bool isOnTheWay, const CashData& reward) const override;
    bool IsResting() const override;
    void PrepareSprint() override;

    Pets& pets = Inject();
    ApplicationConfig<PetsDataSet>& allPets = Inject();
    PetShowPersistentDataProvider& seen = Inject();
};

}
