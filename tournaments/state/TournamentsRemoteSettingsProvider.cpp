/*
 * Reads the remote setting once and narrows it: a mode stays on only while the setting, the
 * developer's switchboard and the device all agree. Callers share one loading task.
 */
#include "tournaments/state/TournamentsRemoteSettingsProvider.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/device/FeatureAvailability.h"
#include "core/utils/JsonParseHelper.h"

namespace velmora {

void TournamentsRemoteSettingsData::Describe(Fields& f) {
    f(FIELDS(Enabled, TournamentEnabled, GrandPrixEnabled, TicketsEnabled, BoostersEnabled, ClearProgress, TopGradeEnabled,
             DodozTreasuresEnabled, DodozTreasuresPaused, SkyVoyageEnabled));
}

Task<TournamentsRemoteSettingsData> TournamentsRemoteSettingsProvider::GetRemoteSettingsDataAsync() {
    // A load that failed is started anew by the next caller; one that still runs or has succeeded
    // is shared.
    if (!loading || loading->HasFailed()) loading = Load();
    return *loading;
}

Task<TournamentsRemoteSettingsData> TournamentsRemoteSettingsProvider::Load() {
    const std::string text = co_await remoteSettings.GetStringAsync("Tournaments");
    co_await device.Initialize();
    // Fields that the text leaves out keep this false, whereas text that can't be parsed gives the
    // defaults of the struct, where Enabled is true.
    TournamentsRemoteSettingsData said{false, false, false, false, false, false, false, false, false, false};
    data = TryParse(text, said) ? said : TournamentsRemoteSettingsData();
    const auto lower = [&](std::string_view feature, bool& isOn) {
        isOn = isOn && switchboard.IsFeatureAllowed(feature) && device.IsFeatureAvailable(feature);
    };
    for (const TournamentMode* mode : TournamentMode::All()) lower(mode->feature, data.*(mode->isOn));
    lower("DodozTreasures", data.DodozTreasuresEnabled);
    isLoaded = true;
    co_return data;
}

}
