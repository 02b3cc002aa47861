/*
 * Turns the state of a running level into one RemainingWork value, on which the estimate can then
 * work without touching the hotel.
 */
#pragma once
#include "engine/object/Inject.h"
#include "level/early/RemainingWork.h"

namespace velmora {

class BoostersController;
class EarlyLevelCompletionFoodOrderStats;
class Guest;
class LevelDirector;
class ProgressControllerFacade;

/// Looks around in the hotel for what is left to do. Nobody there notices.
class RemainingWorkReader : public Object {
public:
    // The counts are those of the moment of the call, so a later estimate needs a new reading.
    RemainingWork Read(const LevelInfo& level);

private:
    void ReadDirector(LevelDirector& director, RemainingWork& work);
    void ReadAssets(RemainingWork& work);
    RemainingWork::Guest ReadGuest(Guest& guest, bool hasTransport);

    ObjectivesRewardController& rewards = Inject();
    EarlyLevelCompletionFoodOrderStats& foodOrderStats = Inject();
    BoostersController& boosters = Inject();
    Lazy<ProgressControllerFacade> progress = Inject();
};

}
