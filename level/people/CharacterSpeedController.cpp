/*
 * Turns the hotel's speed percentages into walking speeds and hands them to the walkers. All
 * listed guests are set on Level_Started and single ones as they spawn, while servants wait until
 * SetupServantsSpeed is called. Whoever has no percentage or no walker is passed over and keeps
 * the speed he had.
 */
#include "level/people/CharacterSpeedController.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "level/people/CharacterDataProvider.h"
#include "level/people/Guest.h"
#include "level/people/PersonWalker.h"
#include "level/people/Servant.h"

namespace velmora {

CharacterSpeedController::CharacterSpeedController() {
    Listen<&CharacterSpeedController::OnSpawnGuest>();
    Listen<Level_Started, &CharacterSpeedController::SetupGuestsSpeed>();
}

std::optional<float> CharacterSpeedController::TryGetServantDefaultSpeed(ServantRole role) {
    const std::optional<int> percent = characters.TryGetServantSpeedMultiplier(role);
    // At 150 percent a servant gets 150 * 8 / 100 = 12. The cast comes first, so no fraction is
    // lost.
    return percent ? std::optional(float(*percent) * DefaultServantSpeed / 100) : std::nullopt;
}

std::optional<float> CharacterSpeedController::TryGetServantBoostedSpeed(ServantRole role) {
    const std::optional<float> usual = TryGetServantDefaultSpeed(role);
    return usual ? std::optional(2 * *usual) : std::nullopt;
}

void CharacterSpeedController::SetupServantsSpeed() {
    for (Servant* servant : Servant::EnabledServants())
        if (Ref<PersonWalker> walker = servant->Walker())
            if (std::optional<float> speed = TryGetServantDefaultSpeed(servant->role)) walker->SetSpeed(*speed);
}

void CharacterSpeedController::SetupGuestsSpeed() {
    for (Guest* guest : Guest::AllGuests()) SetupGuestSpeed(*guest);
}

void CharacterSpeedController::SetupGuestSpeed(Guest& guest) {
    Ref<PersonWalker> walker = guest.Walker();
    const std::optional<int> percent = characters.TryGetGuestSpeedMultiplier(guest.node->name);
    if (walker && percent) walker->SetSpeed(float(*percent) * DefaultGuestSpeed / 100);
}

void CharacterSpeedController::OnSpawnGuest(const Game_SpawnGuest& e) {
    // Pre-spawned guests are left out here, so their speed has to come from SetupGuestsSpeed.
    if (!e.IsPreSpawned && e.Guest) SetupGuestSpeed(*e.Guest);
}

}
