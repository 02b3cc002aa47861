/*
 * Turns a remote setting into a switch state. Ask starts Load once and hands the same task to
 * later callers, unless it failed, when the next Ask loads again. Load fetches the text and
 * readies the device before Decide weighs both. Living switches stand in one shared list, which
 * IsAsleep searches.
 */
#include "core/settings/RemoteSwitch.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/device/FeatureAvailability.h"
#include "engine/record/Opt.h"
#include <algorithm>

namespace velmora {

namespace {

struct EventSchedulerRemoteData {
    Opt<bool> enabled;
    bool paused = false;
    void Describe(Fields& f) { f(FIELDS(enabled, paused)); }
};

}

RemoteSwitch::RemoteSwitch(std::string remoteKey, SwitchState otherwise, std::string featureKey)
    : remoteKey(remoteKey), featureKey(featureKey.empty() ? remoteKey : featureKey), otherwise(otherwise) {
    Known().push_back(this);
}

std::vector<const RemoteSwitch*>& RemoteSwitch::Known() {
    static std::vector<const RemoteSwitch*> all;
    return all;
}

bool RemoteSwitch::IsAsleep(std::string_view remoteKey) {
    return std::ranges::any_of(Known(), [remoteKey](const RemoteSwitch* each) {
        // Asleep is also the state before the answer, so a finished load is required too.
        return each->remoteKey == remoteKey && each->loading && each->loading->IsDone() && each->state == SwitchState::Asleep;
    });
}

Task<SwitchState> RemoteSwitch::Ask() {
    if (!loading || loading->HasFailed()) loading = Load();
    return *loading;
}

Task<SwitchState> RemoteSwitch::Load() {
    text = co_await remoteSettings.GetStringAsync(remoteKey);
    co_await device.Initialize();
    co_return state = Decide();
}

SwitchState RemoteSwitch::Decide() {
    if (isForced.Get()) return SwitchState::On;
    EventSchedulerRemoteData said;
    if (!TryParse(ToLower(text), said) || !said.enabled) {
        // Without a usable `enabled`, a switch that is on by default goes on from here, so device
        // and switchboard can still refuse it.
        if (otherwise != SwitchState::On) return otherwise;
        said.enabled = true;
    }
    const bool isTooWeak = !device.IsFeatureAvailable(featureKey);
    isRefused = isTooWeak || !switchboard.IsFeatureAllowed(featureKey);
    // On a device that is too weak, {"enabled": true} becomes Off if a hard reset is asked for,
    // else Paused.
    if (!*said.enabled || (isTooWeak && device.IsHardResetForDisabledFeature())) return SwitchState::Off;
    return said.paused || isRefused ? SwitchState::Paused : SwitchState::On;
}

}
