/*
 * Turns what the features and the settings want to say into a short list of reminders with times
 * and words. Collect gathers the wishes, moves them out of quiet time, drops what doesn't fit and
 * sorts the rest. ScheduleNotifications divides them among the time slots, Choose decides what
 * each slot tells, and Write looks up the texts. No result is kept between calls, so a caller has
 * to ask again when something changes; the features' own changes are passed on for that.
 */
#include "platform/reminders/NotificationScheduler.h"
#include "core/Installer.h"
#include "engine/Log.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include "engine/time/Clock.h"
#include "platform/reminders/PushNotificationsDataSet.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>
#include <set>

namespace velmora {

static const Installer notificationSchedulerInstaller("NotificationScheduler", [](Container& c) { c.Single<NotificationScheduler>(); });

static constexpr std::string_view severalDeliveries = "DeliveryGroup";

static const PushNotificationsDataSet& DataSet() {
    ApplicationConfig<PushNotificationsDataSet>& config = Inject();
    return config.DataSet();
}

// The data set is bound once, by reference. Reminders point into its list of words, which must not
// change while they are in use.
NotificationScheduler::NotificationScheduler() : config(DataSet()) {
    for (IExternalNotificationScheduler& feature : features)
        Listen<&NotificationScheduler::OnExternalSchedulerUpdated>(feature.OnNeedUpdate);
}

static DateTime OwnTime(const PushNotificationData& reminder) {
    if (reminder.FixedTime > 0) {
        // Days count from local midnight, and at least one is added: day 0 and minute 600 mean
        // tomorrow at 10:00 local time, as does day 1.
        const DateTime day = Clock::LocalNow().Date() + TimeSpan::FromDays(std::max(reminder.FixedDay, 1));
        return (day + TimeSpan::FromMinutes(reminder.FixedTime)).ToUtc();
    }
    // A fixed time goes before a delay. With neither, the earliest date makes Collect pass over
    // the entry, so only a feature can give it a time.
    return reminder.TimeDelay > 0 ? Clock::UtcNow() + TimeSpan::FromMinutes(reminder.TimeDelay) : DateTime::Min;
}

/// All that there is to say, each thing when it is first true.
std::vector<NotificationScheduler::Reminder> NotificationScheduler::Collect() {
    std::vector<NotificationTimeData> wanted;
    for (IExternalNotificationScheduler& feature : features)
        Log::Guarded([&] { feature.AddPushNotificationsData(wanted); });   // the others have something to say, too
    for (const PushNotificationData& each : config.NotificationsList) wanted.push_back({each.Id, OwnTime(each)});

    const LevelId level = progress.CurrentProgress().LastLocationLevelId();
    std::vector<Reminder> all;
    for (const NotificationTimeData& each : wanted) {
        // Judged by the wished time, before quiet time can move it: a moment already past must not
        // come back as a later one.
        if (each.time <= Clock::UtcNow()) continue;
        const DateTime time = GetNotSilentTime(each.time);
        const PushNotificationData* words = config.Find(each.id);
        // The moved time is what counts against the limit: news that would be stale by the end of
        // quiet time is dropped.
        if (!words) Log::Warning("The reminder {0} has no words", each.id);
        else if (time < each.until && words->IsLevelAvailable(level)) all.push_back({words, time});
    }
    // Sorting has to come first, because the first of each id stays: wanted at 10:00 and 14:00, it
    // is told at 10:00. Deliveries keep their repeats, since Choose counts them.
    std::ranges::stable_sort(all, {}, &Reminder::time);
    std::set<std::string_view> told;
    std::erase_if(
        all, [&](const Reminder& each) { return each.words->Type != NotificationType::Delivery && !told.insert(each.words->Id).second; });
    return all;
}

std::vector<NotificationScheduler::Reminder> NotificationScheduler::Choose(const std::vector<Reminder>& ofOneSlot, DateTime end) const {
    std::vector<Reminder> chosen, deliveries, optional;
    for (const Reminder& each : ofOneSlot) {
        if (each.words->Type == NotificationType::Required) chosen.push_back(each);
        if (each.words->Type == NotificationType::Delivery) deliveries.push_back(each);
        if (each.words->Type == NotificationType::Optional) optional.push_back(each);
    }
    // Three deliveries become one reminder at the end of the slot, when the last of them is due as
    // well. A single one keeps its own words and time.
    const PushNotificationData* group = deliveries.size() > 1 ? config.Find(severalDeliveries) : nullptr;
    if (group) chosen.push_back({group, GetNotSilentTime(end)});
    else if (deliveries.size() == 1) chosen.push_back(deliveries[0]);
    // The input is sorted, so this is the earliest of them.
    if (chosen.empty() && !optional.empty()) chosen.push_back(optional[0]);
    return chosen;
}

std::vector<ScheduledNotificationData> NotificationScheduler::ScheduleNotifications() {
    const std::vector<Reminder> all = Collect();
    std::vector<ScheduledNotificationData> notifications;
    DateTime from = Clock::UtcNow();
    for (const PushNotificationTimeSlotData& slot : config.TimeSlotsList) {
        // Slots of 0 to 60 and 30 to 120 minutes share nothing: the second begins after 60, and a
        // reminder at exactly 60 belongs to the first. The list should therefore run from early to
        // late. What falls between two slots is not sent.
        const DateTime start = std::max(from, Clock::UtcNow() + TimeSpan::FromMinutes(slot.StartTime));
        const DateTime end = Clock::UtcNow() + TimeSpan::FromMinutes(slot.EndTime);
        std::vector<Reminder> ofThisSlot;
        std::ranges::copy_if(all, std::back_inserter(ofThisSlot),
                             [&](const Reminder& each) { return each.time > start && each.time <= end; });
        for (const Reminder& each : Choose(ofThisSlot, end)) notifications.push_back(Write(each));
        from = std::max(from, end);   // nothing is in two of them
    }
    // A group moved out of quiet time can end up later than reminders of the next slot.
    std::ranges::stable_sort(notifications, {}, &ScheduledNotificationData::time);
    return notifications;
}

std::vector<ScheduledNotificationData> NotificationScheduler::ScheduleDebugNotifications(const std::vector<std::string>& ids) {
    std::vector<ScheduledNotificationData> notifications;
    // The number found so far sets the time: the first comes after 10 seconds, the second after
    // 20, and an id without words takes no place.
    for (const std::string& id : ids)
        if (const PushNotificationData* words = config.Find(id))
            notifications.push_back(Write({words, Clock::UtcNow() + TimeSpan::FromSeconds(10 * double(notifications.size() + 1))}));
    return notifications;
}

ScheduledNotificationData NotificationScheduler::Write(const Reminder& reminder) const {
    // The texts are fixed in the language of this moment, so a change of language needs a new
    // schedule.
    return {reminder.words->Id, texts.Get(reminder.words->Title), texts.Get(reminder.words->Text), reminder.time};
}

}
