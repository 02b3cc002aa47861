/*
 * Supplies the push notifications of the season: its start, its end, one reminder before the end,
 * and an evening message while presents are ready. Texts come from the skin, so without one
 * nothing is added here. The answer of the last collection is remembered, and a change of the pass
 * asks for a new one only when that answer is no longer true.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/time/Clock.h"
#include "events/season/BattlePassModel.h"
#include "meta/schedule/EventNotificationScheduler.h"

namespace velmora {

namespace {

const TimeSpan evening = TimeSpan::FromHours(19);   // as the player's clock says

/// Says that a season begins and ends, reminds of its end, and each evening of presents that wait.
class BattlePassNotificationsScheduler : public EventNotificationScheduler {
public:
    explicit BattlePassNotificationsScheduler(BattlePassModel& season = Inject()) : EventNotificationScheduler(season, {}), season(season) {
        Listen<&BattlePassNotificationsScheduler::OnPassChanged>(season.OnPassChanged);
    }

    void AddPushNotificationsData(std::vector<NotificationTimeData>& out) override {
        EventNotificationScheduler::AddPushNotificationsData(out);
        // Stored before the early return, so that OnPassChanged compares with this collection even
        // when no message came of it.
        isWaitingTold = IsSomethingWaiting();
        const DataFile<BattlePassSkinInfo> skin = season.Skin();
        if (!isWaitingTold || !skin) return;
        // Reckoned in local time and turned to UTC at the end. At 18:00 this gives 19:00 today; at
        // 19:00 sharp or later, 19:00 tomorrow.
        const DateTime today = Clock::UtcNow().ToLocal().Date() + evening;
        AddNotification(skin->PendingRewardsPush, (today > Clock::UtcNow().ToLocal() ? today : today + TimeSpan::FromDays(1)).ToUtc(), out);
    }

private:
    /// Also two days before the end, or if that has passed, on the last.
    void AddCustomNotifications(const LiveopsConfigData& occurrence, std::vector<NotificationTimeData>& out) override {
        const DataFile<BattlePassSkinInfo> skin = occurrence.skinId;
        if (!skin) return;
        AddNotification(skin->StartPush, GetNotSilentTime(occurrence.StartDateTimeUtc()), out);
        AddNotification(skin->EndPush, GetNotSilentTime(occurrence.EndDateTimeUtc()), out);
        const DateTime last = occurrence.EndDateTimeUtc().ToLocal().Date(), now = Clock::UtcNow().ToLocal();
        // Compares the midnight that begins the day. With an end on the 28th, the 25th yields the
        // evening of the 26th, but 10:00 on the 26th already yields the 27th. The return allows
        // one reminder at most.
        for (auto [id, days] : {std::pair(skin->EndFirstRemindPush, 2), {skin->EndSecondRemindPush, 1}})
            if (const DateTime day = last - TimeSpan::FromDays(days); day >= now) return AddNotification(id, (day + evening).ToUtc(), out);
    }
    bool IsSomethingWaiting() const { return season.IsActive() && season.Count(PassState::Ready) > 0; }
    void OnPassChanged() {
        // Going from three ready presents to two changes nothing; only reaching or leaving zero,
        // or the season's activity, does.
        if (isWaitingTold != IsSomethingWaiting()) OnNeedUpdate();
    }

    BattlePassModel& season;
    bool isWaitingTold = false;
};

const Installer battlePassNotificationsSchedulerInstaller("BattlePassNotificationsScheduler", [](Container& c) {
    c.Single<BattlePassNotificationsScheduler>().As<IExternalNotificationScheduler>();
});
}

}
