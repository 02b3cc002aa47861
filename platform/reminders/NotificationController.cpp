/*
 * Decides when the player's reminders are worked out anew, and keeps his answers about them in the
 * saved state. Changes of language, of a feature's data or of the main menu set a time in sendAt,
 * and Update sends once it has come and the game is in front. Losing the focus sends at once. Each
 * sending asks the scheduler for a full list and replaces what the platform held. The rest guards
 * the switch, decides when to ask for permission and reports to analytics.
 */
#include "platform/reminders/NotificationController.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/LevelEvents.h"
#include "core/events/SettingsEvents.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include "engine/time/Clock.h"
#include "messages/NotificationsState.h"
#include "messages/PlayerState.h"
#include "platform/reminders/NotificationScheduler.h"
#include "platform/reminders/PushNotificationsDataSet.h"
#include "state/GameState.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>
#include <limits>

namespace velmora {

static const Installer notificationControllerInstaller("NotificationController", [](Container& c) {
    c.Single<NotificationController>().As<IStateControllerInterface>();
});

// A time the clock doesn't reach: Update then rests until something sets sendAt again.
static constexpr double never = std::numeric_limits<double>::max();

NotificationController::NotificationController() {
    Listen<&NotificationController::ScheduleUpdateNotifications>(scheduler.OnExternalSchedulersDataChanged);
    Listen<&NotificationController::ScheduleUpdateNotifications>(texts.OnLanguageChanged);
    Listen<Game_MainMenuControllerEnabled, &NotificationController::ScheduleUpdateNotifications>();
    Listen<&NotificationController::OnAppFocus>();
    Listen<&NotificationController::OnNotificationReceive>(platform.NotificationReceiveEvent);
    Listen<&NotificationController::OnNotificationClick>(platform.NotificationClickEvent);
}

state::notifications::NotificationsState& NotificationController::Saved() const { return state.State().notifications.OrNew(); }

void NotificationController::PostLoad() {
    // Zero is already past, so the next Update with the game in front sends without the delay.
    sendAt = 0;
    // The exchange stores the new version and compares the old one: a saved 0 is below 1 and asks
    // again, a saved 1 doesn't. The flag itself is not saved.
    isAskedAnew = std::exchange(Saved().version, Version) < Version;
}

// What he is reminded of

void NotificationController::ScheduleUpdateNotifications() { sendAt = Clock::RealNow() + NotificationUpdateDelay; }

/// What changes by itself while he is away doesn't call him a second time.
void NotificationController::Update() {
    // Has to come before the sending below. That one resets the platform's list and fills it with
    // future reminders, so one that has just come due would be lost.
    platform.Deliver();
    if (GameState::IsAppFocusActive && Clock::RealNow() >= sendAt) SendNotifications();
}

/// Whoever leaves is reminded of what is true then: he may have played all night, or set his clock.
void NotificationController::OnAppFocus(const State_AppFocus& event) {
    if (!event.Focus) SendNotifications();
}

static void LogNotification(std::string_view what, const ScheduledNotificationData& it) {
    Log::Info("[{0} Pushes] LocalTime={1}; Id={2}; Title={3}; Text={4};", what, it.time.ToLocal(), it.id, it.title, it.text);
}

void NotificationController::SendNotifications() {
    // Leaves before sendAt is touched, so Update tries again each time until the optional content
    // is ready.
    if (!PushEnabled() || !dependencies.AreReady()) return;
    sendAt = never;
    const std::vector<ScheduledNotificationData> all = scheduler.ScheduleNotifications();
    // The platform adds to what it has; without the reset every update would send the same
    // reminders once more.
    platform.ResetNotifications();
    for (const ScheduledNotificationData& each : all) {
        if (EnableScheduleLogs()) LogNotification("Scheduled", each);
        SendNotification(each);
    }
}

void NotificationController::SendNotification(const ScheduledNotificationData& notification) {
    if (EnableSendLogs()) LogNotification("Sended", notification);
    platform.SendNotification(notification);
}

void NotificationController::SendDebugNotifications(const std::vector<std::string>& ids) {
    // Added to what already waits, without a reset and without a look at his switch.
    for (const ScheduledNotificationData& each : scheduler.ScheduleDebugNotifications(ids)) SendNotification(each);
}

void NotificationController::OnNotificationReceive(const std::string& id) { analytics.SendEvent("push_recieved", {{"id", id}}); }
void NotificationController::OnNotificationClick(const std::string& id) {
    if (!id.empty()) analytics.SendEvent("push_appluanched", {{"id", id}});
}

// Whether he wants that

bool NotificationController::IsSupported() const { return platform.IsSupported(); }
bool NotificationController::PushEnabled() const { return Saved().enablePush; }
bool NotificationController::IsDeviceNotificationsEnabled() const { return platform.CheckNotificationsEnabled(); }

void NotificationController::SetPushEnabled(bool enabled) {
    // Comes before the early return, because his own switch may already be on while the device
    // still refuses. It also precedes Notification_Switch, whose listeners ask the device's answer
    // through IsOn.
    if (enabled && !IsDeviceNotificationsEnabled()) SetDeviceNotificationsEnabled(true);
    if (std::exchange(Saved().enablePush, enabled) == enabled) return;
    sendAt = 0;
    // Clears what was already handed over; later sendings stop at the check of PushEnabled.
    if (!enabled) platform.ResetNotifications();
    StateChangedEvent::Fire();
    EventManager::Fire(Notification_Switch{enabled});
    if (!enabled) analytics.SendEvent("push_disabled");
}

void NotificationController::SetDeviceNotificationsEnabled(bool enabled) {
    // Either answer ends the asking anew. A refusal does no more than that: it takes no permission
    // back.
    isAskedAnew = false;
    if (!enabled) return;
    platform.PermissionsRequest();
    sendAt = 0;
    // The state is reported as changed the first time only, though the platform is asked on each
    // call.
    if (!std::exchange(Saved().pushRequested, true)) StateChangedEvent::Fire();
}

LevelId NotificationController::NextLevel() const {
    LevelId level = progress.CurrentProgress().LastLocationLevelId();
    ++level.level;
    return level;
}

bool NotificationController::IsPermissionRequired() const {
    if (!IsSupported() || IsDeviceNotificationsEnabled()) return false;
    // Players of an older version are asked whatever their level, but not where the device can't
    // remind or already may.
    if (isAskedAnew) return true;
    const auto& saved = Saved();
    const LevelId next = NextLevel(), asked(saved.regionRequested, saved.hotelRequested, saved.levelRequested);
    // A trigger counts when it lies after the level last asked at and not beyond the next one.
    // Asked at 5 with 15 next, triggers at 10 and 15 ask, those at 5 and 16 don't. A trigger he
    // has jumped over still counts.
    return std::ranges::any_of(config.DataSet().PermissionsTriggersList, [&](const PushPermissionsTriggerData& trigger) {
        return trigger.LevelId() > asked && trigger.LevelId() <= next;
    });
}

void NotificationController::SetLevelPermissionRequested() {
    // From here asked equals next, so the range in IsPermissionRequired is empty until he gets
    // further.
    const LevelId next = NextLevel();
    auto& saved = Saved();
    saved.regionRequested = next.region;
    saved.hotelRequested = next.location;
    saved.levelRequested = next.level;
    StateChangedEvent::Fire();
}

// For testers

bool NotificationController::EnableScheduleLogs() const { return Saved().enableScheduleLogs; }
bool NotificationController::EnableSendLogs() const { return Saved().enableSendLogs; }

void NotificationController::SetEnableScheduleLogs(bool on) {
    // Setting the value it already has reports no change of the state.
    if (std::exchange(Saved().enableScheduleLogs, on) != on) StateChangedEvent::Fire();
}
void NotificationController::SetEnableSendLogs(bool on) {
    if (std::exchange(Saved().enableSendLogs, on) != on) StateChangedEvent::Fire();
}

}
