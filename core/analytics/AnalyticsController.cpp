/*
 * Sends game events and user properties to the analytics adapters. SendEvent looks up the event's
 * row, which decides the added parameters and who hears it; the sending routes end in Dispatch,
 * which drops disabled events, removes invalid parameters and logs once. SetUserProperty remembers
 * what was set, skips what has not changed and passes on the rest. Progress parameters are left
 * out until OnProgressInit has been heard.
 */
#include "core/analytics/AnalyticsController.h"
#include "core/IRemoteConfigsPreload.h"
#include "core/IStateProvider.h"
#include "core/analytics/AnalyticsEvents.h"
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

using enum AnalyticsAdapterType;

static constexpr std::size_t AnalyticsPropertyNameMaxLength = 24, AnalyticsPropertyValueMaxLength = 36;

AnalyticsController::AnalyticsController() {
    // Heard from construction on, so progress that is ready before Init runs is not missed.
    Listen<OnProgressInit, &AnalyticsController::OnProgressReady>();
    Listen<&AnalyticsController::OnAppPause>();
    Listen<&AnalyticsController::OnNetworkChanged>();
}

void AnalyticsController::Init() {
    // Not awaited: app_open goes out without waiting for the list, and a list already held is not
    // asked for again.
    if (disabledEvents.empty()) LoadDisabledEvents();
    SendEvent("app_open");
    Listen<&AnalyticsController::OnRemoteConfigsLoaded>(remoteConfigs->OnPreloadRemoteConfigsChanged);
    // Reports the present value, since the subscription above covers only what comes later.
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
    // Gathered apart and moved in at the end, so that a list that fails to parse leaves the old
    // one as it was.
    std::vector<std::string> names;
    for (Json name : document.Root()) names.emplace_back(name.GetText());
    disabledEvents = std::move(names);
}

bool AnalyticsController::IsDisabledAnalyticsEvent(std::string_view name) const { return Contains(disabledEvents, name); }

void AnalyticsController::SendEvent(std::string_view name, EventParameters parameters) {
    const AnalyticsEvent* event = FindAnalyticsEvent(name);
    if (!event) {
        Log::Warning("The event {0} has no row in AnalyticsEvents.cpp", name);
        // An event without a row still goes to everyone, with the base parameters, unless it is
        // disabled.
        return SendCustomEvent(name, std::move(parameters));
    }
    for (const auto& [field, value] : parameters)
        if (!AnalyticsUtils::IsBlank(field) && !event->Names(field))
            Log::Warning("The event {0} tells \"{1}\", which its row in AnalyticsEvents.cpp does not name", name, field);

    // Dispatch would drop a disabled event anyway, so no parameters are gathered for it. What is
    // added here replaces a caller's parameter of the same name.
    if (event->added != AddedFields::None && !IsDisabledAnalyticsEvent(name)) parameters = BaseParameters(std::move(parameters));
    if (event->added == AddedFields::ProgressAndPurse && isProgressReady)
        for (const auto& [field, value] : progress->PurseParameters()) parameters[field] = value;
    switch (event->hearers) {
        case Hearers::Everyone: Dispatch(Everyone(), name, parameters, &IAnalyticsAdapter::SendEvent); break;
        case Hearers::OnlyTheAds: SendEventTo({AdMediation}, name, parameters); break;
        case Hearers::TheTrackerAndFriends:
            SendTypedEventTo({SocialNetwork}, name, parameters);
            // The prefix's case tells whether there are parameters, counted after the additions
            // above: "custom_x" without them, "Custom_x" with.
            SendEventTo({Pelk}, Format("{0}_{1}", parameters.IsEmpty() ? "custom" : "Custom", name), parameters);
            break;
        case Hearers::OnlyTheRecords: SendTypedEventTo({RemoteAnalytics, Pelk}, name, parameters); break;
        // The engine gets the typed form, then the fallthrough serves the others as in the case
        // below.
        case Hearers::AllButTheAds: SendTypedEventTo({EngineAnalytics}, name, parameters); [[fallthrough]];
        case Hearers::AllButTheAdsAndTheEngine:
            SendEventTo({RemoteAnalytics, Pelk, Attribution}, name, parameters);
            SendTypedEventTo({SocialNetwork}, name, parameters);
    }
    // A further event under its own name, and it is this name that Dispatch looks up among the
    // disabled ones.
    if (!event->nameForTheAds.empty()) SendEventTo({AdMediation}, event->nameForTheAds, std::move(parameters));
}

