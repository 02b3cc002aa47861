#pragma once
#include "core/IRemoteSettingsProvider.h"
#include "engine/object/Inject.h"

namespace velmora {

class Preferences;

/// Whether the lobby's activities are limited at all: the remote settings say it, and a tester may say otherwise.
class ActivitiesLimiterRemoteDataProvider : public Object {
public:
    /// Ends when it is known.
    Task<> GetSettingsAsync();
    bool IsEnabled() const { return isForced.value_or(isEnabledRemotely); }

    /// Until the game ends; nothing: as the remote settings say.
    void SetFeatureEnableForce(std::optional<bool> isEnabled);

private:
    Task<> Load();

    IRemoteSettingsProvider& remoteSettings = Inject();
    Preferences& preferences = Inject();
    std::optional<Task<>> loading;
    std::optional<bool> isForced;
    bool isEnabledRemotely = false;
};

}
