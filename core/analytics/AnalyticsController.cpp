#include "core/analytics/AnalyticsController.h"
#include "core/analytics/ProgressBranchAnalyticsUtility.h"
#include "core/device/DeviceInfo.h"
#include "core/events/ProgressEvents.h"
#include "core/events/SettingsEvents.h"
#include "core/events/StateEvents.h"
#include "core/logging/ICrashReportsLogger.h"
#include "core/time/GameTimeProvider.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/Log.h"
#include "engine/asset/Texts.h"
#include "engine/record/Json.h"
#include "messages/AnalyticsState.h"
#include "messages/PlayerState.h"
#include "meta/progression/IProgressControllerFacade.h"
#include "state/IStateProvider.h"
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

/// The services keep some beginnings for themselves.
bool IsPropertyName(std::string_view name) {
    return !name.empty() && std::isalpha(static_cast<unsigned char>(name[0])) && !name.starts_with("google_") && !name.starts_with("ga_");
}

}

AnalyticsController::AnalyticsController() {
    Listen<OnProgressInit, &AnalyticsController::OnProgressReady>();
    Listen<&AnalyticsController::OnAppPause>();
    Listen<&AnalyticsController::OnNetworkChanged>();
}

void AnalyticsController::Init() {
    if (disabledEvents.empty()) LoadDisabledEvents();
    Listen<&AnalyticsController::UpdateLanguage>(texts->OnLanguageChanged);
    UpdateLanguage();
    UpdateLifeTime();
    SetUserProperty("device_ram", SystemMemoryMegabytes());
}

Task<> AnalyticsController::LoadDisabledEvents() {
    std::string list = co_await remoteSettings->GetStringAsync("DisabledAnalyticsEvents");
    if (list.empty()) co_return;
    JsonDocument document(std::move(list));
    for (Json name : document.Root()) disabledEvents.emplace_back(name.GetText());
}

void AnalyticsController::SendEvent(std::string_view name, EventParameters parameters) {
    if (adapters.Count() == 0 || std::ranges::find(disabledEvents, name) != disabledEvents.end()) return;
    EventRoute route = RouteOf(name);
    if (route.tellsProgress) AddProgress(parameters);
    if (parameters.Remove("")) Log::Error("Analytics parameters pair is not valid: {0} has one without a name", name);
    for (IAnalyticsAdapter& adapter : adapters)
        if (route.Reaches(adapter.AdapterType())) adapter.SendEvent(name, parameters);
}

void AnalyticsController::AddProgress(EventParameters& parameters) {
    if (isProgressReady) {
        IProgressStrategy& current = progress->CurrentProgress();
        LevelId level = current.CurrentLevelId();
        parameters["branch"] = GetProgressBranchIndex(current.Id());
        parameters["level"] = ComposeLevelParameter(level, current.Id());
        parameters["level_type"] = current.IsCycledLevel(level) ? "cyclic" : "main";
    }
    for (IGameTimeProvider& seconds : gameTime) {
        parameters["seconds_since_startup"] = seconds.TimeSinceStartup();
        parameters["seconds_since_startup_last_unfocus"] = seconds.TimeSinceStartupUnfocus();
    }
}

void AnalyticsController::PolicySignedEvent() {
    auto& saved = state->State().analytics.OrNew();
    if (std::exchange(saved.consentSent, true)) return;
    SendEvent("policy_signed");
    StateChangedEvent::Fire();
}

void AnalyticsController::SetUserProperty(std::string_view name, const EventValue& value) {
    if (!IsPropertyName(name)) return Log::Error("Invalid analytics property name: {0}", name);
    std::string key(name.substr(0, AnalyticsPropertyNameMaxLength)), text = value.ToText().substr(0, AnalyticsPropertyValueMaxLength);
    if (const std::string* known = userProperties.Find(key); known && *known == text) return;
    userProperties[key] = text;
    for (IAnalyticsAdapter& adapter : adapters) adapter.SetUserProperty(key, text);
    SetUserPropertyForCrashReports(key, text);
}

void AnalyticsController::SetUserPropertyForCrashReports(std::string_view key, std::string_view value) {
    for (ICrashReportsLogger& logger : crashReports) logger.SetCustomKey(key, value);
}

void AnalyticsController::OnProgressReady() {
    isProgressReady = true;
    IProgressStrategy& current = progress->CurrentProgress();
    SetUserProperty("level", ComposeLevelParameter(current.CurrentLevelId(), current.Id()));
}

void AnalyticsController::OnAppPause(const State_AppPause& event) {
    if (!event.Pause) UpdateLifeTime();
}

void AnalyticsController::OnNetworkChanged(const Network_ConnectionStatusChanged& event) {
    SetUserPropertyForCrashReports("is_network_reachable", Format("{0}", event.NetworkReachable));
    if (event.NetworkReachable && !std::exchange(wasConnected, true))
        SendEvent("first_network_connect", {{"realtime_since_startup", int(Clock::RealNow())}, {"provider_name", "NetworkInfoProvider"}});
}

void AnalyticsController::UpdateLanguage() { SetUserProperty("player_lang", texts->Language()); }

void AnalyticsController::UpdateLifeTime() {
    if (DateTime installed = ToDateTime(state->State().installDate); installed > DateTime::Min)
        SetUserProperty("life_time", int((time->DateTimeNow() - installed).TotalDays()));
}

}
