/*
 * Brings up LocSwitchWindow in the lobby when a further hotel becomes available to a player who
 * has finished the last one. The news passes through two flags: the event raises isNew, the next
 * level end turns it into isDue, and Show clears that.
 */
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "hotels/map/LocSwitchWindow.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

namespace {

/// A hotel may open when the story of the one before is long told. Whoever waits there hears of it after his next level.
class LocWindowScheduleCheck : public LobbyStep {
public:
    LocWindowScheduleCheck() {
        Listen<LocationBecameAvailable, &LocWindowScheduleCheck::OnLocationBecameAvailable>();
        Listen<Level_End, &LocWindowScheduleCheck::OnLevelEnd>();
    }

private:
    // Only in the core game, and only with a next hotel to go to. With a ProgressLevelsCount of
    // 40, level 40 counts as waiting and level 39 does not.
    bool IsPlayerWaiting() const {
        ProgressStrategy& current = progress.CurrentProgress();
        const LocationInfoRef hotel = current.CurrentLocation();
        return current.Id() == HotelsId::CoreHotelId && hotel && current.CurrentLevelId().level >= hotel->Main.ProgressLevelsCount &&
               hotels.LocationInfosProvider().TryGetNextLocationNum(current.CurrentLevelId());
    }
    void OnLocationBecameAvailable() { isNew |= IsPlayerWaiting(); }
    void OnLevelEnd() { isDue |= std::exchange(isNew, false); }

    // Asked again here, because the player may have moved on since the flag was raised.
    bool IsWanted() const override { return isDue && IsPlayerWaiting(); }
    Task<> Show() override {
        isDue = false;
        return windows.ShowWindowCoroutine<LocSwitchWindow>("schedule", HotelUnlockType::Linear);
    }

    HotelLocationInfosFacade& hotels = Inject();
    ProgressControllerFacade& progress = Inject();
    bool isNew = false, isDue = false;
};

const LobbySteps<LocWindowScheduleCheck> steps;
}

}
