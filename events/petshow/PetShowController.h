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

/// The pets' race: the player chooses who runs for him, and each won level takes his pet a step further.
class PetShowController : public RaceEvent {
public:
    explicit PetShowController(ApplicationConfig<PetShowDataSet>& races = Inject());

    /// His pet for the next race, which begins. False when none can, or when he hasn't got this pet.
    bool SelectPet(const std::string& pet);
    /// The one that is marked until he has chosen; empty when he has none.
    std::string SuggestedPet() const;
    PetShowRunner RunnerOf(const Racer& racer) const;
    /// Also a closed one.
    std::optional<Race> LastSprint() const;
    int NextLevelCount() const;
    /// The player has seen how the race stands.
    void NoteShown();

private:
    state::pet_show::PetShowData& SavedShow() const;
    RaceRecord Saved() const override;
    WalletFlowMessage RewardSource(bool isOnTheWay, const CashData& reward) const override;
    bool MayStart(const LiveopsConfigData& event) const override;
    void NextSprintDue() override {}   // he is asked in the lobby
    void PrepareSprint() override;

    std::string selectedPet;
    Pets& pets = Inject();
    ApplicationConfig<PetsDataSet>& allPets = Inject();
    PetShowPersistentDataProvider& seen = Inject();
};

}
