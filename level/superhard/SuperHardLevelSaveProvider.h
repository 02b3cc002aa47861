/*
 * Declares the store for lessons already given, kept by id in the player's state.
 */
#pragma once
#include "core/IStateProvider.h"
#include "engine/object/Inject.h"

namespace velmora {

/// Which lessons about super-hard levels the player has had.
class SuperHardLevelSaveProvider {
public:
    // These ids are keys in the saved state: renaming one brings its lesson back.
    static constexpr const char* LobbyTutorialId = "SuperHardLevel_LobbyTutor";
    static constexpr const char* PlayWindowTutorialId = "SuperHardLevel_PlayWindowTutor";
    static constexpr const char* HotelTutorialId = "SuperHardLevel_HotelTutor";

    bool IsShown(const char* id) const;
    void SetShown(const char* id);

private:
    IStateProvider& state = Inject();
};

}
