/*
 * Tells which phases of a hotel's levels the player may get. PhaseController answers "default"
 * until the remote setting has arrived and is enabled, then passes the question on to
 * PhaseProvider, which picks from the phases in the hotel's balance.
 */
#include "state/progress/PhaseController.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/Installer.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/object/Container.h"
#include "state/progress/HotelLocationInfosFacade.h"

namespace velmora {

static const Installer phaseInstaller("PhaseInstaller", [](Container& c) {
    c.Single<PhaseProvider>().As<IPhaseProvider>();
    c.Single<PhaseController>().As<IPhaseController>();
});

std::vector<std::string> PhaseProvider::GetAvailablePhases(LevelId level) {
    // Every filter has to agree. Without filters each phase passes, and a hotel that isn't found
    // gives an empty list.
    auto isMeant = [this](const PhaseData& phase) {
        for (IConfigFilterJudge& filter : filters)
            if (!filter.Check(phase.Filter)) return false;
        return true;
    };
    std::vector<std::string> names;
    if (LocationInfoRef hotel = locations.LocationInfosProvider().GetLocationInfo(level))
        for (const PhaseData& phase : hotel->Balance().Phases)
            if (isMeant(phase)) names.push_back(phase.Name);
    return names;
}

void PhaseController::SimplifiedAutoDifficultyRemoteSettings::Describe(Fields& f) { f(FIELDS(Enabled)); }

// The constructor starts this and doesn't wait for it, so questions asked before the answer comes
// still find Enabled false.
Task<> PhaseController::InitRemoteSettingsData() {
    const std::string settings = co_await remoteSettingsProvider.GetStringAsync("SimplifiedAutoDifficulty");
    TryParse(settings, remoteSettings);
    Log::Info("[PhaseController] RemoteSettings: Enabled={0}; settings={1};", remoteSettings.Enabled ? "True" : "False", settings);
}

std::vector<std::string> PhaseController::GetAvailablePhases(LevelId level) {
    if (!remoteSettings.Enabled) return {std::string(DefaultPhase)};
    return phases->GetAvailablePhases(level);
}

}
