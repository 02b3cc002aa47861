/*
 * Shows a tester which reminders the scheduler would choose now, and lets him send some by hand.
 * Listing only calculates; sending goes through NotificationController. The ids he switches on
 * gather in one set, which the send button reads when it is pressed.
 */
#include "core/debug/DebugPage.h"
#include "engine/time/Clock.h"
#include "platform/reminders/NotificationController.h"
#include "platform/reminders/NotificationScheduler.h"
#include "platform/reminders/PushNotificationsDataSet.h"
#include "state/configs/ApplicationConfig.h"
#include <set>

namespace velmora {

namespace {

/// What an absent player would be told now. Each can be sent at once: it shows when the game is not in front.
class PushNotificationsPanel : public DebugPage {
    void List(DebugRows& rows) override {
        if (!notifications.IsSupported()) rows.Text("This desktop shows no notices");
        else if (!notifications.IsDeviceNotificationsEnabled())
            rows.Text("The player has not allowed them").Button("Allow", [this] { notifications.SetDeviceNotificationsEnabled(true); });
        // His own switch is not asked here, so the list may be full although nothing would be
        // sent. Titles can differ from one listing to the next, since the words are drawn anew.
        const std::vector<ScheduledNotificationData> waiting = scheduler.ScheduleNotifications();
        rows.Text("{0} reminders would be sent", waiting.size());
        for (const ScheduledNotificationData& each : waiting) rows.Text("{0} {1}: {2}", each.time.ToLocal(), each.id, each.title);

        rows.Switch("Log what is scheduled", notifications.EnableScheduleLogs(),
                    [this](bool on) { notifications.SetEnableScheduleLogs(on); });
        rows.Switch("Log what is sent", notifications.EnableSendLogs(), [this](bool on) { notifications.SetEnableSendLogs(on); });
        rows.Button("Send those below, ten seconds apart", [this] {
            // A set is sorted, so the ids go out in alphabetical order, not in the order of
            // choosing.
            notifications.SendDebugNotifications({chosen.begin(), chosen.end()});
        });
        std::set<std::string> listed;
        // Several wordings of one id get one row. Its callback holds a copy of the id, because it
        // runs after this loop is over.
        for (const PushNotificationData& each : config.DataSet().NotificationsList)
            if (listed.insert(each.Id).second)
                rows.Switch(each.Id, chosen.contains(each.Id), [this, id = each.Id](bool on) { Choose(id, on); });
    }
    void Choose(const std::string& id, bool on) {
        if (on) chosen.insert(id);
        else chosen.erase(id);
    }

    // Kept in memory only, as long as the page object lives.
    std::set<std::string> chosen;
    ApplicationConfig<PushNotificationsDataSet>& config = Inject();
    NotificationController& notifications = Inject();
    NotificationScheduler& scheduler = Inject();
};

const DebugPageEntry remindersPage("Reminders", TypeOf<PushNotificationsPanel>());
}

}
