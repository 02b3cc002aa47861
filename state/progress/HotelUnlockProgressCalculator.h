/*
 * Describes the way to a level as a list with one entry per core hotel, from the first to the
 * goal's own.
 */
#pragma once
#include "engine/object/Inject.h"
#include "state/progress/LevelId.h"

namespace velmora {

class HotelLocationInfosFacade;
class LocationDataProvider;
class ProgressControllerFacade;

// None is just the default of an unfilled entry; the calculator sets one of the others.
enum class HotelUnlockProgressState { None, Locked, Completed, InProgress };

struct HotelUnlockProgress {
    std::string LocationName;
    int CurrentProgress = 0;   // levels
    // The hotel's whole story, or the goal's level in the last hotel.
    int RequiredProgress = 0;
    HotelUnlockProgressState State = HotelUnlockProgressState::None;
};

/// The way to a level of the core hotels, hotel by hotel.
class HotelUnlockProgressCalculator {
public:
    std::vector<HotelUnlockProgress> GetUnlockProgress(LevelId unlockLevel);

private:
    HotelUnlockProgress GetProgress(const std::string& hotel, LevelId unlockLevel);

    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& hotels = Inject();
    LocationDataProvider& locations = Inject();
};

}
