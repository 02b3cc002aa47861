#pragma once
#include "level/early/EarlyLevelCompletionInfo.h"
#include "level/early/RemainingWorkReader.h"

namespace velmora {

class FtueService;
class HotelLocationInfosFacade;
class ObjectivesController;
class ProgressControllerFacade;

/// A level of the first hotels ends as soon as its goal is reached, and pays for the guests who need not be served any more.
class EarlyLevelCompletionFacade : public Object {
public:
    bool IsFeatureEnabled() const;
    /// In the hotel where the player is.
    bool IsFeatureAvailableForHotel() const;
    /// Not where keys are counted: they come with the guests.
    bool IsFeatureAvailableForLevel(const LevelInfo& level) const;

    /// Of the level that is played: nothing as long as its goal is not reached, or when nobody is left to serve.
    EarlyLevelCompletionInfo ComputeEarlyCompletionInfo(const LevelInfo& level);
    bool CanCompletedLevelNow(const LevelInfo& level);
    /// What everybody who is here or still comes would bring of it, served at once. In any level.
    int WorthOfRemainingWork(const LevelInfo& level, ObjectiveType type);

private:
    LevelId LimitLevelId() const;
    bool IsGoalComplete() const;

    FtueService& ftue = Inject();
    ProgressControllerFacade& progress = Inject();
    ObjectivesController& objectives = Inject();
    RemainingWorkReader remainingWork;
};

/// Lets no more guests in when the level could end now. Whoever brings guests asks it first.
struct LevelGuestSpawnGate {
    static bool ShouldBlockNewGuests();
};

}
