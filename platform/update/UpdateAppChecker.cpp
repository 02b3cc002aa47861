/*
 * Finds out once in a run whether the game's version differs from the one noted in the player's
 * state, and keeps for each key whether that news is still to be dealt with. State_Loaded leads to
 * Check, which raises the keys already kept after a change of version; callers then read a key and
 * reset it when they are done. The keys are saved apart from the state, so a raised one outlasts
 * the run.
 */
#include "platform/update/UpdateAppChecker.h"
#include "core/BuildConfigsSettings.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

static const Installer updateAppInstaller("UpdateAppInstaller", [](Container& c) {
    c.Single<UpdateAppCheckerPersistentDataProvider>();
    c.Single<UpdateAppChecker>();
});

UpdateAppChecker::UpdateAppChecker() { Listen<State_Loaded, &UpdateAppChecker::Check>(); }

/// Once in a run. Who has played without leaving a version comes from one that did not note it.
void UpdateAppChecker::Check() {
    // Set before any event is fired, so a further State_Loaded, even one raised meanwhile, ends
    // here.
    if (std::exchange(isInited, true)) return;
    std::string& last = state.State().lastAppVersion;
    if (last != build.applicationVersion) {
        isAppWasUpdated = !last.empty() || progress.IsLevelReached({0, 0, 1}, "Core");
        last = build.applicationVersion;
        StateChangedEvent::Fire();
    }
    if (isAppWasUpdated) {
        for (auto& [key, isNew] : saved.Data().updateVersionKeysDictionary) isNew = true;
        saved.SaveData();
    }
    InitCompletedEvent(isAppWasUpdated);
}

bool UpdateAppChecker::GetUpdateVersionKeyValue(const std::string& key) {
    if (key.empty()) return false;
    auto& keys = saved.Data().updateVersionKeysDictionary;
    if (!keys.Has(key)) {
        // Check raises only keys it finds, so one first asked for later starts with this run's
        // answer.
        keys[key] = isAppWasUpdated;
        saved.SaveData();
    }
    return keys[key];
}

void UpdateAppChecker::ResetUpdateVersionKey(const std::string& key) {
    if (key.empty()) return;
    auto& keys = saved.Data().updateVersionKeysDictionary;
    if (!keys.Has(key)) return Log::Error("Update version key {0} not found.", key);
    keys[key] = false;
    saved.SaveData();
}

}
