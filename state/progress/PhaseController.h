#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "state/progress/LevelId.h"

namespace velmora {

class HotelLocationInfosFacade;
class IConfigFilterJudge;
class IRemoteSettingsProvider;

/// Which variants of a hotel's levels the player may get, by name.
class IPhaseProvider {
public:
    virtual ~IPhaseProvider() = default;
    virtual std::vector<std::string> GetAvailablePhases(LevelId level) = 0;
};

/// The same for whoever looks for a level: the first phase that has it counts. Without phases it is "default".
class IPhaseController {
public:
    virtual ~IPhaseController() = default;
    virtual std::vector<std::string> GetAvailablePhases(LevelId level) = 0;
};

/// The phases that the level's hotel lists for such a player, in their order.
class PhaseProvider : public IPhaseProvider {
public:
    std::vector<std::string> GetAvailablePhases(LevelId level) override;

private:
    HotelLocationInfosFacade& locations = Inject();
    All<IConfigFilterJudge> filters = Inject();   // one, or none in a test
};

/// Phases are off until the remote setting "SimplifiedAutoDifficulty" turns them on.
class PhaseController : public Object, public IPhaseController {
public:
    static constexpr std::string_view DefaultPhase = "default";

    PhaseController() { InitRemoteSettingsData(); }
    std::vector<std::string> GetAvailablePhases(LevelId level) override;

private:
    struct SimplifiedAutoDifficultyRemoteSettings {
        bool Enabled = false;
        void Describe(Fields& f);
    };
    Task<> InitRemoteSettingsData();

    SimplifiedAutoDifficultyRemoteSettings remoteSettings;
    Lazy<IPhaseProvider> phases = Inject();
    IRemoteSettingsProvider& remoteSettingsProvider = Inject();
};

}
