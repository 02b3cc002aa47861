/*
 * Loads the remote switch for the limits and lets a forced value take precedence over it. The
 * first request starts the load and keeps its task, so later callers wait for the same one instead
 * of loading again.
 */
#include "ui/activities/ActivitiesLimiterRemoteDataProvider.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/file/Preferences.h"

namespace velmora {

static constexpr std::string_view ForceEnableKey = "ActivitiesLimiterForceEnable";

struct ActivitiesLimiterRemoteData {
    bool enabled = false;
    void Describe(Fields& f) { f(FIELDS(enabled)); }
};

Task<> ActivitiesLimiterRemoteDataProvider::GetSettingsAsync() {
    if (!loading) loading = Load();
    return *loading;
}

Task<> ActivitiesLimiterRemoteDataProvider::Load() {
    ActivitiesLimiterRemoteData remote;
    // Lowered first, so that a key or value written with capitals still matches the lower-case
    // field name.
    TryParse(ToLower(co_await remoteSettings.GetStringAsync("ActivitiesLimiterRemoteData")), remote);
    isEnabledRemotely = remote.enabled;
}

void ActivitiesLimiterRemoteDataProvider::SetFeatureEnableForce(std::optional<bool> isEnabled) {
    isForced = isEnabled;
    if (isEnabled) preferences.SetInt(ForceEnableKey, *isEnabled);
    else preferences.Delete(ForceEnableKey);
}

}
