#pragma once
#include "state/progress/LevelId.h"
#include <cstdint>

namespace velmora {

namespace state {
struct PlayerState;
}
using state::PlayerState;

/// What the player is shown of a hotel before he chooses between two.
struct SaveInfo {
    int OpenHotelsCount = 0;
    int LastHotelLevelCompletedCount = 0;
    int LastRegionCoinsCount = 0;
    std::string LastLocationName;
    int LastRegion = 0;
    int CrystalsCount = 0;
    std::int64_t Time = 0;   // Unix seconds, when it was played last

    /// Nobody has won a level there.
    bool IsNew() const { return OpenHotelsCount <= 1 && LastHotelLevelCompletedCount <= 0; }

    bool operator==(const SaveInfo&) const = default;

    static SaveInfo Of(const PlayerState& state);
};

/// The furthest that a save has come.
LevelId GetMaxLevel(const PlayerState& state);

}
