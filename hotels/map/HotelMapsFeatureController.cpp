#include "hotels/map/HotelMapsFeatureController.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "engine/Log.h"
#include "hotels/map/HotelMapsContentController.h"
#include "state/configs/LocksController.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

HotelMapsFeatureController::HotelMapsFeatureController() {
    Listen<&HotelMapsFeatureController::OnContentLoaded>(content.ContentLoadingFinished);
    InitAsync();
}

/// Without a word from outside there is a map. Where there is none, the older chooser shows the same hotels.
Task<> HotelMapsFeatureController::InitAsync() {
    isEnabled = co_await remote.Ask() != SwitchState::Off && switchboard.IsFeatureAllowed("HotelsMapRemoteData");
    content.StubbornLoadContent();
    if (!isEnabled) {
        Log::Info("HotelMaps. Feature is disabled.");
        co_return;
    }
    isInitialized = true;
    Initialized();
    Changed();
}

bool HotelMapsFeatureController::IsUnlocked() const {
    return progress->IsReady() && progress->IsLevelReached(locks->GetLockLevel("HotelMaps"), "Core");
}

}
