#pragma once
#include "engine/task/Task.h"
#include "tournaments/state/TournamentMode.h"

namespace velmora {

class FeatureAvailability;
class IConcentratedDevelopment;
class IRemoteSettingsProvider;

/// Which modes run: the remote setting "Tournaments". What one that has come does not name is off.
struct TournamentsRemoteSettingsData {
    bool Enabled = true;   // the game may ask the server
    bool TournamentEnabled = true;
    bool GrandPrixEnabled = true;
    bool TicketsEnabled = true;
    bool BoostersEnabled = true;
    bool ClearProgress = false;
    bool TopGradeEnabled = true;
    bool DodozTreasuresEnabled = false;
    bool DodozTreasuresPaused = false;
    bool SkyVoyageEnabled = true;
    void Describe(Fields& f);
};

/// Which modes run here: what the remote setting "Tournaments" says, without what this device is too weak for and what a developer has
/// switched off.
class TournamentsRemoteSettingsProvider : public Object {
public:
    /// Read once; all who wait get one answer.
    Task<TournamentsRemoteSettingsData> GetRemoteSettingsDataAsync();
    const TournamentsRemoteSettingsData& Data() const { return data; }   // before they have come, as if they said nothing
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
