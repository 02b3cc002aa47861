#pragma once
#include "engine/task/Task.h"
#include "tournaments/state/TournamentMode.h"

namespace velmora {

class FeatureAvailability;
class IConcentratedDevelopment;
class IRemoteSettingsProvider;

/// Which modes run here: what the remote setting "Tournaments" says, without what this device is too weak for and what a developer has
/// switched off.
class TournamentsRemoteSettingsProvider : public Object {
public:
    /// Read once; all who wait get one answer.
    Task<TournamentsRemoteSettingsData> GetRemoteSettingsDataAsync();
    // Nothing runs before they have come.
    bool MayAskServer() const { return isLoaded && data.Enabled; }
    bool IsOn(const TournamentMode& mode) const { return MayAskServer() && data.*mode.isOn; }

private:
    Task<TournamentsRemoteSettingsData> Load();

    TournamentsRemoteSettingsData data;
    bool isLoaded = false;
    std::optional<Task<TournamentsRemoteSettingsData>> loading;
    IRemoteSettingsProvider& remoteSettings = Inject();
    IConcentratedDevelopment& switchboard = Inject();
    FeatureAvailability& device = Inject();
};

}