void AnalyticsController::SendCustomEvent(std::string_view name, EventParameters parameters) {
    parameters = BaseParameters(std::move(parameters));
    Dispatch(Everyone(), name, parameters, &IAnalyticsAdapter::SendEvent);
}

// Takes the parameters by value, so what Dispatch removes for these services stays in the caller's
// set for the next ones.
void AnalyticsController::SendEventTo(Services only, std::string_view name, EventParameters parameters) {
    Dispatch(ReceiversOf(only), name, parameters, &IAnalyticsAdapter::SendEvent);
}

void AnalyticsController::SendTypedEventTo(Services only, std::string_view name, EventParameters parameters) {
    Dispatch(ReceiversOf(only), name, parameters, &IAnalyticsAdapter::SendTypedEvent);
}

AnalyticsController::Receivers AnalyticsController::Everyone() const {
    Receivers receivers;
    for (IAnalyticsAdapter& adapter : adapters) receivers.push_back(&adapter);
    return receivers;
}

// The order follows the services asked for; a service without an adapter adds nothing, and one
// with several adds them all.
AnalyticsController::Receivers AnalyticsController::ReceiversOf(Services services) const {
    Receivers receivers;
    for (AnalyticsAdapterType service : services)
        for (IAnalyticsAdapter& adapter : adapters)
            if (adapter.AdapterType() == service) receivers.push_back(&adapter);
    return receivers;
}

// Changes the parameters it is given: the invalid ones are gone afterwards. With no receivers or a
// disabled name, nothing is removed, sent or logged.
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

// Before progress is ready only the times are added. Both kinds overwrite equal names that the
// caller gave.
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
    // Marked before sending, so the event is sent once per saved state and later calls end here.
    if (std::exchange(saved.consentSent, true)) return;
    SendEvent("policy_signed");
    StateChangedEvent::Fire();
}

void AnalyticsController::SetUserProperty(std::string_view name, const EventValue& value) {
    if (!AnalyticsUtils::IsPropertyName(name)) return;
    // Cutting comes before the comparison, so two values that differ only beyond the limit of 36
    // count as the same.
    std::string key = AnalyticsUtils::Cut(name, AnalyticsPropertyNameMaxLength), text = value.ToText();
    text = AnalyticsUtils::IsBlank(text) ? "" : AnalyticsUtils::Cut(text, AnalyticsPropertyValueMaxLength);
    // A blank value set for the first time still goes out, since an unknown key has nothing to
    // match.
    if (const EventValue* known = userProperties.Find(key); known && known->ToText() == text) return;
    Log::Info("[AnalyticsController] SetUserProperty {0}: {1}", key, text);
    // Stored before sending, because the events below carry the whole set and not just this
    // change.
    userProperties[key] = text;
    for (IAnalyticsAdapter& adapter : adapters) adapter.SetUserProperty(key, text);
    SendTypedEventTo({EngineAnalytics, SocialNetwork}, "set_user_property", userProperties);
    SendEventTo({Attribution}, "set_user_property", userProperties);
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
    // Left until now because the level is known only through progress.
    SetUserProperty("level", progress->ProgressParameters().Get("level"));
}

void AnalyticsController::OnAppPause(const State_AppPause& event) {
    // On return only: days may have passed while the game was paused.
    if (!event.Pause) UpdateLifeTime();
}

void AnalyticsController::OnNetworkChanged(const Network_ConnectionStatusChanged& event) {
    SetUserPropertyForCrashReports("is_network_reachable", Format("{0}", event.NetworkReachable));
}

void AnalyticsController::OnRemoteConfigsLoaded(bool loaded) {
    SetUserPropertyForCrashReports("remote_configs_loaded", Format("{0}", loaded));
}

void AnalyticsController::UpdateLanguage() { SetUserProperty("player_lang", LanguageCode(texts->Language())); }

void AnalyticsController::UpdateLifeTime() {
    // Whole days, cut off: installed 1.75 days ago gives 1. A date no later than DateTime::Min
    // sets nothing.
    if (DateTime installed = ToDateTime(state->State().installDate); installed > DateTime::Min)
        SetUserProperty("life_time", int((time->DateTimeNow() - installed).TotalDays()));
}

}
