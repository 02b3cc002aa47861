#include "hotels/map/HotelMapsFeatureController.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/device/FeatureAvailability.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/Log.h"
#include "hotels/map/HotelMapsContentController.h"
#include "state/configs/LocksController.h"
#include "state/progress/IProgressControllerFacade.h"

namespace velmora {

static constexpr const char* remoteKey = "HotelsMapRemoteData";

struct HotelsMapRemoteData {
    bool enabled = true;
    void Describe(Fields& f) { f(FIELDS(enabled)); }
};

HotelMapsFeatureController::HotelMapsFeatureController() {
    Listen<&HotelMapsFeatureController::OnContentLoaded>(content.ContentLoadingFinished);
    InitAsync();
}

Task<> HotelMapsFeatureController::InitAsync() {
    isEnabled = co_await AskIsEnabled();
    if (!isEnabled) {
        Log::Info("HotelMaps. Feature is disabled.");
        co_return;
    }
    isInitialized = true;
    Initialized();
    Changed();
    content.StubbornLoadContent();
}

/// Without a word from outside there is a map. Its keys are read whatever their case.
Task<bool> HotelMapsFeatureController::AskIsEnabled() {
    HotelsMapRemoteData remote;
    TryParse(ToLower(co_await remoteSettings.GetStringAsync(remoteKey)), remote);
    if (!switchboard.IsFeatureAllowed(remoteKey)) co_return false;
    co_await device.WaitUntilInitialized();
    co_return remote.enabled && (device.IsFeatureAvailable(remoteKey) || !device.IsHardResetForDisabledFeature());
}

bool HotelMapsFeatureController::IsUnlocked() const {
    return progress->IsReady() && progress->IsLevelReached(locks->GetLockLevel("HotelMaps"), "Core");
}

}
