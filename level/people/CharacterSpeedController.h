#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "state/objectives/CharacterConfigSettings.h"
#include <optional>

namespace velmora {

struct Game_SpawnGuest;
class Guest;
class ICharacterDataProvider;

/// Lets people walk as fast as the hotel wants them to.
class CharacterSpeedController : public Object {
public:
    static constexpr float DefaultServantSpeed = 8, DefaultGuestSpeed = 3;   // at 100 percent

    CharacterSpeedController();
    void SetupServantsSpeed();
    void SetupGuestsSpeed();
    /// None when the hotel says nothing of them.
    std::optional<float> TryGetServantDefaultSpeed(ServantRole role);
    std::optional<float> TryGetServantBoostedSpeed(ServantRole role);

private:
    void OnSpawnGuest(const Game_SpawnGuest& e);
    void SetupGuestSpeed(Guest& guest);

    ICharacterDataProvider& characters = Inject();
};

}
