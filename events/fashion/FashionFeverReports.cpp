/*
 * Reports on the event to the outside: analytics of its result and chests, and the push
 * notifications that call the player back. Both classes add to a general base class and react to
 * signals, one to a chest's change of status, the other to a change in the shop. The notifications
 * are worked out from the present state each time they are asked for.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/time/TimeController.h"
#include "engine/object/Container.h"
#include "engine/time/Clock.h"
#include "events/fashion/FashionFeverDailyQuestsModel.h"
#include "events/fashion/FashionFeverShop.h"
#include "meta/schedule/EventNotificationScheduler.h"
#include "meta/schedule/EventReports.h"

namespace velmora {

namespace {

/// Who has opened the last house has done well.
class FashionFeverModelAnalytics : public EventReports {
public:
    explicit FashionFeverModelAnalytics(FashionFeverModel& event = Inject()) : EventReports(event, "fashion_fever"), event(event) {
        Listen<&FashionFeverModelAnalytics::OnChest>(event.OnRewardStatusChanged);
    }

private:
    // With three hotels, two open ones are reported as "lose" and three as "win"; the last chest
    // need not be full for that.
    Result Ended() const override { return {event.Score(), event.OpenHotelsCount() < event.HotelsCount() ? "lose" : "win"}; }
    void OnChest(int chest) {
        // The signal tells of changes in general, so only a chest that now waits is sent, and one
        // just taken is not.
        if (event.IsAvailableToReceive(chest))
            analytics.SendEvent("event_milestone", {{"source", "fashion_fever_private_goals"}, {"type", ""}, {"milestone_id", chest}});
    }
    FashionFeverModel& event;
};

/// Tells when they begin and end, some days before the end, and in turn of new goods and of new tasks: never both on one day.
class FashionFeverNotificationsScheduler : public EventNotificationScheduler {
public:
    explicit FashionFeverNotificationsScheduler(FashionFeverModel& event = Inject())
        : EventNotificationScheduler(event, {.startPushId = "FashionFeverStart", .endPushId = "FashionFeverEnd"}), event(event) {
        Listen<&FashionFeverNotificationsScheduler::OnShopChanged>(shop.OnChanged);
    }

    void AddPushNotificationsData(std::vector<NotificationTimeData>& out) override {
        EventNotificationScheduler::AddPushNotificationsData(out);
        // News of shop and tasks makes sense only while the event runs; what the base class adds
        // stays in either case.
        if (!event.IsRunning()) return;
        TimeController& time = Inject();
        AddOnDay("FashionFeverShopUpdated", shop.NextUpdateDateUtc(), 0, out);
        AddOnDay("FashionFeverQuestsUpdated", time.DateTimeNowUtc() + tasks.TimeToMidnight(), 1, out);
    }

private:
    /// On an even day of the month, or on an odd one.
    void AddOnDay(const char* id, DateTime time, int parity, std::vector<NotificationTimeData>& out) const {
        // The quiet hours may move the time to another date, so the day is tested on the moved
        // time.
        DateTime calm = GetNotSilentTime(time);
        if (calm.ToLocal().Day() % 2 != parity) calm += TimeSpan::FromDays(1);
        // Tested last, since a day's delay can carry the time past the end; then nothing is added.
        if (calm < event.EndDateTimeUtc()) AddNotification(id, calm, out);
    }
    void AddCustomNotifications(const LiveopsConfigData& occurrence, std::vector<NotificationTimeData>& out) override {
        // Both are local times, to match the reminder at 18:00 local time. For an event that ends
        // on the 20th, the first falls on the 16th and the second on the 19th. The loop returns at
        // the first that is still ahead, so at most one is added.
        const DateTime last = occurrence.EndDateTimeUtc().ToLocal().Date(), now = Clock::UtcNow().ToLocal();
        for (auto [id, days] : {std::pair("FashionFeverEndFirstRemind", 4), {"FashionFeverEndSecondRemind", 1}})
            if (const DateTime day = last - TimeSpan::FromDays(days) + TimeSpan::FromHours(18); day >= now)
                return AddNotification(id, day.ToUtc(), out);
    }
    // A changed shop can have a new date for its next goods, which makes the planned notification
    // stale.
    void OnShopChanged() { OnNeedUpdate(); }

    FashionFeverModel& event;
    FashionFeverDailyQuestsModel& tasks = Inject();
    FashionFeverShopStateController& shop = Inject();
};

const Installer reports("FashionFeverReports", [](Container& c) {
    c.Single<FashionFeverModelAnalytics>();
    c.Single<FashionFeverNotificationsScheduler>().As<IExternalNotificationScheduler>();
    // It hears of chests only once it is built, so it can't wait for someone to ask for it.
    AtStart<FashionFeverModelAnalytics>(c);
});
}

}
