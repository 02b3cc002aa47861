/*
 * Runs the pets' race on top of the common race event: it deals out pets to the racers, takes the
 * player's choice and tells the windows how a racer looks. Pets and choice lie in the saved
 * sprint, which is written in place through SavedShow. PrepareSprint hands out the pets first;
 * SelectPet may then swap them until a choice, or NoteShown, sets isPetSelected.
 */
#include "events/petshow/PetShowController.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "events/petshow/PetShowPersistentData.h"
#include "messages/PetShowBotData.h"
#include "messages/PetShowData.h"
#include "messages/PetShowPlayerData.h"
#include "messages/PetShowResultSprintRewardData.h"
#include "messages/PetShowSkipData.h"
#include "messages/PetShowSprintData.h"
#include "messages/PlayerState.h"
#include "people/pets/Pets.h"
#include "people/profile/ProfileController.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include "state/wallet/WalletFlowMessage.h"

namespace velmora {

static const SettingsEntry<PetShowDataSet> races("PetShowSettings");
static const SettingsEntry<PetShowScheduleSet> schedule("PetShowScheduleSettings");

PetShowController::PetShowController(ApplicationConfig<PetShowDataSet>& races)
    : RaceEvent("PetShow", LiveopsConfig<PetShowScheduleSet>(), races.DataSet()) {
    // IsResting depends on the pets he has, so the first one he receives can wake the event.
    Listen<&PetShowController::RestChanged>(pets.OnChanged);
}

// Gives the stored record itself, even to const methods: a write through it changes the saved
// state.
state::pet_show::PetShowData& PetShowController::SavedShow() const { return stateProvider.State().petShowData.OrNew(); }
RaceRecord PetShowController::Saved() const { return RaceRecord(SavedShow()); }

WalletFlowMessage PetShowController::RewardSource(bool, const CashData& reward) const { return {"pet_tournament", reward.CashId}; }

/// Who has no pet has nobody to send.
bool PetShowController::IsResting() const { return !pets.IsFeatureActive() || pets.Received().empty(); }

// Who runs

std::string PetShowController::SuggestedPet() const {
    // The current pet comes first, then the first one received. An empty list is tested before
    // front is called on it.
    const std::vector<std::string> received = pets.Received();
    return !pets.Current().empty() || received.empty() ? pets.Current() : received.front();
}

bool PetShowController::CanChoosePet() const {
    const auto& sprint = SavedShow().sprint;
    // A running race can still change its runner until one is confirmed; without one, it matters
    // whether the next may start.
    return SprintState() == velmora::SprintState::InProcess ? !IsTimeOver() && !sprint->isPetSelected : CanStartNextSprint();
}

/// Who ran for him gives way, also when it is one of the others.
bool PetShowController::SelectPet(const std::string& pet) {
    // StartNextSprint changes the state, so it stands last, behind the checks, and is skipped when
    // a race is there already.
    if (!pets.Has(pet) || !CanChoosePet() || (!Sprint() && !StartNextSprint())) return false;
    PetShowSprintData& sprint = *SavedShow().sprint;
    const int me = Sprint()->Player().id;
    // The old pet is noted before anything is written, as the player may stand anywhere in the
    // list. If he trades cat for dog, the rival with the dog gets the cat.
    std::string before;
    for (const PetShowPlayerData& racer : sprint.players)
        if (racer.id == me) before = racer.petId;
    for (PetShowPlayerData& racer : sprint.players) {
        if (racer.id == me) racer.petId = pet;
        else if (racer.petId == pet) racer.petId = before;
    }
    sprint.isPetSelected = true;
    StateChangedEvent::Fire();
    OnPetSelected();
    return true;
}

/// No other pet is of the player's kind, and no two are alike as long as there are enough.
void PetShowController::PrepareSprint() {
    PetShowSprintData& sprint = *SavedShow().sprint;
    const std::string own = SuggestedPet();
    std::vector<std::string> others, free;
    for (const auto& [id, pet] : allPets.DataSet().Pets)
        if (id != own) others.push_back(id);
    for (PetShowPlayerData& racer : sprint.players) {
        // A shuffled bag, filled again when empty: with four other kinds and five rivals, the
        // fifth draws from a second shuffle.
        if (free.empty()) free = GetNRandomElements(others, int(others.size()));
        if (racer.id == Race::PlayerId) racer.petId = own;
        else if (!free.empty()) {
            racer.petId = free.back();
            free.pop_back();
        }
    }
    // What the tile showed last belongs to the race before.
    seen.Set(&PetShowPersistentData::seen, {});
}

PetShowRunner PetShowController::RunnerOf(const Racer& racer) const {
    ProfileController& profile = Inject();
    PetShowRunner runner;
    const auto& sprint = SavedShow().sprint;
    if (!sprint) return runner;
    for (const PetShowPlayerData& saved : sprint->players)
        if (saved.id == racer.id) runner.petId = saved.petId, runner.name = saved.playerName;
    for (const PetShowBotData& saved : sprint->bots)
        if (saved.playerDataId == racer.id) runner.avatarId = saved.avatar;
    // For the player the profile of the moment wins over the saved name.
    if (racer.IsPlayer()) runner.name = profile.UserName(), runner.avatarId = profile.AvatarId();
    return runner;
}

// The races

std::optional<Race> PetShowController::LastSprint() const {
    const auto& sprint = SavedShow().sprint;
    if (!sprint) return {};
    Race race(*sprint, Rules());
    return race.IsSound() ? std::optional(std::move(race)) : std::nullopt;
}

void PetShowController::NoteShown() {
    const std::optional<Race> race = Sprint();
    if (!race) return;
    SavedShow().sprint->isPetSelected = true;
    for (const Racer& racer : race->Racers()) {
        // The lanes start from the shown level when the window opens again.
        racer.shownLevel = racer.level;
        *racer.shownOrder = racer.order;
    }
    StateChangedEvent::Fire();
}

// With serial number 3 this is 3 while that race runs, and 4 once it is over.
int PetShowController::NextSprintNumber() const { return SerialSprintNumber() + (Sprint() ? 0 : 1); }

int PetShowController::NextLevelCount() const {
    if (const std::optional<Race> race = Sprint()) return race->Finish();
    const RaceDataSet::MapConfig* map = Data().ChooseMap(SprintWinCount());
    return map ? map->LevelCount : 0;
}

}
