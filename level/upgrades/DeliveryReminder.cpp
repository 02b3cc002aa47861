/*
 * Lists a notification for each delivery still under way in the hotels that the progress branches
 * hold. AddPushNotificationsData walks branches, regions and locations and hands the upgrades of
 * each location to AddOfHotel, which turns ticking timers into entries. A newly launched delivery
 * leads to OnNeedUpdate.
 */
#include "core/Installer.h"
#include "core/events/ProgressEvents.h"
#include "core/notifications/ExternalNotifications.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/TimeController.h"
#include "engine/object/Container.h"
#include "engine/time/Clock.h"
#include "messages/UpgradeState.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

namespace {

/// Tells when what the player has ordered for his hotels arrives.
class DeliveryReminder : public Object, public IExternalNotificationScheduler {
public:
    DeliveryReminder() { Listen<Upgrades_DeliveryLaunched, &DeliveryReminder::OnDeliveryLaunched>(); }

    void AddPushNotificationsData(std::vector<NotificationTimeData>& out) override {
        // Both indices run up to and including their maximum, so a MaxRegionIndex of 2 gives three
        // regions. A branch that is not found is skipped.
        for (const std::string& id : progress.GetAllUnlockStrategiesId())
            if (ProgressStrategy* branch = progress[id])
                for (int region = 0; region <= branch->MaxRegionIndex(); ++region)
                    for (int location = 0; location <= branch->GetMaxLocationIndex(region); ++location)
                        AddOfHotel(branch->GetUpgrades(region, location), out);
    }

private:
    void AddOfHotel(ProgressStrategy::Upgrades* upgrades, std::vector<NotificationTimeData>& out) {
        if (!upgrades) return;
        // The wait is measured on TimeController's clock and added to Clock's, so a difference
        // between the two does not change it: ten minutes left stay ten minutes.
        for (auto [name, upgrade] : *upgrades)
            if (upgrade.timer && OffTimerDataUtils::IsTicking(*upgrade.timer, time.DateTimeNowUtc()))
                out.push_back({"Delivery", Clock::UtcNow() + OffTimerDataUtils::GetNextTickDelta(*upgrade.timer, time.DateTimeNowUtc())});
    }
    void OnDeliveryLaunched() { OnNeedUpdate(); }

    ProgressControllerFacade& progress = Inject();
    TimeController& time = Inject();
};

const Installer deliveryReminderInstaller("DeliveryReminder",
                                          [](Container& c) { c.Single<DeliveryReminder>().As<IExternalNotificationScheduler>(); });
}

}
