#include "core/analytics/AnalyticsController.h"
#include "core/IRemoteConfigsPreload.h"
#include "core/IStateProvider.h"
#include "core/analytics/AnalyticsUtils.h"
#include "core/analytics/IProgressParameters.h"
#include "core/debug/DebugLog.h"
#include "core/device/DeviceInfo.h"
#include "core/events/ProgressEvents.h"
#include "core/events/SettingsEvents.h"
#include "core/events/StateEvents.h"
#include "core/logging/ICrashReportsLogger.h"
#include "core/time/GameTimeProvider.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/asset/Texts.h"
#include "engine/record/Json.h"
#include "messages/AnalyticsState.h"
#include "messages/PlayerState.h"
#include <algorithm>

namespace velmora {

namespace {

constexpr std::size_t AnalyticsPropertyNameMaxLength = 24, AnalyticsPropertyValueMaxLength = 36;

enum class Audience { Everyone, NotTheAds, OnlyTheAds };

/// Most events go to everyone and tell how far the player is.
struct EventRoute {
    std::string_view name;
    Audience audience = Audience::Everyone;
    bool tellsProgress = true;
    bool Reaches(AnalyticsAdapterType service) const {
        return audience == Audience::Everyone || (audience == Audience::OnlyTheAds) == (service == AnalyticsAdapterType::AdMediation);
    }
};
constexpr EventRoute routes[] = {
    {"bundle_screen", Audience::NotTheAds, false},     {"bundle_action", Audience::NotTheAds, false},
    {"bundle_download", Audience::NotTheAds, false},   {"bundle_error", Audience::NotTheAds, false},
    {"MusicVolumeChange", Audience::NotTheAds, false}, {"SoundsVolumeChange", Audience::NotTheAds, false},
    {"ScreenShown", Audience::NotTheAds, false},       {"energy_depleted", Audience::OnlyTheAds, false},
};

EventRoute RouteOf(std::string_view event) {
    auto found = std::ranges::find(routes, event, &EventRoute::name);
    return found == std::end(routes) ? EventRoute{event} : *found;
}

}

AnalyticsController::AnalyticsController() {
    Listen<OnProgressInit, &AnalyticsController::OnProgressReady>();
    Listen<&AnalyticsController::OnAppPause>();
    Listen<&AnalyticsController::OnNetworkChanged>();
}

void AnalyticsController::Init() {
    if (disabledEvents.empty()) LoadDisabledEvents();
    SendEventTo({AnalyticsAdapterType::AdMediation}, "app_open");
    Listen<&AnalyticsController::OnRemoteConfigsLoaded>(remoteConfigs->OnPreloadRemoteConfigsChanged);
    OnRemoteConfigsLoaded(remoteConfigs->IsRemoteBundleConfigLoaded());
    Listen<&AnalyticsController::UpdateLanguage>(texts->OnLanguageChanged);
    UpdateLanguage();
    UpdateLifeTime();
    SetUserProperty("device_ram", SystemMemoryMegabytes());
}

Task<> AnalyticsController::LoadDisabledEvents() {
    std::string list = co_await remoteSettings->GetStringAsync("DisabledAnalyticsEvents");
    if (list.empty()) co_return;
    JsonDocument document(std::move(list));
    std::vector<std::string> names;
    for (Json name : document.Root()) names.emplace_back(name.GetText());
    disabledEvents = std::move(names);
}

bool AnalyticsController::IsDisabledAnalyticsEvent(std::string_view name) const { return Contains(disabledEvents, name); }

void AnalyticsController::SendEvent(std::string_view name, EventParameters parameters) {
    EventRoute route = RouteOf(name);
    Receivers receivers;
    for (IAnalyticsAdapter& adapter : adapters)
        if (route.Reaches(adapter.AdapterType())) receivers.push_back(&adapter);
    if (route.tellsProgress && !receivers.empty()) parameters = BaseParameters(std::move(parameters));
    Dispatch(receivers, name, parameters, &IAnalyticsAdapter::SendEvent);
}

void AnalyticsController::SendEventTo(Services only, std::string_view name, EventParameters parameters) {
    Dispatch(ReceiversOf(only), name, parameters, &IAnalyticsAdapter::SendEvent);
}

void AnalyticsController::SendTypedEventTo(Services only, std::string_view name, EventParameters parameters) {
    Dispatch(ReceiversOf(only), name, parameters, &IAnalyticsAdapter::SendTypedEvent);
}

AnalyticsController::Receivers AnalyticsController::ReceiversOf(Services services) const {
    Receivers receivers;
    for (AnalyticsAdapterType service : services)
        for (IAnalyticsAdapter& adapter : adapters)
            if (adapter.AdapterType() == service) receivers.push_back(&adapter);
    return receivers;
}

void AnalyticsController::Dispatch(const Receivers& receivers, std::string_view name, EventParameters& parameters, Send send) {
    if (receivers.empty() || IsDisabledAnalyticsEvent(name)) return;
    AnalyticsUtils::RemoveInvalid(parameters);
    std::string told;
    for (IAnalyticsAdapter* receiver : receivers) {
        (receiver->*send)(name, parameters);
        told.append(told.empty() ? "" : ", ").append(ToText(receiver->AdapterType()));
    }
    AnalyticsUtils::Log(name, parameters, told);
}

EventParameters AnalyticsController::BaseParameters(EventParameters parameters) {
    if (isProgressReady) {
        for (const auto& [name, value] : progress->ProgressParameters()) parameters[name] = value;
    } else DebugLog("Some analytics base parameters not available, ProgressController is not initialized!");
    for (IGameTimeProvider& seconds : gameTime) {
        parameters["seconds_since_startup"] = seconds.TimeSinceStartup();
        parameters["seconds_since_startup_last_unfocus"] = seconds.TimeSinceStartupUnfocus();
    }
    return parameters;
}

void AnalyticsController::PolicySignedEvent() {
    auto& saved = state->State().analytics.OrNew();
    if (std::exchange(saved.consentSent, true)) return;
    SendEvent("policy_signed");
    StateChangedEvent::Fire();
}

void AnalyticsController::SetUserProperty(std::string_view name, const EventValue& value) {
    if (!AnalyticsUtils::IsPropertyName(name)) return;
    std::string key = AnalyticsUtils::Cut(name, AnalyticsPropertyNameMaxLength), text = value.ToText();
    text = AnalyticsUtils::IsBlank(text) ? "" : AnalyticsUtils::Cut(text, AnalyticsPropertyValueMaxLength);
    if (const EventValue* known = userProperties.Find(key); known && known->ToText() == text) return;
    Log::Info("[AnalyticsController] SetUserProperty {0}: {1}", key, text);
    userProperties[key] = text;
    for (IAnalyticsAdapter& adapter : adapters) adapter.SetUserProperty(key, text);
    SendTypedEventTo({AnalyticsAdapterType::EngineAnalytics, AnalyticsAdapterType::SocialNetwork}, "set_user_property", userProperties);
    SendEventTo({AnalyticsAdapterType::Attribution}, "set_user_property", userProperties);
    SetUserPropertyForCrashReports(key, text);
}

void AnalyticsController::Identify(std::string_view userId) {
    SetUserPropertyForCrashReports("custom_user_id", userId);
    SetUserPropertyForCrashReports("custom_device_id", DeviceId());
    for (IAnalyticsAdapter& adapter : adapters) adapter.SetUserId(userId);
}

void AnalyticsController::SetUserPropertyForCrashReports(std::string_view key, std::string_view value) {
    for (ICrashReportsLogger& logger : crashReports) logger.SetCustomKey(key, value);
}

void AnalyticsController::OnProgressReady() {
    isProgressReady = true;
    SetUserProperty("level", progress->ProgressParameters().Get("level"));
}

void AnalyticsController::OnAppPause(const State_AppPause& event) {
    if (!event.Pause) UpdateLifeTime();
}

void AnalyticsController::OnNetworkChanged(const Network_ConnectionStatusChanged& event) {
    SetUserPropertyForCrashReports("is_network_reachable", Format("{0}", event.NetworkReachable));
    if (event.NetworkReachable && !std::exchange(wasConnected, true))
        SendEvent("first_network_connect", {{"realtime_since_startup", int(Clock::RealNow())}, {"provider_name", "NetworkInfoProvider"}});
}

void AnalyticsController::OnRemoteConfigsLoaded(bool loaded) {
    SetUserPropertyForCrashReports("remote_configs_loaded", Format("{0}", loaded));
}

void AnalyticsController::UpdateLanguage() { SetUserProperty("player_lang", LanguageCode(texts->Language())); }

void AnalyticsController::UpdateLifeTime() {
    if (DateTime installed = ToDateTime(state->State().installDate); installed > DateTime::Min)
        SetUserProperty("life_time", int((time->DateTimeNow() - installed).TotalDays()));
}

}
