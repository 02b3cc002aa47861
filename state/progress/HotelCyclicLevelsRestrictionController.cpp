/*
 * Decides whether the map refuses entry to an early core hotel whose levels have begun to repeat.
 * The constructor starts a request for the remote setting and does not wait for it; until an
 * answer comes, and when it comes too late, the restriction stays off. ShouldBlockMapEnterToHotel
 * then weighs the flag and threshold left by that request against the core progress.
 */
#include "state/progress/HotelCyclicLevelsRestrictionController.h"
#include "engine/Log.h"
#include "engine/task/TaskGroup.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

static constexpr double initializationTimeoutSeconds = 15;

struct HotelCyclicLevelsRestrictionRemoteData {
    std::string CyclicLevelsRestrictionThreshold;
    void Describe(Fields& f) { f(FIELDS(CyclicLevelsRestrictionThreshold)); }
};

HotelCyclicLevelsRestrictionController::HotelCyclicLevelsRestrictionController() { InitRemoteSettingsAsync(); }

/// What comes too late is for the next start: nobody is shut out in the middle of a visit.
Task<> HotelCyclicLevelsRestrictionController::InitRemoteSettingsAsync() {
    if (co_await InTime(remote.Ask(), initializationTimeoutSeconds)) {
        isEnabled = remote.State() == SwitchState::On;
        HotelCyclicLevelsRestrictionRemoteData said;
        // A setting that cannot be read, or a threshold that parses to Unknown, leaves the default
        // 0-2-0. The level part is dropped because whole hotels are compared.
        if (remote.Read(said))
            if (const LevelId level = LevelId::TryLoadFromString(said.CyclicLevelsRestrictionThreshold); level != LevelId::Unknown)
                restrictionHotelThreshold = {level.region, level.location, 0};
    } else
        Log::Error("[HotelCyclicLevelsRestriction] Initialization timed out after {0}s. Using default settings.",
                   initializationTimeoutSeconds);
    // Called after a timeout too, so listeners learn in either case that the wait is over.
    FeatureRemoteSettingsChanged();
}

bool HotelCyclicLevelsRestrictionController::IsLastContentCoreHotel(std::string_view hotel) {
    HotelLocationInfosProvider& core = *(*hotels)["Core"];
    LocationInfoRef last = core.GetLocationInfo(core.GetMaxProgress());
    return last && last->Name == hotel;
}

bool HotelCyclicLevelsRestrictionController::ShouldBlockMapEnterToHotel(std::string_view branch, std::string_view hotel, LevelId level) {
    if (!isEnabled || !ProgressControllerFacade::IsCoreBranch(branch) || IsLastContentCoreHotel(hotel)) return false;
    // With the level set to 0, only region and location count: against 0-2-0, level 0-1-35 becomes
    // 0-1-0 and may be blocked, while 0-2-5 becomes 0-2-0 and may not.
    if (LevelId(level.region, level.location, 0) >= restrictionHotelThreshold) return false;
    ProgressStrategy& core = *(*progress)["Core"];
    // A negative level ends the check here, before the current level of that location is asked
    // for.
    return core.GetLocationLevel(level.region, level.location) >= 0 &&
           core.IsCycledLevel(core.GetCurrentLocationLevelId(level.region, level.location));
}

}
