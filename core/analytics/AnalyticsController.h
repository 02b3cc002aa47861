#pragma once
#include "core/analytics/IAnalyticsAdapter.h"
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "state/StateController.h"

namespace velmora {

class ICrashReportsLogger;
class IGameTimeProvider;
class IProgressControllerFacade;
class IRemoteSettingsProvider;
class IStateProvider;
class Texts;
class TimeController;
struct Network_ConnectionStatusChanged;
struct State_AppPause;

/// Tells the outside services what happens in the game, and what is known of the player.
class AnalyticsController : public StateControllerBase {
public:
    AnalyticsController();
    void Init() override;

    /// `analytics.SendEvent("reward", {{"source", "lobby"}, {"reward_id", id}});` How far the player is, is added.
    void SendEvent(std::string_view name, EventParameters parameters = {});
    /// The player has agreed to the rules: told once for each saved game.
    void PolicySignedEvent();

    /// Said again, it is not sent again. A name begins with a letter and has up to 24, a value up to 36.
    void SetUserProperty(std::string_view name, const EventValue& value);
    /// Something that only a report of an error shall tell.
    void SetUserPropertyForCrashReports(std::string_view key, std::string_view value);

private:
    Task<> LoadDisabledEvents();
    void AddProgress(EventParameters& parameters);
    void OnProgressReady();
    void OnAppPause(const State_AppPause& event);
    void OnNetworkChanged(const Network_ConnectionStatusChanged& event);
    void UpdateLanguage();
    void UpdateLifeTime();

    All<IAnalyticsAdapter> adapters = Inject();
    All<ICrashReportsLogger> crashReports = Inject();
    All<IGameTimeProvider> gameTime = Inject();   // one, or none in a test
    Lazy<IStateProvider> state = Inject();
    Lazy<IProgressControllerFacade> progress = Inject();
    Lazy<IRemoteSettingsProvider> remoteSettings = Inject();
    Lazy<TimeController> time = Inject();
    Lazy<Texts> texts = Inject();
    std::vector<std::string> disabledEvents;
    OrderedMap<std::string, std::string> userProperties;
    bool isProgressReady = false, wasConnected = false;
};

}
