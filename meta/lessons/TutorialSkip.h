#pragma once
#include "core/Installer.h"
#include "engine/object/Object.h"
#include "engine/task/Task.h"
#include "state/progress/LevelId.h"
#include <optional>

namespace velmora {

class HotelLocationInfosFacade;
class LocksController;
class ProgressControllerFacade;

/// What whoever is led past a level need not be told any more. Its feature says so, beside the lesson itself:
///
///     const TutorialSkip skipProfile("Profile", {.opens = "Profile", .skip = &SkipProfile});
struct SkippedTutorial {
    std::string_view opens = {};                 // the feature, as AvailabilityDataSet calls it: the player must have come beyond its level
    LevelId (*level)() = nullptr;                // or beyond this one
    std::vector<std::string_view> tutors = {};   // or beyond a level that names one of these lessons
    /// False: the feature doesn't run yet, and it is asked again, until some seconds after the next hotel has appeared.
    bool (*skip)() = nullptr;
    bool isPatient = false;   // it is asked for as long as it takes
};

template <int region, int location, int level> LevelId LevelAt() { return {region, location, level}; }
template <class Event> LevelId FirstLevelOf() {   // a live event
    const Event& event = Inject();
    const auto* first = event.Scheduler().Schedule().GetFirstEvent(LevelId::MaxValue);
    return first ? first->unlockLevel : LevelId::Start;
}

class TutorialSkip : Named<SkippedTutorial> {
    friend class TutorialSkipController;

public:
    using Named::Named;
};

/// Marks lessons as had when a player comes past their levels without playing there.
class TutorialSkipController : public Object {
public:
    TutorialSkipController();

    /// All that opens before this level.
    void Skip(LevelId level);
    /// What the levels up to the end of its region teach; without `ignoreLevelReached` only those that he has reached.
    void Jump(LevelId level, bool ignoreLevelReached);

private:
    bool IsPassed(const SkippedTutorial& tutorial, LevelId level) const;
    void Try(const SkippedTutorial& tutorial);
    void OnHotelLoaded();
    Task<> KeepTrying();

    std::vector<const SkippedTutorial*> waiting;   // for their features
    std::optional<double> waitingEnds;             // none: no hotel has appeared since
    Task<> trying;
    HotelLocationInfosFacade& hotels = Inject();
    LocksController& locks = Inject();
    ProgressControllerFacade& progress = Inject();
};

}
