/*
 * Reports how players meet an update: the window shown, the button pressed, an error, and a start
 * with a newer build. All go through Send, which waits for the version data first. The last report
 * rests on startUpdateVersion in the save: a click on Update writes the running version there, and
 * CheckAndSendUpdatedEvent compares it after a later load.
 */
#include "platform/update/ForceUpdateAnalytics.h"
#include "core/BuildConfigsSettings.h"
#include "core/IStateProvider.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/SettingsEvents.h"
#include "core/events/StateEvents.h"
#include "messages/CompensationState.h"
#include "messages/PlayerState.h"
#include "platform/update/ForceUpdateInfoProvider.h"

namespace velmora {

using Mode = ForceUpdateWindowController::Mode;

ForceUpdateAnalytics::ForceUpdateAnalytics() {
    Listen<&ForceUpdateAnalytics::OnWindowShown>();
    Listen<&ForceUpdateAnalytics::OnWindowButtonClick>();
    Listen<&ForceUpdateAnalytics::OnForceUpdateError>();
    Listen<State_Loaded, &ForceUpdateAnalytics::OnStateLoaded>();
}

/// With which version the player went to the store.
std::string& ForceUpdateAnalytics::StartUpdateVersion() { return state.State().compensation.OrNew().startUpdateVersion; }

Task<> ForceUpdateAnalytics::Send(std::string name, bool isHard, EventParameters more) {
    // The version sent is the newest one the provider knows of, not the one installed.
    EventParameters parameters{{"version", (co_await info.GetActualVersion()).ToText()}, {"type", isHard ? "hard" : "soft"}};
    for (const auto& [key, value] : more) parameters[key] = value;
    analytics.SendCustomEvent(name, parameters);
}

void ForceUpdateAnalytics::OnWindowShown(const Window_Show& event) {
    if (auto* window = dynamic_cast<ForceUpdateWindowController*>(&*event.Window))
        Send("update_screen", window->CurrentMode() == Mode::Hard);
}

void ForceUpdateAnalytics::OnWindowButtonClick(const ForceUpdateEvents_ButtonClickEvent& event) {
    const bool isUpdate = event.Action == ForceUpdateWindowController_ClickAction::Update;
    if (isUpdate) {
        // Saved when the player leaves for the store, as it is a later start of the game that
        // reads it.
        StartUpdateVersion() = build.applicationVersion;
        StateChangedEvent::Fire();
    }
    Send("update_action", event.WindowController->CurrentMode() == Mode::Hard, {{"action", isUpdate ? "update" : "skip"}});
}

void ForceUpdateAnalytics::OnForceUpdateError(const ForceUpdateEvents_Error& event) { SendError(event.Message); }

Task<> ForceUpdateAnalytics::SendError(std::string message) {
    co_await Send("update_error", co_await info.GetIsHardUpdateRequiredAsync(), {{"error", message}});
}

Task<> ForceUpdateAnalytics::CheckAndSendUpdatedEvent() {
    const std::string before = StartUpdateVersion();
    const std::optional<AppVersion> last = AppVersion::Parse(before), current = AppVersion::Parse(build.applicationVersion);
    // Without a higher version the mark stays, so an update fetched days later still counts.
    if (!last || !current || *current <= *last) co_return;
    // Cleared before the first wait, so a second load in the meantime finds nothing to report. The
    // copy in before is what gets sent.
    StartUpdateVersion().clear();
    StateChangedEvent::Fire();
    // Hard also when 1.2.0 was left behind and 1.3.0 is the minimum, whatever the date.
    const bool isHard = co_await info.GetIsHardUpdateTime() || *last < co_await info.GetMinVersion();
    co_await Send("update_success", isHard, {{"previous_app_version", before}});
}

}
