/*
 * Holds reminders until they are due and then hands them to the desktop as notices. They wait in a
 * list in memory, with ids and times copied to the preferences for the next start. No timer runs
 * here, so Deliver has to be called again and again: it saves what changed, takes out what is due
 * and shows what is still welcome.
 */
#include "core/Installer.h"
#include "core/notifications/ExternalNotifications.h"
#include "core/notifications/INotificationsPlatform.h"
#include "engine/DesktopNotices.h"
#include "engine/file/Preferences.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "state/GameState.h"
#include <algorithm>

namespace velmora {

namespace {

constexpr std::string_view allowed = "NotificationsAllowed", waiting = "PendingNotifications";
const TimeSpan lateness = TimeSpan::FromMinutes(30);   // older news disturb nobody

/// What the next start has to know of a reminder.
struct PendingNotification {
    std::string id;
    DateTime time;
    void Describe(Fields& f) { f(FIELDS(id, time)); }
};
struct PendingNotifications {
    std::vector<PendingNotification> all;
    void Describe(Fields& f) { f(FIELDS(all)); }
};

/// A desktop shows notices but keeps none for later: the game does, and shows them as long as it runs.
/// It asks nobody for permission either, so the player's answer is kept here.
class DesktopNotifications : public Object, public INotificationsPlatform {
public:
    DesktopNotifications() {
        Listen<&DesktopNotifications::OnOpened>(desktop.OnOpened);
        PendingNotifications left;
        if (const std::string text = preferences.GetText(waiting); !text.empty()) Log::Guarded([&] { FromJson(text, left); });
        // Title and text were not stored, so a reminder from an earlier run comes back without
        // them. Deliver still reports it as received, but shows no notice without a title.
        for (const PendingNotification& each : left.all) pending.push_back({.id = each.id, .time = each.time});
    }

    bool IsSupported() const override { return desktop.ArePossible(); }
    bool CheckNotificationsEnabled() const override { return IsSupported() && preferences.GetInt(allowed); }
    void PermissionsRequest() override {
        preferences.SetInt(allowed, 1);
        preferences.Save();
    }

    void ResetNotifications() override {
        pending.clear();
        Keep();
    }
    void SendNotification(const ScheduledNotificationData& notification) override {
        if (!CheckNotificationsEnabled()) return;
        pending.push_back(notification);
        Keep();
    }
    void Deliver() override {
        // Keep sets the text and raises this flag: a reset and five reminders make six calls of
        // Keep, but one Save here.
        if (std::exchange(hasChanged, false)) preferences.Save();   // all of them at once
        const DateTime now = Clock::UtcNow();
        // What is still to come moves to the front in its old order, and the returned range is the
        // tail. A time of exactly now counts as due.
        const auto late = std::ranges::stable_partition(pending, [&](const auto& each) { return each.time > now; });
        if (late.empty()) return;
        // Copied because erasing invalidates the range. The list is in order before the events go
        // out, so a listener may send or reset reminders without disturbing the loop.
        const std::vector<ScheduledNotificationData> due(late.begin(), late.end());
        pending.erase(late.begin(), late.end());
        Keep();
        for (const ScheduledNotificationData& each : due) {
            // Due at 12:00, it is shown at 12:29 but not at 12:30. In quiet time GetNotSilentTime
            // moves the present moment, so the two differ. The event below goes out either way.
            const bool isWelcome = !GameState::IsAppFocusActive && now - each.time < lateness && GetNotSilentTime(now) == now;
            if (isWelcome && !each.title.empty()) desktop.Show(each.title, each.text, each.id);
            NotificationReceiveEvent(each.id);
        }
    }

private:
    void OnOpened(const std::string& id) { NotificationClickEvent(id); }
    void Keep() {
        PendingNotifications left;
        for (const ScheduledNotificationData& each : pending) left.all.push_back({each.id, each.time});
        if (left.all.empty()) preferences.Delete(waiting);
        else preferences.SetText(waiting, ToJson(left));
        hasChanged = true;
    }

    DesktopNotices& desktop = Inject();
    Preferences& preferences = Inject();
    std::vector<ScheduledNotificationData> pending;
    bool hasChanged = false;   // since they were last written
};

const Installer notificationsPlatformFactoryInstaller("NotificationsPlatformFactory",
                                                      [](Container& c) { c.Single<DesktopNotifications>().As<INotificationsPlatform>(); });
}

}
