#pragma once
#include "core/StateController.h"
#include "core/analytics/IAnalyticsAdapter.h"
#include "engine/object/Inject.h"
#include "engine/task/Task.h"

namespace velmora {

class ICrashReportsLogger;
class IGameTimeProvider;
class IProgressParameters;
class IRemoteConfigsPreload;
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

    /// `analytics.SendEvent("reward", {{"source", "lobby"}, {"reward_id", id}});` The table in AnalyticsEvents.cpp says
    /// who hears of it, and what is added.
    void SendEvent(std::string_view name, EventParameters parameters = {});
    /// For a name that is data: to everyone, and how far the player is, is added.
    void SendCustomEvent(std::string_view name, EventParameters parameters = {});
    /// Only to these services, and as it is. A typed event keeps its numbers, where the service knows them.
    using Services = std::initializer_list<AnalyticsAdapterType>;
    void SendEventTo(Services only, std::string_view name, EventParameters parameters = {});
    void SendTypedEventTo(Services only, std::string_view name, EventParameters parameters = {});
    /// What most events tell besides: how far the player is, and since when the game runs.
    EventParameters BaseParameters(EventParameters parameters = {});
    bool IsDisabledAnalyticsEvent(std::string_view name) const;

    /// The player has agreed to the rules: told once for each saved game.
    void PolicySignedEvent();

    /// Said again, it is not sent again. A name begins with a letter and has up to 24, a value up to 36.
    void SetUserProperty(std::string_view name, const EventValue& value);
    /// The services know the player by this.
    void Identify(std::string_view userId);
    /// Something that only a report of an error shall tell.
    void SetUserPropertyForCrashReports(std::string_view key, std::string_view value);

private:
    Task<> LoadDisabledEvents();
    using Receivers = std::vector<IAnalyticsAdapter*>;
    using Send = void (IAnalyticsAdapter::*)(std::string_view name, const EventParameters& parameters);
    Receivers Everyone() const;
    Receivers ReceiversOf(Services services) const;
    void Dispatch(const Receivers& receivers, std::string_view name, EventParameters& parameters, Send send);
    void OnProgressReady();
    void OnAppPause(const State_AppPause& event);
    void OnNetworkChanged(const Network_ConnectionStatusChanged& event);
    void OnRemoteConfigsLoaded(bool loaded);
    void UpdateLanguage();
    void UpdateLifeTime();

    All<IAnalyticsAdapter> adapters = Inject();
    All<ICrashReportsLogger> crashReports = Inject();
    All<IGameTimeProvider> gameTime = Inject();   // one, or none in a test
    Lazy<IRemoteConfigsPreload> remoteConfigs = Inject();
    Lazy<IStateProvider> state = Inject();
    Lazy<IProgressParameters> progress = Inject();
    Lazy<IRemoteSettingsProvider> remoteSettings = Inject();
    Lazy<TimeController> time = Inject();
    Lazy<Texts> texts = Inject();
    std::vector<std::string> disabledEvents;
    EventParameters userProperties;
    bool isProgressReady = false;
};

}
